/*
 * Checks which kinds of notification each role gets, which switches are on before anybody has
 * chosen, and how stored choices override that. The numbers cover the whole list, so adding a kind
 * or changing its roles changes them.
 */
import { Role, User } from '@app/models/user';
import { notificationPreferences } from './notification-preferences';

const chosen = (user: User) => Object.fromEntries(notificationPreferences(user).map(({ key, push, email }) => [key, { push, email }]));

describe('notification preferences', () => {
  it('shows each role its kinds', () => {
    const preferences = notificationPreferences(new User());
    const seenBy = (role: Role) => preferences.filter(({ roles }) => roles.includes(role)).length;
    // Managers get the full list of 32. The 8 of the janitors are the six kinds for everyone plus
    // the two about maintenance.
    expect((['OWNER', 'ADMIN', 'GATEKEEPER', 'USER', 'JANITOR', 'REQUESTER'] as const).map(seenBy)).toEqual([32, 32, 22, 21, 8, 0]);
  });

  it('starts with phone notifications on, but for classifieds and reservations', () => {
    const started = Object.entries(chosen(new User()));
    expect(started.filter(([, { push }]) => !push).map(([key]) => key)).toEqual([
      'ADVERTISE-NEW',
      'RESERVATION-CREATED',
      'RESERVATION-CANCELED',
      'RESERVATION-APPROVED',
      'RESERVATION-REJECTED',
    ]);
    expect(started.some(([, { email }]) => email)).toBe(false);
  });

  it('takes what was stored, and nothing it does not know', () => {
    const notifications = {
      'COMMENT-NEW': { email: true },
      'ADVERTISE-NEW': { push: true, email: false },
      'GONE-LONG-AGO': { push: true },
    };
    const result = chosen(new User({ params: { notifications } }));
    // The stored entry replaces the starting one whole: push starts on for this kind, but the
    // entry doesn't mention it, so it reads as off.
    expect(result['COMMENT-NEW']).toEqual({ push: false, email: true });
    expect(result['ADVERTISE-NEW']).toEqual({ push: true, email: false });
    expect(Object.keys(result)).toHaveLength(32);
  });
});

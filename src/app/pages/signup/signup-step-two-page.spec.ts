/*
 * Checks where joining a condo leads: to the dashboard, back to the page before, or to the waiting
 * page. Each row gives the chosen condo and the lists that the user has once the service has
 * answered. The stubbed navigation notes its moves in one array, while the real session, models
 * and Actions work out the default condo and the role.
 */
import { TestBed } from '@angular/core/testing';
import { EMPTY, of } from 'rxjs';
import { describe, expect, it, vi } from 'vitest';
import { Condo } from '@app/models/condo';
import { User } from '@app/models/user';
import { Actions } from '@app/core/actions';
import { CondoService } from '@app/services/condo.service';
import { Dialogs } from '@app/core/dialogs';
import { Entrance } from '@app/services/entrance';
import { Navigation } from '@app/core/navigation';
import { PushNotificationService } from '@app/services/push-notification.service';
import { SessionService } from '@app/core/session.service';
import { UserService } from '@app/services/user.service';
import { SignUpStepTwoPage } from './signup-step-two-page';

const OPEN = { _id: 'open', params: { newUsers: 'NO_NEED_REQUEST' } };
const CLOSED = { _id: 'closed', params: { newUsers: 'NEED_REQUEST' } };
const OWN = { _id: 'own' };

describe('SignUpStepTwoPage', () => {
  // After the case name come the chosen condo, the lists, the expected move, the id of the default
  // condo, the role and, where it differs, the id handed to finishSignUp. In the fifth row the app
  // stands in "open" while the user's own default is "own": the entrance gets "own", yet the user
  // ends up in "open". In the last row the condo wants requests but has already approved, so the
  // dashboard opens.
  it.each([
    ['an open condo', OPEN, { condos: [OPEN] }, 'DashboardPage', 'open', 'USER'],
    ['an open condo beside an own one', OPEN, { condosOwner: [OWN], condos: [OPEN], defaultCondo: OWN }, 'DashboardPage', 'open', 'USER'],
    ['a condo that has to approve', CLOSED, { condosRequester: [CLOSED] }, 'PendingCondoApprovalPage', 'closed', 'REQUESTER'],
    [
      'one that has to approve beside an own one',
      CLOSED,
      { condosOwner: [OWN], condosRequester: [CLOSED], defaultCondo: OWN },
      'back',
      'own',
      'OWNER',
    ],
    [
      'one that has to approve, while a notification had led elsewhere',
      CLOSED,
      { condosOwner: [OWN], condos: [OPEN], condosRequester: [CLOSED], defaultCondo: OWN },
      'back',
      'open',
      'USER',
      'own',
    ],
    ['one that approved before a second try', CLOSED, { condos: [CLOSED] }, 'DashboardPage', 'closed', 'USER'],
  ])('leads on from %s', async (_case, chosen, lists, destination, defaultCondo, role, home = defaultCondo) => {
    const user = new User({ _id: 'u1', ...lists });
    const steps: string[] = [];
    const finishSignUp = vi.fn();
    TestBed.configureTestingModule({
      providers: [
        { provide: CondoService, useValue: { addCondoUser: () => of({}) } },
        { provide: UserService, useValue: { getMe: () => of(user) } },
        { provide: Entrance, useValue: { finishSignUp, userAt: () => EMPTY } },
        { provide: PushNotificationService, useValue: { allNotifications: [], filterNotifications: vi.fn() } },
        {
          provide: Navigation,
          useValue: {
            setRoot: async (name: string) => steps.push(name),
            close: async () => steps.push('back'),
            // The page still lies on top, so onSubmit goes through the full entry instead of
            // merely renewing the session.
            isActive: async () => true,
          },
        },
        { provide: Dialogs, useValue: { loading: () => ({ dismiss: vi.fn() }) } },
        Actions,
      ],
    });
    TestBed.overrideComponent(SignUpStepTwoPage, { set: { template: '', imports: [] } });
    // The app stands in the open condo, if it's one of theirs.
    TestBed.inject(SessionService).user = new User({ _id: 'u1', ...lists, defaultCondo: OPEN });
    const fixture = TestBed.createComponent(SignUpStepTwoPage);
    // The page's own user has no condos. The outcome rests on the session's user and on the one
    // that getMe returns.
    fixture.componentRef.setInput('user', new User({ _id: 'u1' }));
    fixture.detectChanges();
    const page = fixture.componentInstance;
    // Takes the place of a tap in the list; the brackets reach the protected signal.
    page['selectedCondo'].set(new Condo(chosen));

    await page.onSubmit();

    // Compares the whole array, so a second move would fail the test too.
    expect(steps).toEqual([destination]);
    expect(finishSignUp).toHaveBeenCalledWith(user, expect.objectContaining({ _id: home }));
    // This is the object that getMe returned, so the default condo and the role must have been
    // changed on it in place.
    expect([user.defaultCondo?._id, user.role]).toEqual([defaultCondo, role]);
  });
});

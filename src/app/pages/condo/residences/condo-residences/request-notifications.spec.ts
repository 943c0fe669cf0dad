/*
 * Checks `isSettled` against a single unit, 101A, where Ernesto Prestes is waiting. The cases vary
 * how the notification names the unit, who asks and how large the total is.
 */
import { Notification } from '@app/models/notification';
import { Residence } from '@app/models/residence';
import { isSettled } from './request-notifications';

const withRequests = [
  new Residence({ _id: 'u1', identification: '101A', requesters: [{ _id: 'p1', firstName: 'Ernesto', lastName: 'Prestes' }] }),
];

describe('isSettled', () => {
  // Each row holds a title, the notification's fields, the total and the expected answer. With
  // unit u2 missing from the list, a total of 1 means the list is complete (1 >= 1, settled),
  // while 51 leaves room for it further down (1 >= 51 fails, not settled).
  it.each([
    ['a request that still waits', { residence: 'u1', message: 'Ernesto Prestes está solicitando acesso à unidade "101A"' }, 1, false],
    ['a unit known by its name alone', { message: 'Ernesto Prestes está solicitando acesso à unidade "101A"' }, 1, false],
    [
      'an answered request beside another one',
      { residence: 'u1', message: 'Ernesto Pre está solicitando acesso à unidade "101A"' },
      1,
      true,
    ],
    ['a unit without requests', { residence: 'u2', message: 'Ernesto Prestes está solicitando acesso à unidade "102A"' }, 1, true],
    ['a unit that may stand further down than the list goes', { residence: 'u2', message: 'Eva Lima está solicitando acesso' }, 51, false],
  ])('tells of %s', (_, notification, total, settled) => {
    expect(isSettled(new Notification({ type: 'USER-NEW-RESIDENCE-REQUESTER', ...notification }), withRequests, total)).toBe(settled);
  });
});

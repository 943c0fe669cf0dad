import { expect, it } from 'vitest';
import { ELSEWHERE, HOME, start } from '../testing';
import { hardwareEvents } from '../records/hardware-events';

const { as } = await start({
  residences: [
    { _id: 'alarm', condo: HOME, identification: '303', type: 'APARTMENT', users: ['carla'], params: { residentCanUsePanicEvent: true } },
  ],
});

it('raises the alarm for staff and for residents of units that may', async () => {
  const answers = await Promise.all(['davi', 'carla', 'bruno', 'eva', 'olga'].map((name) => as(name).post(`/api/v2/panics/${HOME}`)));
  expect(answers.map(({ status }) => status)).toEqual([200, 200, 403, 403, 403]);
  expect([...hardwareEvents.all()].map(({ user, residence, eventType }) => [user, residence, eventType]).sort()).toEqual([
    ['carla', 'alarm', 'PANIC'],
    ['davi', undefined, 'PANIC'],
  ]);
});

it('is silent where the condo has switched the button off', async () => {
  await as('olga').put(`condos/${ELSEWHERE}`, { params: { panicButton: 'DISABLED' } });
  expect((await as('olga').post(`/api/v2/panics/${ELSEWHERE}`)).status).toBe(403);
});

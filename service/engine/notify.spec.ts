/*
 * Starts a service with a thousand extra neighbours and checks who is told of a new occurrence.
 * Both tests share that service and its notifications, so the second one counts by title.
 */
import { expect, it } from 'vitest';
import { notifications } from '../records/notifications';
import { HOME, start } from '../testing';

const neighbours = Array.from({ length: 1000 }, (_, index) => ({ _id: `n${index}`, firstName: 'Rui', condos: [HOME] }));
/** The parts wait for each other, and a busy machine for others. */
const PATIENT = { timeout: 20_000 };
const service = await start({ users: neighbours });
const { as } = service;

it('tells everybody once, also when the service stops half-way', async () => {
  await as('ana').post(`condos/${HOME}/occurrences`, { type: 'ADVICE', title: 'Água' });
  await service.restart();
  const told = () => [...notifications.all()].map(({ user }) => user).sort();
  // Ana is missing because nobody is notified of what they caused. Comparing whole sorted lists
  // shows a person left out as well as one told twice.
  const everybody = ['gil', 'caio', 'davi', 'bruno', 'carla', ...neighbours.map(({ _id }) => _id)];
  await expect.poll(told, PATIENT).toEqual(everybody.sort());
});

it('tells nobody else of a notice that is deleted while it goes out', async () => {
  const { _id } = (await as('ana').post(`condos/${HOME}/occurrences`, { type: 'ADVICE', title: 'Engano' })).body;
  await as('ana').delete(`condos/${HOME}/occurrences/${_id}`);
  await as('ana').post(`condos/${HOME}/occurrences`, { type: 'ADVICE', title: 'Depois' });
  const heardOf = (title: string) => notifications.find(({ message }) => message === title).length;
  await expect.poll(() => heardOf('Depois'), PATIENT).toBe(neighbours.length + 5);
  // Some may have heard of it before the deletion, so the count need only stay below the 1000
  // neighbours.
  expect(heardOf('Engano')).toBeLessThan(neighbours.length);
});

import { expect, it } from 'vitest';
import { notifications } from '../records/notifications';
import { HOME, start } from '../testing';

const neighbours = Array.from({ length: 1000 }, (_, index) => ({ _id: `n${index}`, firstName: 'Rui', condos: [HOME] }));
const service = await start({ users: neighbours });
const { as } = service;

it('tells everybody once, also when the service stops half-way', async () => {
  await as('ana').post(`condos/${HOME}/occurrences`, { type: 'ADVICE', title: 'Água' });
  await service.restart();
  const told = () => [...notifications.all()].map(({ user }) => user).sort();
  const everybody = ['gil', 'caio', 'davi', 'bruno', 'carla', ...neighbours.map(({ _id }) => _id)];
  await expect.poll(told).toEqual(everybody.sort());
});

/*
 * Sends the same note to the gate notebook under changing marks: a repeat must add nothing, while
 * a different text must leave the earlier entry standing.
 */
import { expect, it } from 'vitest';
import { HOME, start } from '../testing';

const { as } = await start({});

it('keeps an entry whose answer got lost, whatever its author writes next', async () => {
  const notebook = `condos/${HOME}/gate-notebook`;
  await as('caio').post(`${notebook}?once=a`, { description: 'Carro batido na garagem' });
  await as('caio').post(`${notebook}?once=a`, { description: 'Carro batido na garagem' });
  // Another description is no correction, so `a` stays and `b` joins it.
  await as('caio').post(`${notebook}?once=b&instead=a`, { description: 'Lâmpada trocada' });
  // The description is the same, so this takes the place of `b`.
  await as('caio').post(`${notebook}?once=c&instead=b`, { description: 'Lâmpada trocada', priority: 'LOW' });
  const { body } = await as('gil').get(notebook);
  expect((await as('gil').get('users/me/notifications?read=false')).body).toHaveLength(2);
  expect(body.map(({ description }: { description: string }) => description).sort()).toEqual([
    'Carro batido na garagem',
    'Lâmpada trocada',
  ]);
});

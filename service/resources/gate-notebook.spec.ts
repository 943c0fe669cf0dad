import { expect, it } from 'vitest';
import { HOME, start } from '../testing';

const { as } = await start({});

it('holds an entry once that was corrected after its answer got lost', async () => {
  const notebook = `condos/${HOME}/gate-notebook`;
  await as('caio').post(`${notebook}?once=a`, { description: 'Saiu o carro azul' });
  await as('caio').post(`${notebook}?once=b&instead=a`, { description: 'Saiu o carro verde' });
  expect((await as('gil').get(notebook)).body).toMatchObject([{ description: 'Saiu o carro verde' }]);
});

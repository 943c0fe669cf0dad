/*
 * Stores a fixed list of found objects for one condo, dated backwards from the moment it runs, and
 * then hands over those that already have an owner.
 */
import { localNow } from '../engine/days';
import { lostAndFounds, withdraw } from '../resources/lost-and-founds';
import type { Cast } from './posts';
import { pictureOf, type Thing } from './things';

const FOUND: [title: string, local: string, daysAgo: number, picture?: Thing, collectedBy?: string][] = [
  ['Guarda-chuva azul', 'Hall do bloco A, perto do elevador', 0, 'umbrella'],
  ['Urso de pelúcia', 'Parquinho', 1, 'teddy'],
  ['Molho de chaves com chaveiro vermelho', 'Garagem, vaga 12', 3, 'keyRing'],
  ['Óculos de grau', 'Academia', 6],
  ['Fone de ouvido sem fio', 'Banco do jardim', 11],
  ['Boné preto', 'Piscina', 19],
  ['Carteira marrom', 'Salão de festas', 8, undefined, 'Marcos Vieira'],
  ['Garrafa térmica', 'Churrasqueira', 25, undefined, 'Simone Valença'],
];

/** What waits at the gate for its owners, and what they have collected. */
export async function seedLostAndFounds({ aurora, caio }: Cast): Promise<void> {
  // Drawn before the loop starts, so the inserts need not wait and keep the order of the list; an
  // entry without a picture leaves undefined at its index.
  const pictures = await Promise.all(FOUND.map(([, , , picture]) => picture && pictureOf(picture)));
  FOUND.forEach(([title, local, days, , collectedBy], index) => {
    const foundAt = localNow().subtract(days, 'day').subtract(40, 'minute');
    const object = lostAndFounds.insert({
      condo: aurora,
      createdBy: caio,
      createdAt: foundAt.add(10, 'minute').toISOString(),
      title,
      local,
      foundAt: foundAt.toISOString(),
      picture: pictures[index]?._id,
    });
    // The 26 hours have to fit into the days since the find, or the pickup would lie in the
    // future; the entries with a collector are 8 and 25 days old.
    if (collectedBy) withdraw(object, collectedBy, foundAt.add(26, 'hour').toISOString());
  });
}

/*
 * Turns a table of places and marks into stored rating locals and the ratings that belong to them.
 * Each place is inserted first, because its ratings need the new id. Author and time of a rating
 * are not in the table but computed from its position, so the same people in the same order give
 * the same result again, apart from the shift with today's date. The users must exist already,
 * since the residence of an author is read from their record.
 */
import { localNow } from '../engine/days';
import { users } from '../records/users';
import { ratingLocals, ratings } from '../resources/ratings';
import type { Cast } from './posts';

/** `given`: for each neighbour who has rated, the marks in the order of the items, and what they say to them. */
interface Place {
  title: string;
  description: string;
  /**
   * Marks are matched to these by position, so changing the order here means changing it in each
   * row of marks.
   */
  items: string[];
  /**
   * One mark per item is expected; the opinion may be left out. An empty list makes a place that
   * nobody has rated.
   */
  given: [marks: number[], opinion?: string][];
}

/** The newest first: enough for a second page. */
const PLACES: Place[] = [
  {
    title: 'Bicicletário',
    description: 'As doze vagas novas do subsolo.',
    items: ['Espaço', 'Segurança'],
    given: [],
  },
  {
    title: 'Portaria',
    description: 'O atendimento de quem recebe você, suas visitas e suas encomendas.',
    items: ['Cordialidade', 'Agilidade', 'Cuidado com as encomendas'],
    given: [
      [[5, 4, 5], 'O Caio conhece todo mundo pelo nome.'],
      [[5, 5, 5]],
      [[4, 2, 4], 'No fim da tarde a fila das encomendas demora.\nUm segundo balcão ajudaria.'],
      [[5, 4, 4], 'Sempre atenciosos.'],
      [[3, 3, 5], 'De madrugada o interfone toca várias vezes até alguém atender.'],
      [[5, 5, 4]],
      [[4, 4, 4], 'Bom atendimento.'],
      [[5, 3, 5], 'Gentis, mas sem pressa.'],
      [[5, 5, 5], 'Nota dez!'],
      [[4, 5, 5]],
      [[2, 2, 4], 'Minha visita esperou quinze minutos na chuva.'],
      [[5, 4, 5]],
    ],
  },
  {
    title: 'Piscina',
    description: 'A piscina, os vestiários e as espreguiçadeiras.',
    items: ['Limpeza da água', 'Vestiários', 'Segurança das crianças'],
    given: [
      [[5, 3, 4], 'A água está ótima. Falta um gancho para as toalhas no vestiário.'],
      [[4, 4, 4]],
      [[5, 4, 3], 'O portão das crianças não fecha sozinho.'],
    ],
  },
  {
    title: 'Academia',
    description: 'Aparelhos, ventilação e limpeza da sala.',
    items: ['Aparelhos', 'Limpeza', 'Ventilação'],
    given: [
      [[3, 4, 3], 'À noite fica quente demais.'],
      [[2, 4, 2], 'A esteira da janela está parada há um mês.'],
    ],
  },
  {
    title: 'Limpeza das áreas comuns',
    description: 'Halls, escadas, elevadores e garagem.',
    items: ['Halls e escadas', 'Elevadores', 'Garagem'],
    given: [[[5, 5, 4], 'O Davi deixa tudo brilhando.'], [[5, 4, 4]], [[4, 4, 4]], [[5, 5, 5]]],
  },
  {
    title: 'Salão de festas',
    description: 'O salão, a cozinha e o que está nela.',
    items: ['Mesas e cadeiras', 'Cozinha', 'Limpeza ao receber'],
    given: [[[4, 3, 5], 'O forno demora a esquentar.']],
  },
  {
    title: 'Administração',
    description: 'O atendimento na sala ao lado do salão de festas.',
    items: ['Clareza das respostas', 'Rapidez'],
    given: [
      [[5, 5], 'A Ana resolveu no mesmo dia.'],
      [[4, 3], 'Respondem bem, mas só em horário comercial.'],
    ],
  },
];

/** What people think of the condo's places. */
export function seedRatings({ aurora, gil, neighbours }: Cast): void {
  // Up to 14 people, leaving out the first neighbour. The list must not be empty, because its
  // length is the divisor below.
  const voters = neighbours.slice(1, 15);
  // `given` is taken out so that it does not end up in the stored place; `items` is needed below
  // and therefore put back by hand.
  PLACES.forEach(({ given, items, ...place }, index) => {
    // Places lie 24 days apart: the first opened 3 days ago, the second 27 and the seventh 147,
    // which keeps the table in order from newest to oldest.
    const opened = localNow().subtract(index * 24 + 3, 'day');
    const { _id } = ratingLocals.insert({ ...place, items, condo: aurora, createdBy: gil, createdAt: opened.toISOString() });
    given.forEach(([marks, description], nth) => {
      // Each place starts three people further on and wraps round at the end. With 14 voters, the
      // twelfth rating of the second place lands on (3 + 11) % 14 = 0. Nobody rates a place twice
      // while it has no more ratings than there are voters.
      const author = voters[(index * 3 + nth) % voters.length]!;
      // Ratings follow each other by 37 hours and 11 minutes, the first coming 37 hours after the
      // opening. They have to fit into the age of the place: twelve need about 446 hours of the
      // 648 in 27 days, but a place opened 3 days ago has room for only one.
      ratings.insert({
        condo: aurora,
        ratingLocal: _id,
        createdBy: author,
        residence: users.get(author)!.residencesUser[0],
        createdAt: opened
          .add((nth + 1) * 37, 'hour')
          .add(nth * 11, 'minute')
          .toISOString(),
        description: description ?? '',
        ratings: marks.map((rating, at) => ({ item: items[at], rating })),
      });
    });
  });
}

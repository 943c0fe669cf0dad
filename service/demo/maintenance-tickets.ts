/*
 * Builds a history of repair requests, each told as a ticket followed by the changes people made
 * to it. Two pictures are drawn first, because tickets refer to them by id; after that everything
 * runs synchronously. `report` stores the ticket without a status of its own, then stores its
 * changes one by one and hands each to `follow`. The calls go from the oldest report to the
 * newest, and the dates count back from now.
 */
import { localNow } from '../engine/days';
import { follow, ticketChanges, tickets } from '../resources/maintenance-tickets';
import { scene } from './pictures';
import type { Cast } from './posts';

const HALL = `<rect width="800" height="500" fill="#5c5f66"/><path d="M0 500l160-130h480l160 130z" fill="#373a40"/><rect x="300" y="130" width="200" height="240" fill="#212529"/><rect x="316" y="146" width="80" height="224" fill="#343a40"/><rect x="404" y="146" width="80" height="224" fill="#343a40"/>
  <path d="M400 0v50" stroke="#adb5bd" stroke-width="6"/><path d="M362 50h76l18 44H344z" fill="#868e96"/><circle cx="400" cy="100" r="20" fill="#ced4da"/><path d="M392 92l6 8-7 8m16-16l-5 8 6 8" stroke="#495057" stroke-width="3" fill="none"/>`;
const SINK = `<rect width="800" height="500" fill="#e9ecef"/><rect x="90" y="60" width="620" height="380" fill="#a5714a"/><rect x="120" y="90" width="560" height="350" fill="#5c3d2e"/><path d="M400 90v130q0 50 50 50t50-50v-20h180" stroke="#ced4da" stroke-width="34" fill="none"/>
  <rect x="376" y="160" width="48" height="30" fill="#868e96"/><path d="M396 300q-18 34 0 44t18-14q0-12-18-30zm-6 60v30" fill="#339af0" stroke="#339af0" stroke-width="4"/><ellipse cx="400" cy="420" rx="150" ry="20" fill="#339af0" opacity=".7"/>`;

/** What people have found broken lately, and how far its repair has come. */
export async function seedMaintenanceTickets({ aurora, ana, gil, caio, davi, bruno, carla, neighbours, flat }: Cast): Promise<void> {
  const [hall, sink] = await Promise.all([scene('Hall escuro', HALL), scene('Sifão pingando', SINK)]);
  // Local time at 12 minutes past the hour: at(34, 20) is 20:12 on the day 34 days ago. With 0
  // days the hour could still lie ahead, so the callers pass 1 or more.
  const at = (days: number, hour: number): string => localNow().startOf('day').subtract(days, 'day').hour(hour).minute(12).toISOString();
  // The type of a step is derived from what `follow` accepts, with undefined and null removed, so
  // the kinds of change are not listed a second time here.
  type Step = [type: NonNullable<Parameters<typeof follow>[0]['type']>, createdBy: string, createdAt: string, comments: string];

  // `values` is spread last and wins over the defaults before it. Steps are optional; a ticket
  // without them stays as it was reported.
  const report = (createdBy: string, createdAt: string, values: Parameters<typeof tickets.insert>[0], ...steps: Step[]): void => {
    const { _id } = tickets.insert({ condo: aurora, createdBy, createdAt, updatedAt: createdAt, ...values });
    // Nothing sorts the steps, so they have to be given from oldest to newest. The silent
    // intercom, for example, gets DOING at 08:12 and DONE at 11:12 of the same day.
    for (const [type, by, time, comments] of steps) {
      follow(ticketChanges.insert({ condo: aurora, maintenanceTicket: _id, createdBy: by, createdAt: time, type, comments }));
    }
  };

  report(
    neighbours[2]!,
    at(34, 20),
    { type: 'COMMOM_AREA', title: 'Pintar o hall de azul', description: 'O bege já cansou. Que tal um azul claro?' },
    ['REJECTED', ana, at(33, 9), 'A cor do hall é escolhida em assembleia. Vou levar a sugestão para a próxima.'],
  );
  report(
    bruno,
    at(20, 19),
    { type: 'INTERCOM', residence: flat('101A'), title: 'Interfone mudo', description: 'Toca, mas não escuto a portaria.' },
    ['DOING', davi, at(19, 8), 'Vou testar a linha hoje de manhã.'],
    ['DONE', davi, at(19, 11), 'Era o fio do monofone. Troquei e testei com o Caio.'],
  );
  report(
    caio,
    at(9, 6),
    { type: 'VEHICLE_GATE', title: 'Portão da garagem não fecha', description: 'Para no meio e volta. Estamos fechando pelo botão.' },
    ['WAITING', gil, at(9, 10), 'Chamei a assistência, vem amanhã cedo.'],
    ['DONE', gil, at(8, 12), 'Sensor realinhado.'],
  );
  report(ana, at(6, 9), { type: 'GLASSES', title: 'Vidro trincado na academia', description: 'Canto inferior da porta.' }, [
    'CANCELED',
    ana,
    at(5, 15),
    'Está na garantia, a loja troca a porta inteira.',
  ]);
  report(
    neighbours[1]!,
    at(4, 18),
    { type: 'ELEVATOR', title: 'Elevador do bloco B dá um tranco', description: 'Entre o 2º e o 3º andar, só na descida.' },
    ['WAITING', davi, at(3, 9), 'A empresa dos elevadores já sabe e vem na visita do mês.'],
  );
  report(
    carla,
    at(2, 21),
    {
      type: 'HYDRAULIC',
      residence: flat('202B'),
      title: 'Vazamento embaixo da pia',
      description: 'Pinga do sifão desde ontem.\nDeixei um balde, mas enche em um dia.',
      files: [sink._id],
    },
    ['DOING', davi, at(1, 9), 'Preciso fechar o registro da coluna. Combinei com a Carla para hoje à tarde.'],
  );
  // Counted from the present minute instead of through `at`, because a fixed hour of today might
  // not have come yet.
  report(bruno, localNow().subtract(50, 'minute').toISOString(), {
    type: 'ELECTRIC',
    residence: flat('101A'),
    title: 'Lâmpada queimada no hall',
    description: 'O hall do 1º andar do bloco A está no escuro.',
    files: [hall._id],
  });
}

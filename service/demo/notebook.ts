/*
 * Writes the same working day three times and then one later message from the administration,
 * turning day offsets and clock times into dated entries.
 */
import { localNow } from '../engine/days';
import { gateNotebook } from '../resources/gate-notebook';

type Entry = Parameters<typeof gateNotebook.insert>[0];

const ROUND = 'Ronda feita, tudo em ordem.';
const LAST_WEEK: [time: string, description: string, priority?: Entry['priority']][] = [
  ['08:40', 'Elevador do bloco B em manutenção até as 11h.', 'MODERATE'],
  ['10:15', ROUND, 'ROUTINE'],
  ['14:05', 'Interfone do 203A não toca. Avisar os moradores quando chegar visita.', 'LOW'],
  ['16:30', 'Portão da garagem travou aberto. Técnico chamado, previsão de uma hora.', 'URGENT'],
  ['17:20', 'Portão consertado e testado com os dois controles.', 'HIGH'],
];

/** Three shifts in the gate's notebook. */
export function seedNotebook(condo: string, caio: string, gil: string): void {
  // The defaults describe a plain message from the gatekeeper. `values` comes last, so shift
  // entries can replace the type and the final message its author and role.
  const write = (day: number, time: string, values: Entry): unknown => {
    const [hour, minute] = time.split(':').map(Number);
    const createdAt = localNow().subtract(day, 'day').hour(hour!).minute(minute!).toISOString();
    return gateNotebook.insert({ condo, createdBy: caio, role: 'GATEKEEPER', type: 'MESSAGE', createdAt, ...values });
  };
  // From the oldest day to the newest, so entries are stored in order of time, with the messages
  // between the start at 07:00 and the end at 19:00.
  for (const day of [8, 5, 2]) {
    write(day, '07:00', { type: 'POST_SHIFT_ENTRANCE', description: 'Assumi o posto.' });
    LAST_WEEK.forEach(([time, description, priority]) => write(day, time, { description, priority }));
    write(day, '19:00', { type: 'POST_SHIFT_EXIT', description: 'Posto entregue sem pendências.' });
  }
  write(1, '09:10', {
    createdBy: gil,
    role: 'ADMIN',
    priority: 'HIGH',
    description: 'No sábado a caixa d’água será limpa. Liberar a entrada da equipe a partir das 7h30.',
  });
}

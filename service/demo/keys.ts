/*
 * Hangs a set of keys at the gate and plays through their recent loans with the same lend and
 * takeBack that the keys resource offers. Finished loans lie on earlier days, and two keys are
 * still out when the seeding ends.
 */
import { localNow } from '../engine/days';
import { keys, lend, takeBack } from '../resources/keys';
import type { Cast } from './posts';

const PANEL: [code: string, name: string][] = [
  ['01', 'Salão de Festas'],
  ['02', 'Churrasqueira'],
  ['03', 'Sala de reuniões'],
  ['04', 'Academia'],
  ['05', 'Bicicletário'],
  ['06', 'Depósito do subsolo'],
  ['07', 'Casa de máquinas'],
  ['08', 'Centro de medição'],
  ['09', 'Terraço do bloco A'],
  ['10', 'Terraço do bloco B'],
  ['', 'Carrinho de compras'],
];

/** The panel at the gate, and who has taken keys from it lately. */
export function seedKeys({ aurora, ana, caio, flat }: Cast): void {
  for (const [code, name] of PANEL) keys.insert({ condo: aurora, name, code, gate: true, createdBy: ana });

  const now = localNow();
  // Builds the author and time of a step, at twelve minutes past the given hour. Loans use it only
  // for yesterday and before, so no time lies ahead of now.
  const on = (days: number, hour: number) => ({
    createdBy: caio,
    createdAt: now.subtract(days, 'day').hour(hour).minute(12).toISOString(),
  });
  // Relies on each name in PANEL being there once and spelled the same in the loans.
  const keyOf = (name: string) => keys.find((key) => key.condo === aurora && key.name === name)[0]!;
  // Lends and returns on the same day, so until has to be later than from: the first loan runs
  // from 14:12 to 23:12, 35 days ago. Companies have no unit, and their residence stays undefined.
  const loan = (name: string, days: number, from: number, until: number, person: string, unit?: string, obs?: string): void => {
    lend(keyOf(name), { person, residence: unit && flat(unit), obs }, on(days, from));
    takeBack(keyOf(name), undefined, on(days, until));
  };

  loan('Salão de Festas', 35, 14, 23, 'Marcos Vieira', '102A', 'Aniversário');
  loan('Casa de máquinas', 33, 9, 11, 'Elevadores Sobe e Desce', undefined, 'Manutenção mensal');
  loan('Salão de Festas', 12, 13, 22, 'Carla Menezes', '202B');
  loan('Casa de máquinas', 3, 9, 10, 'Elevadores Sobe e Desce', undefined, 'Manutenção mensal');
  loan('Salão de Festas', 2, 10, 12, 'Buffet Dona Benta', '202B', 'Visita antes da festa');
  loan('Bicicletário', 1, 7, 8, 'Bruno Carvalho', '101A');

  // Counts back from now instead of naming an hour, so the two open loans are recent at any time
  // of day.
  const minutesAgo = (minutes: number) => ({ createdBy: caio, createdAt: now.subtract(minutes, 'minute').toISOString() });
  lend(keyOf('Churrasqueira'), { person: 'Júlia Tavares', residence: flat('103A') }, minutesAgo(95));
  lend(keyOf('Centro de medição'), { person: 'Leiturista da companhia de luz', obs: 'Crachá 4471' }, minutesAgo(20));
}

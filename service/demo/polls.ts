/*
 * Creates votes, past and running, with ballots that add up: within one poll a person backs one
 * alternative at most. `poll` turns a number per alternative into actual people, taken in order
 * from a common list, and returns the stored occurrence so that a comment can point to it. Users
 * must be stored beforehand, because votes by residence are read from their records. Pictures are
 * likewise drawn before the poll that shows them.
 */
import { localNow } from '../engine/days';
import { newId } from '../engine/store';
import { comments } from '../records/comments';
import { type Occurrence, occurrences } from '../records/occurrences';
import { users } from '../records/users';
import { painted } from './pictures';
import type { Cast } from './posts';

/** What the condos ask their people: two questions are open, the others have their answer. */
export async function seedPolls({ aurora, vila, ana, gil, bruno, carla, neighbours }: Cast): Promise<void> {
  // At most 14 people, without the first neighbour, who asks the question in the other condo. The
  // numbers of a poll should not add up to more than this, because splice would quietly return
  // fewer people.
  const voters = neighbours.slice(1, 15);

  /** Runs from one day to the other, counted from today. `choices`: the alternatives, each with the number of neighbours for it. */
  const poll = ([from, until]: [number, number], { choices, ...values }: Partial<Occurrence> & { choices: Record<string, number> }) => {
    const opened = localNow().add(from, 'day').hour(10).minute(15);
    // A fresh copy for each poll: splice below takes people out of it, and `voters` must stay
    // whole for the next one.
    const left = [...voters];
    // Voting covers whole days, from the start of the opening day to the end of the last, though
    // the post itself dates from 10:15. `values` comes last and may replace condo and author.
    return occurrences.insert({
      condo: aurora,
      type: 'VOTING',
      createdBy: ana,
      createdAt: opened.toISOString(),
      votingFrom: opened.startOf('day').toISOString(),
      votingUntil: localNow().add(until, 'day').endOf('day').toISOString(),
      votes: Object.entries(choices).map(([text, count]) => {
        // With 4 and 9, the first four people go to one alternative and the next nine to the
        // other; of 14 voters, one is left without a vote.
        const people = left.splice(0, count);
        // Other polls store residences instead of people. Someone who votes for two residences
        // adds both and someone with none adds nothing, so the total can differ from the number
        // asked for.
        return values.voteType === 'USER'
          ? { _id: newId(), text, users: people, residences: [] }
          : { _id: newId(), text, users: [], residences: people.flatMap((id) => users.get(id)!.residencesVoter) };
      }),
      ...values,
    });
  };

  poll([-150, -130], {
    choices: { 'Manter como está': 4, 'Fechar às 22h': 9 },
    voteType: 'USER',
    title: 'Horário da piscina no verão',
    description: 'O horário escolhido vale de dezembro a março.',
  });
  poll([-96, -80], {
    choices: { Sábado: 6, Domingo: 6 },
    voteType: 'USER',
    title: 'Festa junina: sábado ou domingo?',
    description: 'A festa será no pátio, das 16h às 22h. Cada apartamento traz um prato.',
    likers: [bruno, carla],
  });
  poll([-62, -48], {
    choices: { Sim: 10, Não: 2 },
    createdBy: gil,
    title: 'Trocar as lâmpadas da garagem por LED',
    description: 'O investimento de R$ 4.200,00 se paga em cerca de onze meses de conta de luz.',
  });
  poll([-33, -19], {
    choices: { 'Empresa Guardiã': 3, 'Empresa Sentinela': 7, 'Continuar com a atual': 2 },
    createdBy: gil,
    defaulterCanVote: false,
    title: 'Nova empresa de portaria',
    description: 'As três propostas estão na pasta de documentos.',
  });
  const bicycles = poll([-6, 9], {
    choices: { 'Sim, na garagem': 5, 'Sim, no pátio': 3, 'Não é preciso': 1 },
    createdBy: gil,
    defaulterCanVote: false,
    title: 'Instalar um bicicletário coberto?',
    description: 'São doze vagas com travas.\nO custo de R$ 180,00 por apartamento entra na taxa de dois meses.',
  });
  comments.insert({
    condo: aurora,
    occurrence: bicycles._id,
    createdBy: carla,
    createdAt: localNow().subtract(5, 'day').hour(19).toISOString(),
    description: 'Na garagem as bicicletas ficam protegidas da chuva.',
  });
  const walls = await Promise.all([
    painted('Areia e terracota.jpg', '#e3c9a0', '#c2623f'),
    painted('Verde e cinza.jpg', '#6f9e84', '#8c9196'),
  ]);
  poll([-2, 20], {
    choices: { 'Areia e terracota': 6, 'Verde e cinza': 4, 'Manter o laranja': 1 },
    voteType: 'USER',
    title: 'Cores da nova pintura da fachada',
    description: 'As fotos mostram as duas propostas da arquiteta.\nTodos podem votar, e mudar de ideia até o último dia.',
    pictures: walls.map(({ _id }) => _id),
    likers: [carla, voters[2]!],
  });

  // Zeros take nobody from the list, so both alternatives start without votes.
  poll([-4, 10], {
    choices: { Sim: 0, Não: 0 },
    condo: vila,
    createdBy: neighbours[0],
    title: 'Cancela na entrada da vila',
    description: 'A cancela abriria pelo celular. Cada casa tem um voto.',
  });
}

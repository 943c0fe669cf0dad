/*
 * Fills two condos with notices, private and public messages, gate records and visitor permits,
 * then sends the notifications that belong to a few of them. `post` numbers and stores an
 * occurrence, and `say` attaches a comment to one that is already stored. Posts that are mentioned
 * again are kept in constants, so they must be created before their comments and notifications.
 * Everything is synchronous and shares one map of protocol counters. The type of the shared condos
 * and people is declared here too, and the other seeds import it.
 */
import dayjs from 'dayjs';
import { localNow } from '../engine/days';
import { comments } from '../records/comments';
import { condos } from '../records/condos';
import { type Occurrence, occurrences, WEEK } from '../records/occurrences';
import { MANAGERS, MEMBERS } from '../records/roles';
import { peopleOf } from '../records/users';
import { notify } from '../serving/notify';

/**
 * The ids that the seeds pass around, so condos and people have to exist before any seed receives
 * them.
 */
export interface Cast {
  aurora: string;
  vila: string;
  ana: string;
  gil: string;
  caio: string;
  davi: string;
  bruno: string;
  carla: string;
  eva: string;
  /**
   * The order matters: the first one writes for `vila`, while the voters in polls and ratings are
   * taken from the second on.
   */
  neighbours: string[];
  /**
   * Turns the name of a unit, such as '101A', into the id used for `residence` and in the lists of
   * viewers.
   */
  flat: (identification: string) => string;
  /** Contacts at the gate. */
  guests: string[];
}

/**
 * Gives a moment in the past at 20 minutes after the hour, 09:20 unless another hour is asked for.
 */
function ago(days: number, hour = 9): string {
  const time = dayjs().subtract(days, 'day').hour(hour).minute(20).second(0);
  // Today's hour may not have come yet: ago(0, 8) called at 07:00 would give 08:20, so it falls
  // back to 06:35, 25 minutes before now.
  return (time.isAfter(dayjs()) ? dayjs().subtract(25, 'minute') : time).toISOString();
}

/** What people have written lately. */
export function seedPosts({ aurora, vila, ana, gil, caio, davi, bruno, carla, eva, neighbours, flat, guests }: Cast): void {
  // The last protocol number given, by condo and month together, since each condo starts again
  // from 1 in each month.
  const sequences = new Map<string, number>();
  const post = (condo: string, createdBy: string, createdAt: string, values: Partial<Occurrence>): Occurrence => {
    const day = dayjs(createdAt);
    const month = `${condo} ${day.format('YYYY-MM')}`;
    // Numbers follow the order of the calls, not the dates; the first post of a condo in a month
    // finds no entry and gets 1.
    const protocolSeq = (sequences.get(month) ?? 0) + 1;
    sequences.set(month, protocolSeq);
    // Only the current month is kept on the condo. Each further post overwrites it, so in the end
    // it holds the highest number given out here.
    if (day.isSame(dayjs(), 'month')) condos.set(condo, { protocol: { month: day.format('YYYY-MM'), sequence: protocolSeq } });
    // dayjs counts months from 0, so January needs the added 1.
    return occurrences.insert({
      condo,
      createdBy,
      createdAt,
      protocolYear: day.year(),
      protocolMonth: day.month() + 1,
      protocolSeq,
      ...values,
    });
  };
  // Comments fall at 18:20, plus one minute for each comment the occurrence already has. Two
  // answers on the same day thus get 18:20 and 18:21 and keep their order instead of sharing one
  // time.
  const say = (occurrence: Occurrence, createdBy: string, days: number, description: string): unknown =>
    comments.insert({
      condo: occurrence.condo,
      occurrence: occurrence._id,
      createdBy,
      createdAt: dayjs(ago(days, 18)).add(comments.by('occurrence', occurrence._id).length, 'minute').toISOString(),
      description,
    });

  post(aurora, ana, ago(41), {
    type: 'ADVICE',
    title: 'Dedetização das áreas comuns',
    description:
      'A dedetização acontece na quinta-feira, das 8h às 12h. Mantenham as portas fechadas e recolham os potes de ração dos corredores.',
  });
  post(aurora, gil, ago(27), {
    type: 'ADVICE',
    title: 'Prestação de contas do trimestre',
    description:
      'O balancete do trimestre já está na pasta de documentos. Dúvidas podem ser enviadas por aqui ou tiradas com a administração às terças, das 18h às 19h.',
  });
  post(aurora, ana, ago(12), {
    type: 'ADVICE',
    title: 'Novo horário da academia',
    description: 'A partir de segunda-feira a academia abre às 5h30 e fecha às 23h. Levem toalha e guardem os pesos depois do uso.',
    likers: [bruno, neighbours[2]!],
  });
  const water = post(aurora, ana, ago(1), {
    type: 'ADVICE',
    title: 'Limpeza da caixa d’água no sábado',
    description:
      'No sábado, das 8h às 14h, faremos a limpeza da caixa d’água. O abastecimento do bloco A volta primeiro. Separem água para o almoço.',
    likers: [carla],
  });
  say(water, bruno, 1, 'A garagem também fica sem água?');
  // For today, 18:20 may still lie ahead; the time is then 25 minutes ago plus one minute for the
  // question before it.
  say(water, ana, 0, 'Fica sim, Bruno. A torneira do jardim continua funcionando.');

  const leak = post(aurora, bruno, ago(6, 21), {
    type: 'PRIVATE',
    title: 'Infiltração no teto do banheiro',
    description: 'Apareceu uma mancha úmida no teto do banheiro do 101A, perto do box. Ela cresceu desde domingo.',
    residence: flat('101A'),
  });
  say(leak, gil, 5, 'O encanador vem amanhã às 10h. Alguém estará em casa?');
  say(leak, bruno, 5, 'Estarei, sim. Obrigado!');
  post(aurora, carla, ago(3, 23), {
    type: 'PRIVATE',
    title: 'Barulho depois das 22h',
    description: 'Na última semana houve música alta no terceiro andar do bloco B em três noites seguidas.',
    residence: flat('202B'),
  });
  // A closed post carries its own ending: the update must come after the creation, here 32 days
  // ago against 34.
  post(aurora, neighbours[1]!, ago(34), {
    type: 'PRIVATE',
    status: 'CLOSED',
    title: 'Lâmpada queimada na escada',
    description: 'A lâmpada entre o primeiro e o segundo andar do bloco A está queimada.',
    closingDetails: 'Trocada pelo Davi na terça-feira.',
    updatedBy: gil,
    updatedAt: ago(32, 15),
  });
  post(aurora, neighbours[3]!, ago(8, 17), {
    type: 'PUBLIC',
    title: 'Vaga de visitante ocupada há dias',
    description: 'Um carro prata está na vaga 3 de visitantes desde a semana passada. Alguém sabe de quem é?',
  });
  post(aurora, carla, ago(2, 12), {
    type: 'PUBLIC',
    title: 'Portão da garagem demora a fechar',
    description: 'Desde ontem o portão fica aberto por quase um minuto depois que o carro passa.',
    likers: [bruno],
  });

  // Kept in a constant because a notification below needs its id and title. The parcel is tied to
  // its flat through `viewers`, not through `residence`.
  const parcel = post(aurora, caio, ago(0, 8), {
    type: 'GATE',
    subType: 'DELIVERY',
    title: 'Encomenda na portaria',
    description: 'Caixa média, entregue pelos Correios.',
    trackingNumbers: ['QB123456785BR'],
    tags: ['Caixa'],
    viewers: { users: [], residences: [flat('101A')] },
  });
  post(aurora, davi, ago(1, 17), {
    type: 'GATE',
    subType: 'DELIVERY',
    title: 'Encomenda no armário inteligente',
    description: 'Porta 14 do armário da garagem. Abra com o código abaixo.',
    trackingNumbers: ['BR0098213377'],
    otherData: { cliqueRetireId: '77120', smartLockerQrCode: 'CR-77120-4471' },
    viewers: { users: [], residences: [flat('202B')] },
  });
  // The index sets both age and tag: '102A' is two days old with 'Envelope', and '203A', at index
  // 3, is five days old and wraps round to 'Envelope' again.
  ['102A', '103A', '201A', '203A', '301A'].forEach((unit, index) =>
    post(aurora, caio, ago(index + 2, 15), {
      type: 'GATE',
      subType: 'DELIVERY',
      title: 'Recebimento de encomenda',
      description: 'Chegou encomenda para sua(seu) unidade, compareça a portaria para retirá-la.',
      tags: [['Envelope', 'Caixa grande', 'Sacola'][index % 3]!],
      viewers: { users: [], residences: [flat(unit)] },
    }),
  );
  post(aurora, caio, ago(4, 14), {
    type: 'GATE',
    subType: 'DELIVERY',
    status: 'CLOSED',
    title: 'Encomenda na portaria',
    description: 'Envelope.',
    receivedBy: 'Carla Menezes',
    viewers: { users: [], residences: [flat('202B')] },
    updatedBy: caio,
    updatedAt: ago(3, 19),
  });

  // `as const` keeps the literal types of these values; without it they would widen to string when
  // spread into a post.
  const notice = { type: 'GATE', subType: 'NOISE', title: 'Excesso de barulho após às 22h' } as const;
  post(aurora, caio, ago(1, 23), {
    ...notice,
    description: 'Lembrando que não é permitido fazer barulho após as 22h.',
    viewers: { users: [], residences: [flat('302B'), flat('303B')] },
  });
  post(aurora, caio, ago(10, 22), {
    ...notice,
    description: 'Som alto na varanda.',
    status: 'CLOSED',
    closingDetails: 'Moradores avisados pelo interfone, som desligado às 22h40.',
    viewers: { users: [], residences: [flat('301B')] },
  });
  post(aurora, gil, ago(3, 11), {
    type: 'GATE',
    subType: 'OTHER',
    title: 'Farol aceso na garagem',
    description: 'O carro da vaga G1-14 está com os faróis acesos.',
    viewers: { users: [], residences: [flat('102A')] },
  });
  post(aurora, caio, ago(15, 16), {
    type: 'GATE',
    subType: 'OTHER',
    status: 'CANCELED',
    title: 'Chave encontrada',
    description: 'Entregue ao dono antes do aviso.',
    viewers: { users: [], residences: [flat('201A')] },
  });

  // Spread first in each permit, so that the fields after it add what differs.
  const visit = { type: 'GATE', subType: 'ACCESS', title: 'Liberação de visitante' } as const;
  // Both ends count as whole local days: period(-19, -19) lasts from the first to the last moment
  // of a single day, and period(-1, 5) covers seven days.
  const period = (from: number, until: number): Partial<Occurrence> => ({
    startDate: localNow().add(from, 'day').startOf('day').toISOString(),
    endDate: localNow().add(until, 'day').endOf('day').toISOString(),
  });
  // Gives the same hours to each day passed in; WEEK.slice(1, 6) yields five entries, from the
  // second day of the list to the sixth.
  const on = (days: readonly (typeof WEEK)[number][], startTime: string, endTime: string): Occurrence['daysAllowed'] =>
    days.map((day) => ({ day, startTime, endTime }));
  // A permit that has run out, posted the day before its only date.
  post(aurora, bruno, ago(20), {
    ...visit,
    ...period(-19, -19),
    description: 'Almoço de domingo',
    residence: flat('101A'),
    daysAllowed: on(WEEK.slice(0, 1), '11:00', '18:00'),
    condoContacts: guests.slice(5, 8),
  });
  // A permit that is running now: it began yesterday. The guest at index 7 is also in the permit
  // before, because slice leaves out its end and (5, 8) stops at 7.
  post(aurora, bruno, ago(2), {
    ...visit,
    ...period(-1, 5),
    description: 'Aniversário da Clara. Podem estacionar nas vagas de visitantes.',
    residence: flat('101A'),
    daysAllowed: on(WEEK, '08:00', '22:00'),
    condoContacts: guests.slice(7, 12),
  });
  // A permit that has yet to begin, from tomorrow until 30 days from now.
  post(aurora, carla, ago(1, 19), {
    ...visit,
    ...period(1, 30),
    description: 'Reforma da cozinha.',
    residence: flat('202B'),
    shouldCall: false,
    daysAllowed: on(WEEK.slice(1, 6), '08:00', '17:00'),
    condoContacts: guests.slice(0, 1),
  });

  const village = neighbours[0]!;
  post(vila, village, ago(9), {
    type: 'ADVICE',
    title: 'Mutirão no jardim da vila',
    description: 'Domingo às 9h vamos replantar os canteiros da entrada. Tragam luvas; o café é por conta da vila.',
  });
  post(vila, village, ago(2), {
    type: 'ADVICE',
    title: 'Coleta seletiva às quartas',
    description: 'O caminhão da coleta seletiva agora passa às quartas-feiras, depois das 13h.',
  });

  // Notifications come last because they carry the ids of stored posts. This one goes to the
  // people whom `peopleOf` finds in the condo for the member roles.
  notify('OCCURRENCE-NEW', aurora, peopleOf(aurora, ...MEMBERS), {
    heading: 'Novo aviso',
    message: water.title!,
    occurrence: water._id,
    createdBy: ana,
  });
  // The recipients are named directly here, not worked out from the viewers of the parcel.
  notify('OCCURRENCE-NEW', aurora, [ana, bruno], {
    heading: 'Nova encomenda',
    message: parcel.title!,
    subType: 'NEW-DELIVERY-OCCURRENCE',
    occurrence: parcel._id,
    createdBy: caio,
  });
  // Sent for the manager roles only. It points to no occurrence and carries the id and name of the
  // person asking instead.
  notify('USER-NEW-CONDO-REQUESTER', aurora, peopleOf(aurora, ...MANAGERS), {
    heading: 'Nova solicitação de acesso',
    message: 'Eva Martins está solicitando acesso a Residencial Aurora',
    createdBy: eva,
    condoUser: { _id: eva, firstName: 'Eva', lastName: 'Martins' },
  });
}

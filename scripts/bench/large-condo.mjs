/*
 * Makes the records of one large condo in memory and starts a service that holds them. The records
 * follow from their index, and their dates count back or forward from the moment of loading, so
 * the measurements can look for known names, plates and numbers. The lists are built on import and
 * in this order, because later ones take ids from earlier ones: residences from users, vehicles
 * from residences, notifications from notices. `startLargeCondo` then draws the pictures, writes
 * all lists into one seed and starts the service twice.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import sharp from 'sharp';
import { folder, PASSWORD, startService } from './kit.mjs';

export const CONDO = 'c'.repeat(24);
/** Manages the condo, and has not looked at the app for long. */
export const MANAGER = 'pessoa0@moradix.test';
/** Lives there, and has written a lot to the gate. */
export const RESIDENT = 'pessoa1@moradix.test';
/** The people at the gate. */
export const GATE = Array.from({ length: 10 }, (_, index) => `pessoa${19_990 + index}@moradix.test`);

const FIRST = ['Ana', 'Bruno', 'Carla', 'Davi', 'Eva', 'Fábio', 'Gil', 'Helena', 'Ícaro', 'Joana'];
const LAST = ['Souza', 'Conceição', 'Lima', 'Araújo', 'Prado', 'Moura', 'Nunes', 'Okada', 'Pires', 'Queirós'];
const TEXT =
  'No sábado, das 8h às 14h, haverá manutenção nas áreas comuns. Pedimos que todos recolham seus objetos dos corredores e mantenham as portas fechadas. ';
const PICTURES = 8;

const times = (count, make) => Array.from({ length: count }, (_, index) => make(index));
/**
 * One hex digit for the kind and 23 for the index make 24, so ids of different kinds cannot clash.
 * `id('b', 255)` is a b, 21 zeros and ff.
 */
const id = (kind, index) => kind + index.toString(16).padStart(23, '0');
const minutesAgo = (count) => new Date(Date.now() - count * 60_000).toISOString();

const condo = {
  _id: CONDO,
  name: 'Residencial Grande',
  type: 'APARTMENT',
  whiteLabel: '5f8d0d55b54764421b7156c1',
  // The others are on by themselves.
  params: {
    finance: 'ANYONE',
    virtualKey: 'ENABLED',
    cameras: 'ENABLED',
    intercom: 'ENABLED',
    gateChat: 'ENABLED',
    residenceHardwareEventsHistory: 'ENABLED',
  },
  linear: { enabled: true, residentQrCode: true },
  hardwareParams: { residentPrintedQrCode: true },
};

/**
 * Only the first two and the last ten get a password; they are the accounts exported above. Full
 * names repeat after 1,000 people, so each occurs 20 times: person 330 is Ana Araújo Araújo, and
 * so is person 1330.
 */
const users = times(20_000, (index) => ({
  _id: id('a', index),
  firstName: FIRST[index % 10],
  lastName: `${LAST[Math.floor(index / 10) % 10]} ${LAST[Math.floor(index / 100) % 10]}`,
  email: `pessoa${index}@moradix.test`,
  phones: ['11987654321'],
  ids: [{ type: 'CPF', number: '52998224725' }],
  birthDate: '1980-01-01',
  condos: [CONDO],
  ...((index < 2 || index >= 19_990) && { password: PASSWORD, defaultCondo: CONDO }),
  ...(!index && { condosOwner: [CONDO] }),
  ...(index >= 19_990 && { condosGatekeeper: [CONDO] }),
}));

/**
 * Each unit takes the next three users, so the first 9,000 are spread over the units and the rest
 * belong to none. Two of the three live there, and the first of them is the voter. The third is a
 * requester in every fiftieth unit and is left out of the others.
 */
const residences = times(3000, (index) => {
  const people = users.slice(index * 3, index * 3 + 3).map(({ _id }) => _id);
  // Ten blocks share each number: index 0 is 101A, 9 is 101J, 10 is 102A and 2999 is 400J.
  const unit = { block: 'ABCDEFGHIJ'[index % 10], number: `${101 + Math.floor(index / 10)}` };
  return {
    _id: id('b', index),
    condo: CONDO,
    type: 'APARTMENT',
    ...unit,
    identification: unit.number + unit.block,
    voter: people[0],
    users: people.slice(0, 2),
    requesters: index % 50 ? [] : people.slice(2),
  };
});

/**
 * The factors 13 and 104,729 give each contact a first phone and a document number of its own, and
 * both stay at 11 digits up to the last index. Contact 3000 gets 20,000,000,000 + 314,187,000,
 * which the visitor search looks for.
 */
const contacts = times(5000, (index) => ({
  _id: id('7', index),
  condo: CONDO,
  type: 'VISITOR',
  firstName: FIRST[index % 10],
  lastName: `${LAST[Math.floor(index / 10) % 10]} ${LAST[Math.floor(index / 100) % 10]}`,
  phones: [`119${80_000_000 + index * 13}`, '1133221100'],
  ids: [{ type: 'CPF', number: `${20_000_000_000 + index * 104_729}` }],
  obs: `Ficha ${index}`,
  deleted: false,
}));

/**
 * One for each unit, with plates from ABC1000 to ABC3999. Brand and model use the same remainder,
 * so that they fit together.
 */
const vehicles = residences.map(({ _id, voter }, index) => ({
  condo: CONDO,
  residence: _id,
  plate: `ABC${1000 + index}`,
  brand: ['FIAT', 'HONDA', 'CHEVROLET', 'VOLKSWAGEN'][index % 4],
  model: ['Argo', 'Fit', 'Onix', 'Gol'][index % 4],
  color: ['PRATA', 'PRETO', 'BRANCO'][index % 3],
  parkingSpot: `G${index}`,
  user: voter,
}));

/**
 * Every fifth key is out, 100 in all, each lent to the unit with the same index.
 */
const keys = times(500, (index) => ({
  condo: CONDO,
  code: `${index + 1}`.padStart(3, '0'),
  name: `Sala ${index + 1}`,
  ...(index % 5 === 0 && { status: 'UNAVAILABLE', person: 'Ana Souza', residence: residences[index]._id, borrowDate: minutesAgo(index) }),
}));

const files = times(PICTURES, (index) => {
  // The name has 40 characters only while the index has one digit, so `PICTURES` must not exceed
  // 10. Picture and thumbnail share it, and one JPEG serves both.
  const key = `${index}`.repeat(40);
  return {
    _id: id('f', index),
    condo: CONDO,
    name: 'foto.jpg',
    type: 'image/jpeg',
    format: 'jpg',
    key: `${key}.jpg`,
    thumbnailKey: `${key}.jpg`,
  };
});

/**
 * These share the kind digit with the pictures and end up in the same `files` list, so their ids
 * go on where those of the pictures stop.
 */
const documents = times(1000, (index) => ({
  _id: id('f', PICTURES + index),
  condo: CONDO,
  name: `Ata ${String(index + 1).padStart(4, '0')} da assembleia.pdf`,
  type: 'application/pdf',
  format: 'pdf',
  tags: ['ata'],
  key: `${index}`.padStart(40, '0') + '.pdf',
  createdAt: minutesAgo(index * 600),
}));
// The condo is declared before its documents, so their ids are added here, in time for the seed.
condo.documents = documents.map(({ _id }) => _id);

/**
 * Index 0 is the newest, and each further one is an hour older. Every third has a picture; as 3
 * and 8 share no factor, all eight pictures come into use.
 */
const notices = times(600, (index) => ({
  _id: id('0', index),
  condo: CONDO,
  type: 'ADVICE',
  title: `Aviso ${index}`,
  description: TEXT.repeat(1 + (index % 4)),
  pictures: index % 3 ? [] : [files[index % PICTURES]._id],
  likers: users.slice(index, index + 20).map(({ _id }) => _id),
  createdBy: users[0]._id,
  createdAt: minutesAgo(index * 60),
}));

/**
 * The author of number `index` is user `index + 1`. The notifications below count on this to name
 * the same person.
 */
const privates = times(100, (index) => ({
  _id: id('1', index),
  condo: CONDO,
  type: 'PRIVATE',
  title: `Ocorrência ${index}`,
  description: TEXT,
  createdBy: users[index + 1]._id,
  createdAt: minutesAgo(index * 60),
}));

const comments = notices.flatMap((notice) =>
  times(3, (index) => ({
    condo: CONDO,
    occurrence: notice._id,
    createdBy: users[index + 1]._id,
    createdAt: notice.createdAt,
    description: 'Obrigado pelo aviso!',
  })),
);

const chats = [{ _id: id('c', 1), condo: CONDO, residence: residences[0]._id, user: users[1]._id }];

/**
 * Manager and resident write in turn, and each message has been read by the other one. The oldest
 * comes first and the last is a minute old. Text lengths jump about between 20 and 139 characters,
 * so that neighbouring messages differ in height.
 */
const chatMessages = times(5000, (index) => ({
  condo: CONDO,
  chatRoom: chats[0]._id,
  createdBy: users[index % 2]._id,
  createdAt: minutesAgo(5000 - index),
  messageBody: `${index + 1}: ${TEXT.slice(0, 20 + ((index * 37) % 120))}`,
  readBy: [users[(index + 1) % 2]._id],
}));

/**
 * All are unread and for the manager, which is the 500 that the start measurement waits for. All
 * five variants are built for every index before one is picked, so each lookup must hold for all
 * of them: there are only 100 private occurrences, hence the remainder, while the 600 notices
 * suffice for a plain index.
 */
const notifications = times(500, (index) => ({
  user: users[0]._id,
  condo: CONDO,
  createdBy: users[1 + (index % 100)]._id,
  createdAt: minutesAgo(index * 10),
  read: false,
  ...[
    { type: 'OCCURRENCE-NEW', heading: 'Nova ocorrência', occurrence: privates[index % 100]._id },
    { type: 'COMMENT-NEW', heading: 'Novo comentário', occurrence: notices[index]._id },
    { type: 'OCCURRENCE-LIKE', heading: 'Nova curtida', occurrence: notices[index]._id },
    { type: 'USER-NEW-CONDO-USER', heading: 'Novo condômino' },
    { type: 'USER-NEW-RESIDENCE-USER', heading: 'Novo morador' },
  ][index % 5],
  message: 'Residencial Grande tem uma novidade para você',
}));

const area = {
  _id: id('d', 1),
  condo: CONDO,
  name: 'Quadra',
  status: 'AVAILABLE',
  periods: times(7 * 15, (index) => {
    // Hours run from 8 to 22. A period's id is `weekDay * 15 + hour - 8`, the position at which
    // the reservations look it up.
    const hour = 8 + (index % 15);
    return {
      _id: `${index}`,
      weekDay: Math.floor(index / 15),
      startHour: `${hour}:00`.padStart(5, '0'),
      endHour: `${hour}:59`.padStart(5, '0'),
    };
  }),
  params: { maxTimeToReserve: 180 * 86_400_000, residentCanReserve: true },
};

/** Of the next months, most hours of most days. */
const reservations = times(2000, (index) => {
  // Weekday and date are both read in UTC, so they always agree. Index 15 falls on the day after
  // tomorrow in slot 1, from 09:00 to 09:59. Slots 0 to 13 are used, which leaves the hour from
  // 22:00 free; the last booking is 143 days ahead, within the 180 of the area.
  const day = new Date(Date.now() + (1 + Math.floor(index / 14)) * 86_400_000);
  const period = area.periods[day.getUTCDay() * 15 + (index % 14)];
  const date = day.toISOString().slice(0, 10);
  return {
    condo: CONDO,
    reservationLocal: area._id,
    residence: residences[index]._id,
    createdBy: residences[index].voter,
    status: 'APPROVED',
    period: period._id,
    startDate: `${date}T${period.startHour}:00.000Z`,
    endDate: `${date}T${period.endHour}:00.000Z`,
  };
});

const plan = { _id: id('e', 0), condo: CONDO, name: 'Elevadores' };

/** Half of them are late. The staff has been told. */
const actions = times(1000, (index) => {
  // Index 0 is due in 15,000 minutes, index 500 now, and index 999 was due 14,970 minutes ago.
  const dtstart = minutesAgo((index - 500) * 30);
  return {
    _id: id('e', index + 1),
    condo: CONDO,
    maintenancePlan: plan._id,
    name: `Ação ${index + 1}`,
    checklistItems: ['Limpo', 'Seco'],
    rrule: { freq: index % 5, interval: 1, dtstart },
    // No news comes up while others are counted.
    alertedOf: minutesAgo(0),
  };
});

const account = { _id: id('8', 0), condo: CONDO, name: 'Conta principal' };

/** 1,000 expenses in each of the last 20 months. */
const transactions = times(20_000, (index) => {
  // `Date` carries a month below zero over into the year before. Days stop at 28, so that every
  // month has them, and noon keeps the date the same in UTC for zones less than 12 hours away.
  const today = new Date();
  return {
    _id: id('9', index),
    condo: CONDO,
    checkingAccount: account._id,
    direction: 'OUT',
    date: new Date(today.getFullYear(), today.getMonth() - Math.floor(index / 1000), 1 + (index % 28), 12).toISOString(),
    value: 10 + (index % 977) / 100,
    paid: index % 3 > 0,
    category: `Categoria ${index % 24}`,
    description: TEXT.slice(0, 20 + (index % 60)),
    condoContact: index % 2 ? contacts[index % 100]._id : undefined,
    createdBy: users[0]._id,
  };
});

const CATEGORIES = ['SPORTS', 'FURNITURE', 'ELECTRONIC', 'FASHION_BEAUTY', 'JOB_SERVICE'];
/**
 * None to three pictures each, wrapping round at the end of the list: index 7 gets pictures 7, 0
 * and 1.
 */
const ads = times(1000, (index) => ({
  condo: CONDO,
  residence: residences[index]._id,
  createdBy: residences[index].voter,
  createdAt: minutesAgo(index * 10),
  title: `Anúncio ${index + 1}`,
  description: TEXT,
  price: 10 + index,
  phone: '11987654321',
  state: 'USED',
  category: CATEGORIES[index % 5],
  pictures: times(index % 4, (one) => files[(index + one) % PICTURES]._id),
}));

/** A condo of 20,000 people with every feature in use. `took` is the start of a service that holds it. */
export async function startLargeCondo() {
  mkdirSync(join(folder, 'large/files'), { recursive: true });
  // Noise keeps the JPEGs from shrinking to almost nothing, as a plain colour would, and the
  // rising mean makes each of the eight different.
  const picture = { width: 480, height: 360, channels: 3, background: '#000' };
  await Promise.all(
    files.map(({ key }, index) =>
      sharp({ create: { ...picture, noise: { type: 'gaussian', mean: 60 + index * 15, sigma: 20 } } })
        .jpeg()
        .toFile(join(folder, 'large/files', key)),
    ),
  );
  const seed = join(folder, 'seed.json');
  writeFileSync(
    seed,
    JSON.stringify({
      condos: [condo],
      users,
      residences,
      vehicles,
      contacts,
      keys,
      files: [...files, ...documents],
      occurrences: [...notices, ...privates],
      comments,
      chats,
      chatMessages,
      notifications,
      'reservation-locals': [area],
      'checking-accounts': [account],
      'finance-transactions': transactions,
      reservations,
      'maintenance-plans': [plan],
      'maintenance-actions': actions,
      advertises: ads,
    }),
  );
  // The first start takes in the seed and is stopped. The second finds the records in place, so
  // its `took` leaves the import out.
  await (await startService('large', { SEED: seed })).stop();
  return startService('large');
}

import { code, date, flag, list, object, ref, refs, text, texts } from '../engine/fields';
import type { RecordOf, Row } from '../engine/store';
import { Collection, type Reader } from './collection';
import type { User } from './person';
import { has, MANAGERS, MEMBERS, type Post, POSTS, STAFF } from './roles';

/** How the people of a unit may open the condo's doors. */
export const DOORS = {
  residentCanUseQRCode: flag(),
  residentCanShareVisitorQRCode: flag(),
  residentCanUseVirtualKey: flag(),
  residentCanUseKeyboardApp: flag(),
};
/** What the people of a unit may do: everything, until the management turns it off. */
const SWITCHES = { ...DOORS, residentCanUsePanicEvent: flag() };
const ALL_ON = Object.fromEntries(Object.keys(SWITCHES).map((name) => [name, true]));

const fields = {
  condo: ref('condos', { fixed: true }),
  identification: text({ min: 1 }),
  type: code(['HOUSE', 'APARTMENT', 'BUSINESS', 'OTHER']),
  number: text(),
  block: text(),
  lot: text(),
  fraction: text(),
  defaulter: flag({ own: true }),
  users: refs('users', { fixed: true }),
  requesters: refs('users', { fixed: true }),
  voter: ref('users', { fixed: true }),
  /** When and with whom the last household left a home that stands empty. */
  vacated: object({ at: date(), by: ref('users') }, { hidden: true }),
  /** The present household knows what was registered from then on; without it, everything. */
  since: date({ hidden: true }),
  /** The same for an owner who stays while others move in and out. */
  ownerSince: date({ hidden: true }),
  /** How the home stood for those who had to leave it last: somebody may have put them out by mistake. */
  before: object(
    {
      at: date(),
      by: ref('users'),
      since: date(),
      ownerSince: date(),
      emergencyContacts: list(object({ name: text(), phone: text(), parentage: text() })),
      documents: refs('files'),
    },
    { hidden: true },
  ),
  documents: refs('files', { fixed: true, own: true }),
  extensionLine: text(),
  obs: text({ own: true }),
  externalId: text(),
  emergencyContacts: list(object({ name: text(), phone: text(), parentage: text() }), { own: true }),
  params: object({ ...SWITCHES, lastPanicEventUpdatedBy: ref('users', { fixed: true }) }, { merge: true, default: ALL_ON }),
  zipCode: text(),
  address: text(),
  cnpj: text({ own: true }),
  cpf: text({ own: true }),
  company: text(),
  lessee: text({ own: true }),
  phones: texts({ own: true }),
  emails: texts({ own: true }),
  lineOfWork: text(),
  contract: object({ startDate: text(), endDate: text(), status: text() }, { own: true }),
};

export type Residence = RecordOf<typeof fields>;
export const residences = new Collection('residences', fields, {
  unique: [{ fields: ['condo', 'identification'], error: 'duplicate key error: this condo has a residence of that identification' }],
  index: ['condo'],
  followed: 'UNIT-CHANGED',
  readable: ({ user }, { _id, condo }) => has(user, condo, ...MEMBERS) || user.residencesRequester.includes(_id),
  // Who waits at the door names the one they ask for.
  nameable: ({ user }, { condo }) => has(user, condo, ...MEMBERS, 'REQUESTER'),
  known: ({ user }, unit) => (has(user, unit.condo, ...MEMBERS) ? unit : { condo: unit.condo, identification: unit.identification }),
  // No page of the gate or the janitors shows a household's papers, its arrears or its contract.
  clear: ({ user }, { _id, condo }) => unitsOf(user).includes(_id) || has(user, condo, ...MANAGERS),
});

/** Everybody who lives in the residence or votes for it. */
export function peopleIn(unit: string | undefined): string[] {
  const { users = [], voter } = residences.get(unit) ?? {};
  return [...new Set([...users, ...(voter ? [voter] : [])])];
}

/**
 * Whom the gate tells what has come for the residence. Owners needn't stand among the users of their own home: one is left
 * out only where somebody else lives there, and the owner in another residence of the condo.
 */
export function inhabitantsOf(unit: string): readonly string[] {
  const { users = [], voter = '', condo } = residences.get(unit) ?? {};
  const isSettled = users.length > 0 && residences.by('condo', condo).some((home) => home.users.includes(voter));
  return isSettled ? users : peopleIn(unit);
}

/** Whether the condo of the residence has approved the person. People who wait for that have no rights of a unit. */
const isApprovedFor = (user: User, unit: string): boolean => has(user, residences.get(unit)?.condo, ...MEMBERS);
/** Whether the record is of the unit's present household. The next one doesn't read what the former has left. */
function isOfPresent({ _id }: User, unit: string, { createdAt, createdBy }: Row): boolean {
  const { since = '', ownerSince = since, voter } = residences.get(unit) ?? {};
  return createdBy === _id || createdAt >= (voter === _id ? ownerSince : since);
}
/** The residences in which the person lives or votes; for a record, those whose people may know of it. */
export const unitsOf = (user: User, record?: Row): string[] =>
  [...new Set([...user.residencesUser, ...user.residencesVoter])].filter(
    (unit) => isApprovedFor(user, unit) && (!record || isOfPresent(user, unit, record)),
  );
/** The residences that the person owns. */
export const ownUnitsOf = (user: User): string[] => user.residencesVoter.filter((unit) => isApprovedFor(user, unit));

/** Whether the person wrote the record. What somebody wrote in a post belongs to whoever holds the post now. */
export const wrote = (user: User, { createdBy, createdAs, condo, residence }: Row & { condo?: string; residence?: string }): boolean =>
  createdBy === user._id && (!createdAs || has(user, condo, ...POSTS[createdAs as Post]) || unitsOf(user).includes(residence ?? ''));

/** For the `readable` of what happens around a unit: its own people see it, the managers and the gate. */
export const ofHousehold = ({ user }: Reader, record: Row & { condo?: string; residence?: string }): boolean =>
  has(user, record.condo, ...STAFF) || unitsOf(user, record).includes(record.residence ?? '');

/** For the `readable` of what a household registers of itself. It takes that along when it moves out, and brings it back when it returns. */
export function ofPresentHousehold(reader: Reader, record: Row & { condo?: string; residence?: string }): boolean {
  const { vacated, since = '', users: people = [], voter } = residences.get(record.residence) ?? {};
  const isPresent = record.createdAt >= (vacated?.at ?? since) || (!!record.createdBy && [...people, voter].includes(record.createdBy));
  return isPresent && ofHousehold(reader, record);
}

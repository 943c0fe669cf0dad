import { code, date, flag, list, object, ref, refs, text, texts } from '../engine/fields';
import { Collection, type RecordOf } from '../engine/store';
import { has, MANAGERS, MEMBERS, unitsOf } from '../engine/rights';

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

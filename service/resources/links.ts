import { including, without } from '../engine/lists';
import { forgetChats } from '../records/chats';
import { condos } from '../records/condos';
import { dependents } from '../records/dependents';
import { files } from '../records/files';
import { asking, CONDO_LISTS, type User, wishesOf } from '../records/person';
import { pets } from '../records/pets';
import { withdrawUnit, withdrawVotes } from '../records/polls';
import { peopleIn, type Residence, residences } from '../records/residences';
import { has, MANAGERS, MEMBERS } from '../records/roles';
import { peopleOf, users } from '../records/users';
import { vehicles } from '../records/vehicles';
import { announceChange, forgetLost } from '../serving/notify';
import { callOffBookings, callOffDevices, callOffVisits, removeAds } from './departures';

/* Memberships are stored on both sides: with the person, and with the condo or residence. Only this file writes them. */

type CondoList = (typeof CONDO_LISTS)[number];

/** The person's own app follows, and so do the managers' lists of the condo's people. */
function announcePerson(condo: string, id: string): void {
  void announceChange([id]);
  void announceChange(peopleOf(condo, ...MANAGERS), { type: 'PEOPLE-CHANGED' });
}

/** Moves a person to one of the condo's lists; `keep`: the lists that don't change. */
export function placeIn(condo: string, id: string, list: CondoList, keep: CondoList[] = ['condosOwner']): User {
  const user = users.get(id)!;
  const lists = Object.fromEntries(
    CONDO_LISTS.map((name) => [
      name,
      name === list ? including(user[name], condo) : keep.includes(name) ? user[name] : without(user[name], condo),
    ]),
  );
  announcePerson(condo, id);
  const placed = users.set(id, { ...lists, defaultCondo: user.defaultCondo ?? condo });
  lose(id, condo);
  return placed;
}

/** What came with a post or a home ends with it. */
function lose(id: string, condo: string): void {
  withdrawVotes(id, condo);
  forgetLost(id);
}

/** Takes a person out of the condo altogether, with the residences there. */
export function leaveCondo(condo: string, id: string): void {
  const own = users.get(id)!;
  for (const unit of new Set([...own.residencesUser, ...own.residencesVoter, ...own.residencesRequester])) {
    if (residences.get(unit)?.condo === condo) leaveUnit(unit, id);
  }
  const user = users.get(id)!;
  const lists = Object.fromEntries(CONDO_LISTS.map((name) => [name, without(user[name], condo)])) as Record<CondoList, string[]>;
  const isDefault = user.defaultCondo === condo;
  announcePerson(condo, id);
  users.set(id, {
    ...lists,
    defaultCondo: isDefault ? CONDO_LISTS.flatMap((name) => lists[name])[0] : user.defaultCondo,
    ...asking(wishesOf(user).filter((wish) => wish.condo !== condo)),
    condoResidenceAttributes: user.condoResidenceAttributes.filter((entry) => entry.condo !== condo),
    condosUnentered: without(user.condosUnentered, condo),
    condosUnseen: without(user.condosUnseen, condo),
  });
  callOffVisits(id, condo);
  removeAds(id, condo);
  lose(id, condo);
  if (condos.get(condo)?.whiteLabel && peopleOf(condo, ...MEMBERS).length === 0) {
    condos.set(condo, { whiteLabel: undefined });
    // Nobody is left to let them in.
    for (const waiting of peopleOf(condo, 'REQUESTER')) leaveCondo(condo, waiting);
  }
}

const moveOut = (by: string): Residence['vacated'] => ({ at: new Date().toISOString(), by });

/** Whoever is put out by mistake, and back within the hour, finds their home as it was. */
const isRecent = ({ before }: Residence): boolean => !!before && Date.now() - Date.parse(before.at!) < 3_600_000;

/** How it was for the first of them: others may have come and gone by the same mistake. */
function asLeftBy(by: string, unit: Residence): Residence['before'] {
  const { since, ownerSince, emergencyContacts, documents } = unit;
  return isRecent(unit) ? unit.before : { at: new Date().toISOString(), by, since, ownerSince, emergencyContacts, documents };
}

/**
 * Whoever moves in after others begins a household of their own; who had left last, and comes back, goes on with the old one.
 * So does an owner, unless those who have left were tenants or the sellers.
 *
 * @param owner who stays so
 */
function moveIn(id: string, unit: Residence, vacated: Residence['vacated'], owner?: string): Partial<Residence> {
  if (isRecent(unit) && unit.before!.by === id) {
    const { since, ownerSince, emergencyContacts = [], documents = [] } = unit.before!;
    return {
      vacated: undefined,
      before: undefined,
      since,
      ownerSince,
      emergencyContacts: unit.emergencyContacts.length ? unit.emergencyContacts : emergencyContacts,
      documents: unit.documents.reduce(including, documents),
    };
  }
  const isOwner = id === owner;
  const hasBought = isOwner && (unit.ownerSince ?? '') > (unit.since ?? unit.createdAt);
  // Who moves in with those who live there belongs to them.
  if (!vacated) return hasBought ? { ownerSince: undefined } : {};
  if (vacated.by === id || (isOwner && !unit.ownerSince)) return { vacated: undefined };
  const ownerSince = owner && (unit.ownerSince ?? unit.since ?? unit.createdAt);
  const begun = { vacated: undefined, since: vacated.at, ownerSince };
  // What stands in the record of the unit itself was the landlord's all along.
  if (isOwner && !hasBought) return begun;
  const kept = unit.documents.filter((file) => {
    const sender = users.get(files.get(file)?.createdBy);
    return !sender || sender._id === owner || has(sender, unit.condo, ...MANAGERS);
  });
  return { ...begun, emergencyContacts: [], documents: kept, before: asLeftBy(vacated.by!, unit) };
}

/** The person lives in the residence; a request for it is settled. */
export function joinUnit(unit: string, id: string): void {
  const residence = residences.get(unit)!;
  const user = users.get(id)!;
  residences.set(unit, {
    users: including(residence.users, id),
    requesters: without(residence.requesters, id),
    ...moveIn(id, residence, residence.vacated, residence.voter),
  });
  users.set(id, { residencesUser: including(user.residencesUser, unit), ...settled(user, unit) });
}

/** The person asks to live in the residence; who does already has nothing to wait for. */
export function requestUnit(unit: string, id: string): void {
  const residence = residences.get(unit)!;
  const user = users.get(id)!;
  if (residence.users.includes(id)) return void users.set(id, settled(user, unit));
  residences.set(unit, { requesters: including(residence.requesters, id) });
  users.set(id, { residencesRequester: including(user.residencesRequester, unit) });
}

/** Gives the residence its one voter, or none. */
export function setVoter(unit: string, id: string | undefined): void {
  const residence = residences.get(unit)!;
  const former = residence.voter && users.get(residence.voter);
  if (former) users.set(former._id, { residencesVoter: without(former.residencesVoter, unit), ...movedOut(former, residence) });
  // Owners needn't stand among the users of their own home.
  const vacated = former && residence.users.length === 0 ? moveOut(former._id) : residence.vacated;
  const isFromOutside = !!id && residence.users.length > 0 && !residence.users.includes(id);
  residences.set(unit, {
    voter: id,
    ...(former && id !== former._id && { before: asLeftBy(former._id, residence) }),
    // What those who live there have registered until now is none of the new owner's business.
    ownerSince: id === residence.voter ? residence.ownerSince : isFromOutside ? new Date().toISOString() : undefined,
    requesters: id ? without(residence.requesters, id) : residence.requesters,
    ...(id ? moveIn(id, residence, vacated) : { vacated }),
  });
  const user = id && users.get(id);
  if (user) users.set(user._id, { residencesVoter: including(user.residencesVoter, unit), ...settled(user, unit) });
  if (!former) return;
  void announceChange([former._id]);
  callOffVisits(former._id, residence.condo, unit);
  callOffDevices(former._id, unit);
  lose(former._id, residence.condo!);
  if (former._id !== id) callOffBookings(unit, former._id);
}

/** Takes the person out of the residence, whatever they were there; `asVoter` false leaves them its owner. */
export function leaveUnit(unit: string, id: string, asVoter = true): void {
  if (asVoter && residences.get(unit)!.voter === id) setVoter(unit, undefined);
  const residence = residences.get(unit)!;
  const left = without(residence.users, id);
  const isLast = left.length < residence.users.length && left.length === 0;
  residences.set(unit, {
    users: left,
    requesters: without(residence.requesters, id),
    ...(isLast && { vacated: moveOut(id) }),
  });
  const user = users.get(id)!;
  void announceChange([id]);
  users.set(id, {
    residencesUser: without(user.residencesUser, unit),
    ...(left.length < residence.users.length && movedOut(user, residence)),
    ...settled(user, unit),
    defaultResidence: user.defaultResidence === unit ? undefined : user.defaultResidence,
    condoResidenceAttributes: user.condoResidenceAttributes.filter(({ residence: one }) => one !== unit),
  });
  callOffVisits(id, residence.condo, unit);
  callOffDevices(id, unit);
  lose(id, residence.condo!);
  if (isLast) callOffBookings(unit, id);
}

const movedOut = ({ condosMovedOut }: User, { condo }: Residence): Partial<User> => ({ condosMovedOut: including(condosMovedOut, condo!) });

const settled = (user: User, unit: string): Partial<User> => ({
  residencesRequester: without(user.residencesRequester, unit),
  ...asking(wishesOf(user).filter((wish) => wish.residence !== unit)),
});

/**
 * Forgets a residence that is being deleted, and what its household had registered.
 *
 * @param by who deletes it
 */
export function emptyUnit(unit: string, by: string): void {
  for (const id of new Set([...peopleIn(unit), ...residences.get(unit)!.requesters])) leaveUnit(unit, id);
  // The staff also book for units that stand empty.
  callOffBookings(unit, by);
  withdrawUnit(residences.get(unit)!);
  for (const register of [vehicles, pets, dependents]) for (const { _id } of register.by('residence', unit)) register.remove(_id);
  forgetChats(unit);
}

/** The condos whose lists name the person. */
export const condosOf = (user: User): string[] => [...new Set(CONDO_LISTS.flatMap((list) => user[list]))].filter((id) => condos.get(id));

import { without } from '../engine/lists';
import { Collection, type Reader } from './collection';
import { accountFields, CONDO_LISTS, hasEntered, signedInAs, type User, wishesOf, wishIn } from './person';
import { residences } from './residences';
import { has, LISTS, MEMBERS, type Role } from './roles';

/** The condos of each record, worked out once: a search asks for those of everybody. */
const homes = new WeakMap<User, string[]>();

/** The condos of a person who has entered them all, is tied to no other, and asks for a unit in one alone; whoever shares them knows the person whole. */
function homesOf(user: User): string[] {
  const known = homes.get(user);
  if (known) return known;
  const condos = [...new Set(CONDO_LISTS.flatMap((list) => user[list]))];
  const ties = [
    ...[user.residencesUser, user.residencesVoter, user.residencesRequester].flat().map((unit) => residences.get(unit)?.condo),
    ...[...user.condoResidenceAttributes, ...wishesOf(user)].map(({ condo }) => condo),
  ];
  const isWhole =
    user.condosUnentered.length === 0 &&
    user.earlierWishes.length === 0 &&
    ties.every((condo) => condo !== undefined && condos.includes(condo));
  const result = isWhole ? condos : [];
  homes.set(user, result);
  return result;
}

/**
 * People know of each other what their common condos are to know: the rest of somebody's homes is nobody's business.
 * A condo can add any account; it learns no more than the name, and whether a mail has to let them in, until the person takes part.
 */
function known(reader: Reader, user: User): Partial<User> {
  if (reader.user._id === user._id) return signedInAs(user);
  const isCommon = (condo: string | undefined): boolean => has(reader.user, condo, ...MEMBERS);
  const homes = homesOf(user);
  if (homes.length > 0 && homes.every(isCommon)) return user;
  const commonUnits = (units: string[]): string[] => units.filter((unit) => isCommon(residences.get(unit)?.condo));
  const lists = Object.fromEntries(CONDO_LISTS.map((list) => [list, user[list].filter(isCommon)]));
  const isAcquainted = Object.values(lists).some((condos) => condos.some((condo) => !user.condosUnentered.includes(condo)));
  return {
    ...(isAcquainted ? user : { firstName: user.firstName, lastName: user.lastName, activated: user.activated }),
    ...lists,
    residencesUser: commonUnits(user.residencesUser),
    residencesVoter: commonUnits(user.residencesVoter),
    residencesRequester: commonUnits(user.residencesRequester),
    residenceRequester: isCommon(reader.params?.['condo']) ? wishIn(reader.params?.['condo'], user) : undefined,
    condoResidenceAttributes: user.condoResidenceAttributes.filter(({ condo }) => isCommon(condo)),
  };
}

export const users = new Collection('users', accountFields, {
  unique: [{ fields: ['email'] }],
  index: [...CONDO_LISTS],
  readable: () => true,
  clear: (reader, user) => reader.user._id === user._id,
  confides: hasEntered,
  known,
});

/** The ids of everybody with one of the roles in the condo. */
export const peopleOf = (condo: string, ...roles: Role[]): string[] => [
  ...new Set(roles.flatMap((role) => users.idsBy(LISTS[role], condo))),
];

/** The person takes part in the condo: asks to belong to it, or does something there. Until then it has their name only, however much they read. */
export function enter(condo: string | undefined, { _id, activated, condosUnentered, condosUnseen }: User): void {
  if (condo && activated && condosUnentered.includes(condo))
    users.set(_id, { condosUnentered: without(condosUnentered, condo), condosUnseen: without(condosUnseen, condo) });
}

/** The person goes on in another of their condos. They know both from then on. */
export function goTo(condo: string, { _id, condosUnseen, defaultCondo = '' }: User): void {
  users.set(_id, { defaultCondo: condo, condosUnseen: without(without(condosUnseen, condo), defaultCondo) });
}

import { residences } from '../records/residences';
import { CONDO_LISTS, type User, users } from '../records/users';
import type { Context } from './context';
import type { Reader, Row } from './store';

export type Role = 'OWNER' | 'ADMIN' | 'GATEKEEPER' | 'USER' | 'JANITOR' | 'REQUESTER';

export const MANAGERS: readonly Role[] = ['OWNER', 'ADMIN'];
/** The people at the gate. */
export const STAFF: readonly Role[] = [...MANAGERS, 'GATEKEEPER'];
/** Everybody who works for the condo. */
export const WORKERS: readonly Role[] = [...STAFF, 'JANITOR'];
/** The people who look after the place itself. */
export const KEEPERS: readonly Role[] = [...MANAGERS, 'JANITOR'];
/** The people who live in the condo or run it. */
export const RESIDENTS: readonly Role[] = [...MANAGERS, 'USER'];
/** Everybody whom the condo has approved. */
export const MEMBERS: readonly Role[] = [...WORKERS, 'USER'];

/** The posts in a condo, the highest first, with everybody who may do what belongs to them. */
const POSTS = { ADMIN: MANAGERS, GATEKEEPER: STAFF, JANITOR: WORKERS };
export type Post = keyof typeof POSTS;

const LISTS = {
  OWNER: 'condosOwner',
  ADMIN: 'condosAdmin',
  GATEKEEPER: 'condosGatekeeper',
  USER: 'condos',
  JANITOR: 'condosJanitor',
  REQUESTER: 'condosRequester',
} as const;

/** Whether the person has one of the roles in the condo. A system administrator counts as owner everywhere. */
export function has(user: User, condo: string | undefined, ...roles: Role[]): boolean {
  if (!condo) return false;
  return roles.some((role) => user[LISTS[role]].includes(condo) || (role === 'OWNER' && user.isSystemAdmin));
}

/** Whether one of the person's own lists names the condo, be it only as waiting for approval. */
export const belongs = (user: User, condo: string): boolean => CONDO_LISTS.some((list) => user[list].includes(condo));

/** Whether the condo of the residence has approved the person. People who wait for that have no rights of a unit. */
const isApprovedFor = (user: User, unit: string): boolean => has(user, residences.get(unit)?.condo, ...MEMBERS);
/** Whether the record is of the unit's present household. The next one doesn't read what the former has left. */
const isOfPresent = (user: User, unit: string, { createdAt, createdBy }: Row): boolean =>
  createdBy === user._id || createdAt >= (residences.get(unit)?.since ?? '');
/** The residences in which the person lives or votes; for a record, those whose people may know of it. */
export const unitsOf = (user: User, record?: Row): string[] =>
  [...new Set([...user.residencesUser, ...user.residencesVoter])].filter(
    (unit) => isApprovedFor(user, unit) && (!record || isOfPresent(user, unit, record)),
  );
/** The residences that the person owns. */
export const ownUnitsOf = (user: User): string[] => user.residencesVoter.filter((unit) => isApprovedFor(user, unit));

/** The ids of everybody with one of the roles in the condo. */
export const peopleOf = (condo: string, ...roles: Role[]): string[] => [
  ...new Set(roles.flatMap((role) => users.idsBy(LISTS[role], condo))),
];

/** A role in the condo of the path, or a test of the person and the record. One that holds is enough. */
export type Right<R = any> = Role | ((ctx: Context, record: R) => boolean);
export type Rights<R = any> = readonly Right<R>[];

export const isAllowed = <R>(ctx: Context, rights: Rights<R>, record: R): boolean =>
  rights.some((right) => (typeof right === 'string' ? ctx.is(right) : right(ctx, record)));

export const anyone: Right = () => true;
/** The post in which the person acts in the condo of the path. */
export const postOf = (ctx: Context): Post | undefined => (Object.keys(POSTS) as Post[]).find((post) => ctx.is(...POSTS[post]));
/** Whether the person wrote the record. What somebody wrote in a post belongs to whoever holds the post now. */
export const wrote = (user: User, { createdBy, createdAs, condo, residence }: Row & { condo?: string; residence?: string }): boolean =>
  createdBy === user._id && (!createdAs || has(user, condo, ...POSTS[createdAs]) || unitsOf(user).includes(residence ?? ''));
export const author: Right<Row> = ({ user }, record) => wrote(user, record);
/** The person whose own record it is. */
export const themself: Right<User> = ({ user }, record) => record._id === user._id;
/** Whether the person may name the residence in a record. Only people who work for the condo name those of others. */
export const speaksFor = ({ user, params }: Context, unit: string | undefined, workers = WORKERS): boolean =>
  unit === undefined || has(user, params['condo'], ...workers) || unitsOf(user).includes(unit);
/** Those who live or vote in the residence of the path. */
export const resident: Right = ({ user, params }) => unitsOf(user).includes(params['residence'] ?? '');

/** For the `readable` of what happens around a unit: its own people see it, the managers and the gate. */
export const ofHousehold = ({ user }: Reader, record: Row & { condo?: string; residence?: string }): boolean =>
  has(user, record.condo, ...STAFF) || unitsOf(user, record).includes(record.residence ?? '');

/** For the `readable` of what a household registers of itself. It takes that along when it moves out, and brings it back when it returns. */
export function ofPresentHousehold(reader: Reader, record: Row & { condo?: string; residence?: string }): boolean {
  const { vacated, since = '', users: people = [], voter } = residences.get(record.residence) ?? {};
  const isPresent = record.createdAt >= (vacated?.at ?? since) || (!!record.createdBy && [...people, voter].includes(record.createdBy));
  return isPresent && ofHousehold(reader, record);
}

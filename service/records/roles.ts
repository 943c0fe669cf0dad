import { CONDO_LISTS, type User } from './person';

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
export const POSTS = { ADMIN: MANAGERS, GATEKEEPER: STAFF, JANITOR: WORKERS };
export type Post = keyof typeof POSTS;

/** Where an account names the condos of each role. */
export const LISTS = {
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

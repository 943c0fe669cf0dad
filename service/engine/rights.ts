import { type User, users } from '../records/users';

export type Role = 'OWNER' | 'ADMIN' | 'GATEKEEPER' | 'USER' | 'JANITOR' | 'REQUESTER';

export const MANAGERS: readonly Role[] = ['OWNER', 'ADMIN'];
/** The people at the gate. */
export const STAFF: readonly Role[] = [...MANAGERS, 'GATEKEEPER'];
/** Everybody whom the condo has approved. */
export const MEMBERS: readonly Role[] = [...STAFF, 'JANITOR', 'USER'];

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

/** The residences in which the person lives or votes. */
export const unitsOf = (user: User): string[] => [...user.residencesUser, ...user.residencesVoter];

/** The ids of everybody with one of the roles in the condo. */
export function peopleOf(condo: string, ...roles: Role[]): string[] {
  return users.find((user) => roles.some((role) => user[LISTS[role]].includes(condo))).map(({ _id }) => _id);
}

import { capitalizeText } from '@app/util/texts';
import { idOf } from './entity';
import type { User } from './user';

/** What a person is to be in a unit: its owner, one of its residents, or both. */
export const RESIDENCE_ROLES = {
  OWNER_AND_RESIDENT: 'OWNER_AND_RESIDENT',
  OWNER_ONLY: 'OWNER_ONLY',
  RESIDENT_ONLY: 'RESIDENT_ONLY',
} as const;

export type ResidenceRole = keyof typeof RESIDENCE_ROLES;

/** How the management reads what somebody asks to be. @param resident the condo's word for one */
export const residenceRoleLabels = (resident: string): Readonly<Record<ResidenceRole, string>> => ({
  OWNER_AND_RESIDENT: `Proprietário e ${resident}`,
  OWNER_ONLY: 'Proprietário somente',
  RESIDENT_ONLY: `${capitalizeText(resident)} somente`,
});

/** What the person asks to be in that unit; those who were put down for it by others don't say. */
export const roleAskedIn = (unit: string, { residenceRequester: wish }: User): ResidenceRole | undefined =>
  idOf(wish?.residence) === unit ? (wish!.role as ResidenceRole) : undefined;

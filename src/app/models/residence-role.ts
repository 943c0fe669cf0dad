/** What a person is to be in a unit: its owner, one of its residents, or both. */
export const RESIDENCE_ROLES = {
  OWNER_AND_RESIDENT: 'OWNER_AND_RESIDENT',
  OWNER_ONLY: 'OWNER_ONLY',
  RESIDENT_ONLY: 'RESIDENT_ONLY',
} as const;

export type ResidenceRole = keyof typeof RESIDENCE_ROLES;

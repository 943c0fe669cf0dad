import { inject } from '@angular/core';
import { API_V1_URL } from '../../settings';
import type { Condo } from '@app/models/condo';
import { SessionService } from './session.service';

/**
 * The condo in which the signed-in person works, its own words for residents and residences included (`words`). For
 * the fields of pages and components that only open for people who have one.
 */
export function injectCondo(): Condo {
  const condo = inject(SessionService).user?.defaultCondo;
  if (!condo) {
    throw new Error('This page opens only for people who have a condo.');
  }
  return condo;
}

/** The address of what belongs to a condo: `condoUrl(id, 'pets', petId)`. */
export function condoUrl(condoId: string, ...path: string[]): string {
  return `${API_V1_URL}condos/${[condoId, ...path].map(encodeURIComponent).join('/')}`;
}

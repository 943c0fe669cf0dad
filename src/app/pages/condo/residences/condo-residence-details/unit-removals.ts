import { WritableSignal } from '@angular/core';
import { catchError, map, Observable, of, tap } from 'rxjs';
import { withTimeout } from '@app/core/actions';
import { Residence } from '@app/models/residence';
import type { Household } from '@app/pages/condo/residences/household';
import { ResidenceService } from '@app/services/residence.service';
import { withRemoved } from '@app/util/lists';

/**
 * What empties a unit: a request for each person, each entry of the household and each document. Each says whether it got
 * through, and what it has removed is gone from the records at once. One that fails doesn't keep the others from their end.
 * People come last: they take along whatever they still have there.
 */
export function removalsOf(
  residence: Residence,
  household: Household,
  service: ResidenceService,
  condoId: string,
): [belongings: Observable<boolean>[], people: Observable<boolean>[]] {
  const unit = [condoId, residence._id] as const;
  const remove = (request: Observable<unknown>, forget: () => void): Observable<boolean> =>
    withTimeout(request).pipe(
      tap(forget),
      map(() => true),
      catchError(() => of(false)),
    );
  const people = (list: 'requesters' | 'users') =>
    residence[list].map((person) =>
      remove(service.removeUserFromResidence(...unit, person._id), () => (residence[list] = withRemoved(residence[list], person))),
    );
  const entries = <T extends { _id: string }>(list: WritableSignal<readonly T[]>, request: (id: string) => Observable<unknown>) =>
    list().map((entry) => remove(request(entry._id), () => list.update((rest) => withRemoved(rest, entry))));
  return [
    [
      ...entries(household.vehicles, (id) => service.removeVehicle(...unit, id)),
      ...entries(household.dependents, (id) => service.removeDependent(...unit, id)),
      ...entries(household.pets, (id) => service.removePet(...unit, id)),
      ...residence.documents.map((file) =>
        remove(service.removeDocument(...unit, file._id), () => (residence.documents = withRemoved(residence.documents, file))),
      ),
    ],
    [
      ...people('requesters'),
      ...people('users'),
      ...(residence.voter ? [remove(service.removeVoterFromResidence(...unit), () => (residence.voter = null))] : []),
    ],
  ];
}

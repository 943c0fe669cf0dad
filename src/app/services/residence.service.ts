import { Injectable, inject } from '@angular/core';
import { Observable, map, switchMap } from 'rxjs';
import { onceOnline } from '@app/device/connection';
import { CondoVehicle } from '@app/models/contact';
import { Dependent } from '@app/models/dependent';
import { Json } from '@app/models/entity';
import { HardwareEvent } from '@app/models/hardware-event';
import { Pet } from '@app/models/pet';
import { EmergencyContact, Residence, ResidenceBuilder } from '@app/models/residence';
import type { ResidenceRole } from '@app/models/residence-role';
import { User } from '@app/models/user';
import { wholeWithChanges } from '@app/util/changes';
import { Query, toQuery } from '@app/util/query';
import { condoUrl } from '@app/core/condo';
import type { Draft } from '@app/core/draft';
import { HttpService } from '@app/core/http.service';
import { againWhenOutdated, ifUnchangedSince } from '@app/core/outdated';
import type { PageAnswer } from '@app/core/paged-list';

/** The residences of a condo and all that is registered under one. */
@Injectable({ providedIn: 'root' })
export class ResidenceService {
  private readonly http = inject(HttpService);

  getResidencesFromCondo(condoId: string, query: Query = {}): Observable<Residence[]> {
    return this.getResidences(condoId, query).pipe(map(({ items }) => items));
  }

  getResidences(condoId: string, query: Query): Observable<PageAnswer<Residence>> {
    return this.http.getList(condoUrl(condoId, 'residences'), query, toResidence);
  }

  /** Names only: the one list of units that janitors and people waiting for approval may read. */
  getResidencesIdentification(condoId: string): Observable<PageAnswer<{ _id: string; identification: string }>> {
    return this.http.getList(condoUrl(condoId, 'residences', 'identification'));
  }

  getNumberOfResidencesFromCondo(condoId: string): Observable<unknown> {
    return this.http.get(condoUrl(condoId, 'residences'), { params: toQuery({ $count: true }) });
  }

  countCondoResidences(condoId: string): Observable<unknown> {
    return this.getNumberOfResidencesFromCondo(condoId);
  }

  /** One by its form, or many at once. */
  createResidenceOnCondo(condoId: string, units: Draft | object[]): Observable<unknown> {
    const url = condoUrl(condoId, 'residences');
    return Array.isArray(units) ? this.http.post(url, units) : this.http.create(url, units);
  }

  deleteResidenceFromCondo(condoId: string, residenceId: string): Observable<unknown> {
    return this.http.remove(unitUrl(condoId, residenceId));
  }

  getResidenceById(condoId: string, residenceId: string, query: Query = {}): Observable<Residence> {
    return this.http.get<Json>(unitUrl(condoId, residenceId), { params: toQuery(query) }).pipe(map(toResidence));
  }

  getResidenceByIdWithParams(condoId: string, residenceId: string, query: Query): Observable<Residence> {
    return this.getResidenceById(condoId, residenceId, query);
  }

  updateResidence(condoId: string, residenceId: string, draft: Draft | object): Observable<unknown> {
    return this.http.update(unitUrl(condoId, residenceId), draft);
  }

  getResidenceUsers(condoId: string, residenceId: string, query: Query = {}): Observable<User[]> {
    return this.http.getList(unitUrl(condoId, residenceId, 'users'), query, (user) => new User(user)).pipe(map(({ items }) => items));
  }

  getUsersFromResidence(condoId: string, residenceId: string, query?: Query): Observable<User[]> {
    return this.getResidenceUsers(condoId, residenceId, query);
  }

  addUserToResidence(condoId: string, residenceId: string, userId: string): Observable<unknown> {
    return this.http.put(unitUrl(condoId, residenceId, 'users', userId), {});
  }

  removeUserFromResidence(condoId: string, residenceId: string, userId: string): Observable<unknown> {
    return this.http.delete(unitUrl(condoId, residenceId, 'users', userId));
  }

  approveUserOnResidence(condoId: string, residenceId: string, userId: string): Observable<unknown> {
    return this.http.put(unitUrl(condoId, residenceId, 'users', userId, 'approve'), {});
  }

  /**
   * As its owner, one of its residents, or both. Owners who have given their unit away can't let anybody in any more: that comes last.
   *
   * @param approves answers what the person has asked for, instead of adding somebody who hasn't
   */
  enterInRole(condoId: string, residenceId: string, userId: string, role: ResidenceRole, approves: boolean): Observable<unknown> {
    const link = [condoId, residenceId, userId] as const;
    if (role === 'OWNER_ONLY') {
      return this.changeResidenceVoter(...link);
    }
    const entry = approves ? this.approveUserOnResidence(...link) : this.addUserToResidence(...link);
    // The first call answers the person's request: nobody could go on with the second after a failure.
    return role === 'RESIDENT_ONLY' ? entry : entry.pipe(switchMap(() => this.changeResidenceVoter(...link).pipe(onceOnline())));
  }

  rejectUserOnResidence(condoId: string, residenceId: string, userId: string): Observable<unknown> {
    return this.http.put(unitUrl(condoId, residenceId, 'users', userId, 'reject'), {});
  }

  changeResidenceVoter(condoId: string, residenceId: string, userId: string): Observable<unknown> {
    return this.http.put(unitUrl(condoId, residenceId, 'users', userId, 'voter'), {});
  }

  removeVoterFromResidence(condoId: string, residenceId: string): Observable<unknown> {
    return this.http.delete(`${unitUrl(condoId, residenceId, 'voter')}/`);
  }

  getDependents(condoId: string, residenceId: string, query: Query = {}): Observable<PageAnswer<Dependent>> {
    return this.http.getList(unitUrl(condoId, residenceId, 'dependents'), query, (entry) => new Dependent(entry));
  }

  addDependent(condoId: string, residenceId: string, draft: Draft): Observable<Json> {
    return this.http.create(unitUrl(condoId, residenceId, 'dependents'), draft);
  }

  updateDependent(condoId: string, residenceId: string, dependentId: string, draft: Draft): Observable<unknown> {
    return this.http.update(unitUrl(condoId, residenceId, 'dependents', dependentId), draft);
  }

  removeDependent(condoId: string, residenceId: string, dependentId: string): Observable<unknown> {
    return this.http.remove(unitUrl(condoId, residenceId, 'dependents', dependentId));
  }

  getPets(condoId: string, residenceId: string, query: Query = {}): Observable<PageAnswer<Pet>> {
    return this.http.getList(unitUrl(condoId, residenceId, 'pets'), query, (entry) => new Pet(entry));
  }

  addPet(condoId: string, residenceId: string, draft: Draft): Observable<Json> {
    return this.http.create(unitUrl(condoId, residenceId, 'pets'), draft);
  }

  updatePet(condoId: string, residenceId: string, petId: string, draft: Draft): Observable<unknown> {
    return this.http.update(unitUrl(condoId, residenceId, 'pets', petId), draft);
  }

  removePet(condoId: string, residenceId: string, petId: string): Observable<unknown> {
    return this.http.remove(unitUrl(condoId, residenceId, 'pets', petId));
  }

  getVehicles(condoId: string, residenceId: string, query: Query = {}): Observable<PageAnswer<CondoVehicle>> {
    return this.http.getList(unitUrl(condoId, residenceId, 'vehicles'), query, (entry) => new CondoVehicle(entry));
  }

  addVehicle(condoId: string, residenceId: string, draft: Draft): Observable<Json> {
    return this.http.create(unitUrl(condoId, residenceId, 'vehicles'), draft);
  }

  removeVehicle(condoId: string, residenceId: string, vehicleId: string): Observable<unknown> {
    return this.http.remove(unitUrl(condoId, residenceId, 'vehicles', vehicleId));
  }

  /** Adds to the documents that the residence has. */
  addDocument(condoId: string, residenceId: string, fileIds: string | string[]): Observable<unknown> {
    return this.http.put(unitUrl(condoId, residenceId, 'documents'), { documents: [fileIds].flat() });
  }

  removeDocument(condoId: string, residenceId: string, fileId: string): Observable<unknown> {
    return this.http.remove(unitUrl(condoId, residenceId, 'documents', fileId));
  }

  getHardwareEvents(condoId: string, residenceId: string, query: Query = {}): Observable<PageAnswer<HardwareEvent>> {
    return this.http.getList(unitUrl(condoId, residenceId, 'hardware-events'), query);
  }

  updatePanicEvent(condoId: string, residenceId: string, enabled: boolean): Observable<unknown> {
    return this.http.put(unitUrl(condoId, residenceId, 'panic-events'), { residentCanUsePanicEvent: enabled });
  }

  /**
   * Puts `contact` in the place of its `formers`: what it was in the list that is `shown`, and what was sent for it since.
   * Without one of them it adds or removes. The service takes the complete list alone, so the change goes into what is stored
   * by now: others of the household may have written there. Yields the list.
   */
  changeEmergencyContact(
    condoId: string,
    residenceId: string,
    { formers, contact, shown }: { formers: readonly EmergencyContact[]; contact?: EmergencyContact; shown: readonly EmergencyContact[] },
  ): Observable<EmergencyContact[]> {
    return this.getResidenceById(condoId, residenceId, { $select: 'emergencyContacts updatedAt' }).pipe(
      switchMap(({ emergencyContacts: stored, updatedAt }) => {
        const place = placeOf(formers, stored, shown);
        const emergencyContacts = [...stored];
        if (place >= 0) {
          emergencyContacts.splice(place, 1, ...(contact ? [wholeWithChanges(stored[place], formers, contact)] : []));
        } else if (contact && !stored.some((one) => isSame(one, contact))) {
          // Otherwise only the answer about it got lost.
          emergencyContacts.push(contact);
        }
        const url = unitUrl(condoId, residenceId, 'emergency-contacts') + ifUnchangedSince(updatedAt);
        return this.http.put(url, { emergencyContacts }).pipe(map(() => emergencyContacts));
      }),
      againWhenOutdated(),
    );
  }
}

const isSame = (one: EmergencyContact, other: EmergencyContact) =>
  one.name === other.name && one.phone === other.phone && (one.parentage || '') === (other.parentage || '');

/**
 * Others may have corrected the name or the phone since. Whoever is shown beside it is somebody else: parents share a phone,
 * and the one in question may be gone already.
 */
function placeOf(formers: readonly EmergencyContact[], stored: readonly EmergencyContact[], shown: readonly EmergencyContact[]): number {
  const place = stored.findIndex((one) => formers.some((former) => isSame(one, former)));
  const isCorrected = (one: EmergencyContact) =>
    formers.some(({ name, phone }) => one.name === name || one.phone === phone) && !shown.some((other) => isSame(one, other));
  return place < 0 ? stored.findIndex(isCorrected) : place;
}

const unitUrl = (condoId: string, residenceId: string, ...path: string[]): string => condoUrl(condoId, 'residences', residenceId, ...path);

const toResidence = (residence: Json) => ResidenceBuilder.build(residence);

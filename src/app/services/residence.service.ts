import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { CondoVehicle } from '@app/models/contact';
import { Dependent } from '@app/models/dependent';
import { Json, Source } from '@app/models/entity';
import { Pet } from '@app/models/pet';
import { EmergencyContact, Residence, ResidenceBuilder } from '@app/models/residence';
import { User } from '@app/models/user';
import { Query, toQuery } from '@app/util/query';
import { ConstantService } from '@app/core/constant.service';
import { HttpService } from '@app/core/http.service';

/** Query parameters one by one, such as `{ $sort: 'name' }`; a later one replaces its namesake. */
export type QueryPairs = Record<string, string>[];

type Counted<Name extends string, T> = { count: string | null } & Record<Name, T[]>;

/** The residences of a condo and all that is registered under one. A query text is ready to be sent, from its "?" on. */
@Injectable({ providedIn: 'root' })
export class ResidenceService {
  private readonly http = inject(HttpService);
  private readonly condos = `${inject(ConstantService).getEndpoint()}condos/`;

  getResidencesFromCondo(condoId: string, query = ''): Observable<Residence[]> {
    return this.http.get<Json[]>(this.residences(condoId) + query).pipe(map(toResidences));
  }

  getResidences(condoId: string, query: Query): Observable<Counted<'residences', Residence>> {
    return this.http
      .getList(this.residences(condoId), query)
      .pipe(map(({ count, records }) => ({ count, residences: toResidences(records) })));
  }

  /** Names only: the one list of units that janitors and people waiting for approval may read. */
  getResidencesIdentification(condoId: string): Observable<Counted<'residencesIdentification', { _id: string; identification: string }>> {
    return this.http
      .getList<{ _id: string; identification: string }>(`${this.residences(condoId)}/identification`)
      .pipe(map(({ count, records }) => ({ count, residencesIdentification: records })));
  }

  getNumberOfResidencesFromCondo(condoId: string): Observable<unknown> {
    return this.http.get(`${this.residences(condoId)}?$count=true`);
  }

  countCondoResidences(condoId: string): Observable<unknown> {
    return this.getNumberOfResidencesFromCondo(condoId);
  }

  createResidenceOnCondo(condoId: string, body: object | object[]): Observable<unknown> {
    return this.http.post(this.residences(condoId), body);
  }

  deleteResidenceFromCondo(condoId: string, residenceId: string): Observable<unknown> {
    return this.http.delete(this.residence(condoId, residenceId));
  }

  getResidenceById(condoId: string, residenceId: string, query = ''): Observable<Residence> {
    return this.http.get<Json>(this.residence(condoId, residenceId) + query).pipe(map((residence) => ResidenceBuilder.build(residence)));
  }

  getResidenceByIdWithParams(condoId: string, residenceId: string, query: Query): Observable<Residence> {
    return this.http
      .get<Json>(this.residence(condoId, residenceId), { params: toQuery(query) })
      .pipe(map((residence) => ResidenceBuilder.build(residence)));
  }

  updateResidence(condoId: string, residenceId: string, body: object): Observable<unknown> {
    return this.http.put(this.residence(condoId, residenceId), body);
  }

  getResidenceUsers(condoId: string, residenceId: string, query = ''): Observable<User[]> {
    return this.http
      .get<Json[]>(`${this.residence(condoId, residenceId)}/users${query}`)
      .pipe(map((users) => users.map((user) => new User(user))));
  }

  getUsersFromResidence(condoId: string, residenceId: string, query: Query = {}): Observable<User[]> {
    return this.http
      .get<Json[]>(`${this.residence(condoId, residenceId)}/users`, { params: toQuery(query) })
      .pipe(map((users) => users.map((user) => new User(user))));
  }

  addUserToResidence(condoId: string, residenceId: string, userId: string): Observable<unknown> {
    return this.http.put(`${this.residence(condoId, residenceId)}/users/${userId}`, {});
  }

  removeUserFromResidence(condoId: string, residenceId: string, userId: string): Observable<unknown> {
    return this.http.delete(`${this.residence(condoId, residenceId)}/users/${userId}`);
  }

  approveUserOnResidence(condoId: string, residenceId: string, userId: string): Observable<unknown> {
    return this.http.put(`${this.residence(condoId, residenceId)}/users/${userId}/approve`, {});
  }

  rejectUserOnResidence(condoId: string, residenceId: string, userId: string): Observable<unknown> {
    return this.http.put(`${this.residence(condoId, residenceId)}/users/${userId}/reject`, {});
  }

  changeResidenceVoter(condoId: string, residenceId: string, userId: string): Observable<unknown> {
    return this.http.put(`${this.residence(condoId, residenceId)}/users/${userId}/voter`, {});
  }

  removeVoterFromResidence(condoId: string, residenceId: string): Observable<unknown> {
    return this.http.delete(`${this.residence(condoId, residenceId)}/voter/`);
  }

  getDependents(condoId: string, residenceId: string, pairs?: QueryPairs): Observable<Counted<'dependents', Dependent>> {
    return this.getRegister(condoId, residenceId, 'dependents', Dependent, pairs);
  }

  addDependent(condoId: string, residenceId: string, body: object): Observable<unknown> {
    return this.http.post(`${this.residence(condoId, residenceId)}/dependents`, body);
  }

  updateDependent(condoId: string, residenceId: string, dependentId: string, body: object): Observable<unknown> {
    return this.http.put(`${this.residence(condoId, residenceId)}/dependents/${dependentId}`, body);
  }

  removeDependent(condoId: string, residenceId: string, dependentId: string): Observable<unknown> {
    return this.http.delete(`${this.residence(condoId, residenceId)}/dependents/${dependentId}`);
  }

  getPets(condoId: string, residenceId: string, pairs?: QueryPairs): Observable<Counted<'pets', Pet>> {
    return this.getRegister(condoId, residenceId, 'pets', Pet, pairs);
  }

  addPet(condoId: string, residenceId: string, body: object): Observable<unknown> {
    return this.http.post(`${this.residence(condoId, residenceId)}/pets`, body);
  }

  updatePet(condoId: string, residenceId: string, petId: string, body: object): Observable<unknown> {
    return this.http.put(`${this.residence(condoId, residenceId)}/pets/${petId}`, body);
  }

  removePet(condoId: string, residenceId: string, petId: string): Observable<unknown> {
    return this.http.delete(`${this.residence(condoId, residenceId)}/pets/${petId}`);
  }

  getVehicles(condoId: string, residenceId: string, pairs?: QueryPairs): Observable<Counted<'vehicles', CondoVehicle>> {
    return this.getRegister(condoId, residenceId, 'vehicles', CondoVehicle, pairs);
  }

  addVehicle(condoId: string, residenceId: string, body: object): Observable<unknown> {
    return this.http.post(`${this.residence(condoId, residenceId)}/vehicles`, body);
  }

  removeVehicle(condoId: string, residenceId: string, vehicleId: string): Observable<unknown> {
    return this.http.delete(`${this.residence(condoId, residenceId)}/vehicles/${vehicleId}`);
  }

  /** Adds to the documents that the residence has. */
  addDocument(condoId: string, residenceId: string, fileIds: string | string[]): Observable<unknown> {
    return this.http.put(`${this.residence(condoId, residenceId)}/documents`, { documents: [fileIds].flat() });
  }

  removeDocument(condoId: string, residenceId: string, fileId: string): Observable<unknown> {
    return this.http.delete(`${this.residence(condoId, residenceId)}/documents/${fileId}`);
  }

  getHardwareEvents(condoId: string, residenceId: string, query: Query = {}): Observable<Counted<'events', Json>> {
    return this.http
      .getList(`${this.residence(condoId, residenceId)}/hardware-events`, query)
      .pipe(map(({ count, records }) => ({ count, events: records })));
  }

  updatePanicEvent(condoId: string, residenceId: string, enabled: boolean): Observable<unknown> {
    return this.http.put(`${this.residence(condoId, residenceId)}/panic-events`, { residentCanUsePanicEvent: enabled });
  }

  /** @param emergencyContacts the complete list: it replaces the stored one */
  updateEmergencyContact(condoId: string, residenceId: string, emergencyContacts: EmergencyContact[]): Observable<unknown> {
    return this.http.put(`${this.residence(condoId, residenceId)}/emergency-contacts`, { emergencyContacts });
  }

  private getRegister<Name extends string, T>(
    condoId: string,
    residenceId: string,
    name: Name,
    record: new (source: Source) => T,
    pairs: QueryPairs = [],
  ): Observable<Counted<Name, T>> {
    return this.http
      .getList(`${this.residence(condoId, residenceId)}/${name}`, Object.assign({}, ...pairs))
      .pipe(map(({ count, records }) => ({ count, [name]: records.map((entry) => new record(entry)) }) as Counted<Name, T>));
  }

  private residences(condoId: string): string {
    return `${this.condos}${condoId}/residences`;
  }

  private residence(condoId: string, residenceId: string): string {
    return `${this.residences(condoId)}/${residenceId}`;
  }
}

function toResidences(answer: Json[]): Residence[] {
  return answer.map((residence) => ResidenceBuilder.build(residence));
}

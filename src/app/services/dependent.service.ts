/*
 * Exposes one `CondoRecords` store for dependents as callable fields, so each call goes straight
 * to the store.
 */
import { Injectable } from '@angular/core';
import { Dependent } from '@app/models/dependent';
import { CondoRecords } from './condo-records';

@Injectable({ providedIn: 'root' })
export class DependentService {
  private readonly dependents = new CondoRecords('dependents', (dependent) => new Dependent(dependent));
  /**
   * Field initializers run in order, so `dependents` must stay above the fields that read it.
   */
  readonly get = this.dependents.list;
  readonly getById = this.dependents.get;
  readonly create = this.dependents.create;
  readonly update = this.dependents.update;
  readonly delete = this.dependents.remove;
  readonly getDependentUnmaskedField = this.dependents.reveal<string | undefined>;
}

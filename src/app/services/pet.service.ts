/*
 * Offers the operations of `CondoRecords` for pets, with each raw record made into a `Pet`.
 */
import { Injectable } from '@angular/core';
import { Pet } from '@app/models/pet';
import { CondoRecords } from './condo-records';

@Injectable({ providedIn: 'root' })
export class PetService {
  /**
   * Has to stand first: the fields below read from it during construction.
   */
  private readonly pets = new CondoRecords('pets', (pet) => new Pet(pet));
  readonly get = this.pets.list;
  readonly getById = this.pets.get;
  readonly create = this.pets.create;
  readonly update = this.pets.update;
  readonly delete = this.pets.remove;
}

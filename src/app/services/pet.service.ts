import { Injectable } from '@angular/core';
import { Json } from '@app/models/entity';
import { Pet } from '@app/models/pet';
import { RegisterService } from './register-service';

@Injectable({ providedIn: 'root' })
export class PetService extends RegisterService<Pet> {
  protected readonly name = 'pets';
  protected readonly build = (pet: Json) => new Pet(pet);
}

/*
 * Turns what the service sends for a pet into a record with defaults, and its codes into
 * Portuguese words. A bare id yields a pet with nothing but its id; a record also fills the plain
 * fields, the picture and the residence. The label getters look the stored codes up in the tables,
 * so a new code needs an entry there to be shown.
 */
import { idOf, recordOf, reference, Source, take } from './entity';
import { File } from './file';
import { Residence, ResidenceBuilder } from './residence';

export const PetSpecies = { BIRD: 'BIRD', DOG: 'DOG', CAT: 'CAT', FISH: 'FISH', REPTILE: 'REPTILE', RODENT: 'RODENT' } as const;
export const PetSize = { SMALL: 'SMALL', MEDIUM: 'MEDIUM', BIG: 'BIG' } as const;
export const PetSex = { MALE: 'MALE', FEMALE: 'FEMALE' } as const;

/**
 * Keyed by plain strings because a pet's fields are plain strings, which may hold a code that no
 * table has.
 */
type Labels = Readonly<Record<string, string>>;

/** In the order in which forms offer them. */
export const PetSpeciesLabel: Labels = {
  [PetSpecies.DOG]: 'Cão',
  [PetSpecies.CAT]: 'Gato',
  [PetSpecies.BIRD]: 'Pássaro',
  [PetSpecies.FISH]: 'Peixe',
  [PetSpecies.REPTILE]: 'Réptil',
  [PetSpecies.RODENT]: 'Roedor',
};
export const PetSizeLabel: Labels = { [PetSize.SMALL]: 'Pequeno', [PetSize.MEDIUM]: 'Médio', [PetSize.BIG]: 'Grande' };
export const PetSexLabel: Labels = { [PetSex.MALE]: 'Macho', [PetSex.FEMALE]: 'Fêmea' };

/** A pet of a residence. */
export class Pet {
  static readonly EMPTY_PICTURE = 'assets/img/empty-pet-picture.png';

  _id: string;
  name = '';
  birthDate = '';
  specie = '';
  breed = '';
  sex = '';
  size = '';
  picture: File | null = null;
  residence: Residence | null = null;

  constructor(source?: Source) {
    this._id = idOf(source);
    const data = recordOf(source);
    if (data) {
      take(this, data, 'name', 'birthDate', 'specie', 'breed', 'sex', 'size');
      this.picture = reference(File, data.picture);
      this.residence = ResidenceBuilder.reference(data.residence);
    }
  }

  /**
   * 'DOG' gives 'Cão'; an empty or unknown code gives '', not undefined.
   */
  get specieLabel(): string {
    return PetSpeciesLabel[this.specie] ?? '';
  }

  get sizeLabel(): string {
    return PetSizeLabel[this.size] ?? '';
  }

  get sexLabel(): string {
    return PetSexLabel[this.sex] ?? '';
  }
}

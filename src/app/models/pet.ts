import { idOf, recordOf, reference, Source, take } from './entity';
import { File } from './file';
import { Residence, ResidenceBuilder } from './residence';

type Labels = Readonly<Record<string, string>>;

/** In the order in which forms offer them. */
export const PetSpeciesLabel: Labels = { DOG: 'Cão', CAT: 'Gato', BIRD: 'Pássaro', FISH: 'Peixe', REPTILE: 'Réptil', RODENT: 'Roedor' };
export const PetSizeLabel: Labels = { SMALL: 'Pequeno', MEDIUM: 'Médio', BIG: 'Grande' };
export const PetSexLabel: Labels = { MALE: 'Macho', FEMALE: 'Fêmea' };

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

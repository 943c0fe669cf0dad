import { Source, idOf, recordOf } from './entity';
import { File } from './file';
import { Residence, ResidenceBuilder } from './residence';

/** A pet of a residence. */
export class Pet {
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
      this.name = data.name || '';
      this.birthDate = data.birthDate || '';
      this.specie = data.specie || '';
      this.breed = data.breed || '';
      this.sex = data.sex || '';
      this.size = data.size || '';
      this.picture = data.picture ? new File(data.picture) : null;
      this.residence = ResidenceBuilder.reference(data.residence);
    }
  }
}

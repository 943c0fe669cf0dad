import { Source, idOf, recordOf, take } from './entity';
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
      take(this, data, 'name', 'birthDate', 'specie', 'breed', 'sex', 'size');
      this.picture = data.picture ? new File(data.picture) : null;
      this.residence = ResidenceBuilder.reference(data.residence);
    }
  }
}

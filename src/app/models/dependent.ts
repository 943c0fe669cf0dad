/*
 * Models a person tied to a residence, whose cpf, rg, phone and birth date may arrive masked with
 * asterisks. The constructor reads a record or a bare id, keeps those four values a second time
 * just as they came, and notes for each whether it was masked. After a field has been overwritten
 * with its readable value, maskSensitiveData puts the kept copy back.
 */
import { isMaskedDate, yearsSince } from '@app/util/dates';
import { idOf, recordOf, reference, Source, take } from './entity';
import { File } from './file';
import { live } from './live';
import { Residence, ResidenceBuilder } from './residence';

export type PersonalField = 'cpf' | 'rg' | 'phone' | 'birthDate';

/** A dependent of a residence: one of the family, or an employee. */
export class Dependent {
  _id: string;
  name = '';
  birthDate = '';
  kinship = '';
  rg = '';
  cpf = '';
  phone = '';
  specialNeeds = false;
  specialNeedsDetails = '';
  picture: File | null = null;
  residence: Residence | null = null;
  updatedAt = '';
  /** The personal values as they arrived, to hide them again once shown. */
  maskedValues: Partial<Record<PersonalField, string>> = {};
  isDataMasked: Record<PersonalField, boolean> = { cpf: false, rg: false, phone: false, birthDate: false };

  constructor(source?: Source) {
    this._id = idOf(source);
    const data = recordOf(source);
    if (data) {
      const { cpf, rg, phone, birthDate } = data;
      take(this, data, 'name', 'kinship', 'specialNeeds', 'specialNeedsDetails', 'updatedAt');
      this.birthDate = birthDate || '';
      this.rg = rg || '';
      this.cpf = cpf || '';
      this.phone = phone || '';
      this.picture = reference(File, data.picture);
      this.residence = ResidenceBuilder.reference(data.residence);
      // A value that wasn't sent is kept as undefined, which is why maskSensitiveData falls back
      // on the current one.
      this.maskedValues = { cpf, rg, phone, birthDate };
      // Worked out once, from the values that arrived; later writes to the fields don't change
      // these flags.
      this.isDataMasked = {
        cpf: this.cpf.includes('*'),
        rg: this.rg.includes('*'),
        phone: this.phone.includes('*'),
        birthDate: isMaskedDate(this.birthDate),
      };
    }
    return live(this);
  }

  get ageLabel(): string {
    if (!this.birthDate) return 'Não informado';
    return isMaskedDate(this.birthDate) ? '** anos' : `${yearsSince(this.birthDate)} anos`;
  }

  /** Hides one personal value again, or all of them. */
  maskSensitiveData(field?: PersonalField): void {
    // Built from a bare id, maskedValues has no keys, so masking everything then changes nothing.
    const fields = field ? [field] : (Object.keys(this.maskedValues) as PersonalField[]);
    for (const name of fields) this[name] = this.maskedValues[name] ?? this[name];
  }
}

/*
 * Models the people whom a condo or a single person keeps as contacts, and the vehicles registered
 * with them. The base class reads the shared values, keeps a copy of the personal ones and hands
 * `live` the rules for e-mails and phones. Subclasses read only what they add, once the base
 * constructor is done. Where they override `createBackObject`, they extend the result of their
 * parent.
 */
import { isValidEmail } from '@app/util/form-validators';
import { Entity, Json, listOf, recordOf, reference, Source, take } from './entity';
import { File } from './file';
import { IdDocument } from './id-document';
import { live } from './live';
import { Residence, ResidenceBuilder } from './residence';
import { User } from './user';
import { Vehicle } from './vehicle';

export type ContactType =
  'RESIDENT' | 'VISITOR' | 'PROVIDER' | 'SUPPLIER' | 'DELIVERYMAN' | 'PUBLIC_AGENT' | 'DRIVER' | 'EMPLOYEE' | 'OTHER';

interface MaskedValues {
  emails: string[];
  phones: string[];
  ids: Json[];
  birthDate: string;
}

/** A person known to a condo or to one of its people, who need not use the app. */
export class Contact extends Entity {
  static readonly TYPES = {
    RESIDENT: 'RESIDENT',
    VISITOR: 'VISITOR',
    PROVIDER: 'PROVIDER',
    SUPPLIER: 'SUPPLIER',
    DELIVERYMAN: 'DELIVERYMAN',
    PUBLIC_AGENT: 'PUBLIC_AGENT',
    DRIVER: 'DRIVER',
    EMPLOYEE: 'EMPLOYEE',
    OTHER: 'OTHER',
  } as const;

  static readonly TYPES_LABEL: Readonly<Record<ContactType, string>> = {
    RESIDENT: 'Condômino',
    VISITOR: 'Visitante',
    PROVIDER: 'Prestador',
    SUPPLIER: 'Fornecedor',
    DELIVERYMAN: 'Entregador',
    PUBLIC_AGENT: 'Agente público',
    DRIVER: 'Motorista (Aplicativos/Taxi)',
    EMPLOYEE: 'Funcionário',
    OTHER: 'Outros',
  };

  firstName = '';
  lastName = '';
  birthDate = '';
  ids: IdDocument[] = [];
  emails: string[] = [];
  phones: string[] = [];
  type: ContactType | '' = '';
  picture: File | null = null;
  createdBy: User | null = null;
  updatedBy: User | null = null;
  /** The personal values as they arrived, to hide them again once shown. */
  maskedValues: MaskedValues | null = null;

  constructor(source?: Source) {
    super(source);
    const data = recordOf(source);
    if (data) {
      take(this, data, 'firstName', 'lastName', 'birthDate', 'emails', 'phones', 'type');
      this.ids = listOf(IdDocument, data.ids);
      this.picture = reference(File, data.picture);
      this.createdBy = reference(User, data.createdBy);
      this.updatedBy = reference(User, data.updatedBy);
      // Lists and documents are copied, so adding to or removing from the contact's own lists
      // doesn't alter what is kept here.
      this.maskedValues = {
        emails: [...this.emails],
        phones: [...this.phones],
        ids: (data.ids || []).map((document: Json) => ({ ...document })),
        birthDate: data.birthDate,
      };
    }
    return live<Contact>(this, {
      // An address with an asterisk is a masked one and stays without being validated.
      emails: (emails) => emails.filter((email) => email?.includes('*') || isValidEmail(email)),
      // Keeps digits and the asterisks of masked numbers: `(11) 9****-1234` becomes `119****1234`.
      // Empty entries go first, since `replace` would throw on null.
      phones: (phones) => phones.filter(Boolean).map((phone) => phone.replace(/[^\d*]/g, '')),
    });
  }

  get fullName(): string {
    return `${this.firstName} ${this.lastName}`;
  }

  get shortFullName(): string {
    // Takes the last word of the surname alone: "Souza Lima" is shortened to "Lima".
    return `${this.firstName} ${this.lastName.split(' ').at(-1)}`;
  }

  get phone(): string | undefined {
    return this.phones[0];
  }

  get email(): string | undefined {
    return this.emails[0];
  }

  get typeLabel(): string {
    // An empty or unknown type gives an empty label.
    return this.type ? (Contact.TYPES_LABEL[this.type] ?? '') : '';
  }

  /** Hides one personal value again, or all of them. */
  maskSensitiveData(field?: keyof MaskedValues): void {
    const masked = this.maskedValues;
    // A contact built without a record has nothing to go back to and stays as it is.
    if (!masked) return;
    if (!field || field === 'emails') this.emails = masked.emails;
    if (!field || field === 'phones') this.phones = masked.phones;
    if (!field || field === 'ids') this.ids = listOf(IdDocument, masked.ids);
    // The kept date is the raw one and may be undefined, so it falls back to the empty string the
    // field starts with.
    if (!field || field === 'birthDate') this.birthDate = masked.birthDate || '';
  }

  construcEmptyObject(): void {
    // `this.constructor` is the actual class, so a `CondoContact` has its company, service and
    // vehicles emptied too. Values are assigned onto the same object, which callers can go on
    // holding.
    Object.assign(this, new (this.constructor as new () => this)());
  }

  createBackObject() {
    return {
      firstName: this.firstName,
      lastName: this.lastName,
      birthDate: this.birthDate,
      // A form may have put plain documents here.
      ids: this.ids.map((document) => new IdDocument(document).createBackObject()),
      emails: this.emails,
      phones: this.phones,
      type: this.type,
      picture: this.picture?.id ?? null,
    };
  }
}

/** A contact in the condo's register, which the gate and the administration keep. */
export class CondoContact extends Contact {
  condo: Source = null;
  company = '';
  service = '';
  obs = '';
  condoVehicles: CondoVehicle[] = [];

  constructor(source?: Source) {
    super(source);
    const data = recordOf(source);
    if (data) {
      // Has to come after `super`: the initialisers of this class run when the base constructor
      // returns and would wipe anything set before.
      take(this, data, 'condo', 'company', 'service', 'obs');
      this.condoVehicles = listOf(CondoVehicle, data.condoVehicles);
    }
  }

  override createBackObject() {
    // Vehicles go out by id alone, so changes made to one of them aren't in this body; nor is
    // `condo`.
    return {
      ...super.createBackObject(),
      condoVehicles: this.condoVehicles.map((vehicle) => vehicle._id),
      company: this.company || '',
      service: this.service || '',
      obs: this.obs || '',
    };
  }
}

/** A contact that belongs to one person. */
export class UserContact extends Contact {
  user: User | null = null;

  constructor(source?: Source) {
    super(source);
    const user = recordOf(source)?.user;
    // An existing `User` is kept as the same object; anything else is built into one.
    if (user) this.user = user instanceof User ? user : new User(user);
  }
}

/** A vehicle registered in the condo for a residence. */
export class CondoVehicle extends Vehicle {
  residence: Residence | null = null;
  parkingSpot?: string;

  constructor(source?: Source) {
    super(source);
    const data = recordOf(source);
    if (data) {
      this.residence = ResidenceBuilder.reference(data.residence);
      this.parkingSpot = data.parkingSpot;
    }
  }

  override createBackObject() {
    // Without a residence or a parking spot its key is left out, not sent empty.
    return {
      ...super.createBackObject(),
      ...(this.residence ? { residence: this.residence._id } : {}),
      ...(this.parkingSpot ? { parkingSpot: this.parkingSpot } : {}),
    };
  }
}

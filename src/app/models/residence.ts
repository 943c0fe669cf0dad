import { Entity, idOf, Json, listOf, recordOf, reference, Source, take } from './entity';
import { File } from './file';
import { live } from './live';
import { User } from './user';

type ResidenceType = 'HOUSE' | 'APARTMENT' | 'BUSINESS' | 'OTHER';

export interface EmergencyContact {
  name: string;
  phone: string;
  parentage: string;
}

/** What the residents of a unit may do, as the unit's configuration stores it. */
export interface ResidenceParams {
  residentCanUseQRCode?: boolean;
  residentCanShareVisitorQRCode?: boolean;
  residentCanUseVirtualKey?: boolean;
  residentCanUseKeyboardApp?: boolean;
  residentCanUsePanicEvent?: boolean;
  lastPanicEventUpdatedBy?: Source;
}

/** One unit of a condo and the people attached to it. */
export class Residence extends Entity {
  static readonly TYPES = {
    HOUSE: 'HOUSE',
    APARTMENT: 'APARTMENT',
    BUSINESS: 'BUSINESS',
    OTHER: 'OTHER',
  } as const;

  condo: Source;
  identification!: string;
  type?: ResidenceType;
  fraction?: unknown;
  defaulter = false;
  number?: string;
  users: User[] = [];
  /** People who asked to join the unit and wait for an answer. */
  requesters: User[] = [];
  /** The unit's owner, who votes for it. */
  voter: User | null = null;
  createdBy: Source;
  updatedBy: Source;
  documents: File[] = [];
  extensionLine = '';
  params: ResidenceParams | null = null;
  obs = '';
  emergencyContacts: EmergencyContact[] = [];
  updatedAt = '';

  /**
   * The name of an apartment. A mask such as `AA.NNN-B` places floor, number and block, and fills each up with zeros
   * to the length of its run of letters.
   */
  static createApartmentIdentification(number: string, floor: string, block: string, mask = ''): string {
    if (!mask) return floor + number + block.toUpperCase();
    const fields: Record<string, string> = { n: number, b: block, a: floor };
    return mask.toLowerCase().replace(/n+|b+|a+/g, (run) => (fields[run[0]] ? fields[run[0]].padStart(run.length, '0') : run));
  }

  static createApartmentIdentificationFromNumberAndBlock(number: string, block: string): string {
    return number + block.toUpperCase();
  }

  constructor(source?: Source) {
    super(source);
    const data = recordOf(source);
    if (data) {
      this.condo = data.condo;
      this.identification = data.identification;
      this.type = data.type;
      this.fraction = data.fraction;
      take(this, data, 'defaulter', 'extensionLine', 'params', 'obs', 'emergencyContacts', 'updatedAt');
      this.number = data.number;
      this.users = listOf(User, data.users);
      this.requesters = listOf(User, data.requesters);
      this.voter = reference(User, data.voter);
      this.createdBy = data.createdBy;
      this.updatedBy = data.updatedBy;
      this.documents = listOf(File, data.documents);
    }
    return live(this);
  }

  /** The users, and the voter at the end when living elsewhere. */
  get residenceUsers(): User[] {
    const { users, voter } = this;
    return voter && !this.isUser(voter.id) ? [...users, voter] : [...users];
  }

  setResidenceUsers(): User[] {
    return this.residenceUsers;
  }

  hasUsers(): boolean {
    return !this.isEmpty();
  }

  isEmpty(): boolean {
    return !this.voter && this.users.length === 0;
  }

  isHouse(): boolean {
    return this.type === 'HOUSE';
  }

  isApartment(): boolean {
    return this.type === 'APARTMENT';
  }

  isBusinnes(): boolean {
    return this.type === 'BUSINESS';
  }

  isOther(): boolean {
    return this.type === 'OTHER';
  }

  equals(other: Source): boolean {
    return !!other && idOf(other) === this._id;
  }

  isRequester(userId: string): boolean {
    return this.requesters.some((requester) => requester._id === userId);
  }

  isOwner(userId: string): boolean {
    return this.voter?._id === userId;
  }

  isUser(userId: string): boolean {
    return this.users.some((user) => user._id === userId);
  }
}

export class ApartmentResidence extends Residence {
  block?: string;

  constructor(data: Json) {
    super(data);
    this.block = data.block;
  }
}

export class HouseResidence extends Residence {
  zipCode?: string;
  address?: string;
  block?: string;
  lot?: string;

  static constructHouseIdentification(first: string, second: string): string {
    return `${first}, ${second}`;
  }

  constructor(data: Json) {
    super(data);
    this.zipCode = data.zipCode;
    this.address = data.address;
    this.block = data.block;
    this.lot = data.lot;
  }
}

export class BusinessResidence extends Residence {
  block?: string;
  cnpj?: string;
  company?: string;
  phones: string[];
  emails?: string[];
  lineOfWork?: string;
  contract: { startDate: string; endDate: string; status: string };

  constructor(data: Json) {
    super(data);
    this.block = data.block;
    this.cnpj = data.cnpj;
    this.company = data.company;
    this.phones = data.phones || [];
    this.emails = data.emails;
    this.lineOfWork = data.lineOfWork;
    this.contract = data.contract || { startDate: '', endDate: '', status: '' };
  }
}

export class ResidenceBuilder {
  /** Turns what the service sends for a unit into the record of its kind; a bare id stays an id. */
  static build(value: Json): Residence;
  static build(value: string): string;
  static build(value: Source): Residence | string | null;
  static build(value: Source): Residence | string | null {
    if (!value) return null;
    if (typeof value === 'string' || value instanceof Residence) return value;
    switch (value['type']) {
      case 'APARTMENT':
        return new ApartmentResidence(value);
      case 'HOUSE':
        return new HouseResidence(value);
      case 'BUSINESS':
        return new BusinessResidence(value);
      default:
        return new Residence(value);
    }
  }

  /** The same for records that hold a unit: here a bare id becomes a unit of which only the id is known. */
  static reference(value: Source): Residence | null {
    return typeof value === 'string' && value ? new Residence(value) : (this.build(value) as Residence | null);
  }
}

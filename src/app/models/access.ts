/*
 * Holds a gate passage between the JSON that the service sends and the JSON that it takes back.
 * The constructor copies plain fields and turns nested records into model objects. Labels and
 * states are worked out from those fields at each reading, so they follow later changes. Whether
 * it is an entry or an exit is not stored but follows from the two dates. On the way back linked
 * records shrink to ids.
 */
import { CondoContact, CondoVehicle, Contact, ContactType, UserContact } from './contact';
import { Entity, idOf, Json, recordOf, reference, Source, take } from './entity';
import { Residence, ResidenceBuilder } from './residence';
import { User } from './user';

type AccessStatus = 'APPROVED' | 'CANCELED' | 'PENDING';
type AccessSource = 'OCCURRENCE' | 'GATE';
/** As received, or as the app sets it. */
type Moment = string | Date | null;

/** One passage of a person through the condo's gate: an entry or an exit. */
export class Access extends Entity {
  static readonly STATUS = { APPROVED: 'APPROVED', CANCELED: 'CANCELED', PENDING: 'PENDING' } as const;
  static readonly STATUS_LABEL: Readonly<Record<AccessStatus, string>> = {
    APPROVED: 'Aprovado',
    CANCELED: 'Cancelado',
    PENDING: 'Pendente',
  };

  static readonly SOURCES = { OCCURRENCE: 'OCCURRENCE', GATE: 'GATE' } as const;
  static readonly SOURCES_LABEL: Readonly<Record<AccessSource, string>> = { OCCURRENCE: 'Liberação', GATE: 'Portaria' };
  static readonly TYPES = Contact.TYPES;
  static readonly TYPES_LABEL = Contact.TYPES_LABEL;

  condoContact?: CondoContact;
  userContact?: UserContact;
  /** The person, when it's one who uses the app. */
  user: User | null = null;
  type: ContactType = 'VISITOR';
  /** Whether a resident had let the person in, or the gate did so by itself. */
  source: AccessSource | '' = 'GATE';
  status: AccessStatus | '' = '';
  condo: Source;
  inDate: Moment = null;
  outDate: Moment = null;
  readonly startDate: Moment = null;
  readonly endDate: Moment = null;
  /** The liberation behind it. */
  occurrence: Source;
  residence?: Residence | null;
  condoVehicle?: CondoVehicle | null;
  approvedBy: User | null = null;
  approvedByName = '';
  obs = '';
  place = '';
  createdBy: User | null = null;
  updatedBy: User | null = null;

  constructor(source?: Source) {
    super(source);
    const data = recordOf(source);
    if (data) {
      take(this, data, 'type', 'status', 'condo', 'inDate', 'outDate', 'startDate', 'endDate', 'occurrence');
      take(this, data, 'approvedByName', 'obs', 'place');
      // A record without a source gets an empty one here. The default GATE remains only when there
      // is no record to read.
      this.source = data.source || '';
      // These three fields are optional rather than nullable, so a null becomes undefined.
      this.condoContact = reference(CondoContact, data.condoContact) ?? undefined;
      this.userContact = reference(UserContact, data.userContact) ?? undefined;
      this.condoVehicle = reference(CondoVehicle, data.condoVehicle) ?? undefined;
      this.residence = ResidenceBuilder.reference(data.residence);
      this.user = reference(User, data.user);
      this.approvedBy = reference(User, data.approvedBy);
      this.createdBy = reference(User, data.createdBy);
      this.updatedBy = reference(User, data.updatedBy);
    }
  }

  /** Who passed. */
  get contact(): Contact | User | undefined {
    // The first one set wins: a passage with both a condo contact and a user is shown under the
    // contact.
    return this.condoContact || this.user || this.userContact;
  }

  /** The time of the entry, else of the exit. */
  get accessDate(): Moment {
    return this.inDate || this.outDate;
  }

  get accessTypeLabel(): string {
    // Tests the dates in the same order as `accessDate`, so that label and time speak of the same
    // event.
    return this.inDate ? 'Entrada' : this.outDate ? 'Saída' : '';
  }

  get statusLabel(): string | undefined {
    return this.status ? Access.STATUS_LABEL[this.status] : undefined;
  }

  get typeLabel(): string | undefined {
    return Access.TYPES_LABEL[this.type];
  }

  get sourceLabel(): string | undefined {
    return this.source ? Access.SOURCES_LABEL[this.source] : undefined;
  }

  get approvedByAsString(): string {
    // The written name wins over the linked user's full name; with neither the result is an empty
    // text, never undefined.
    return this.approvedByName || (this.approvedBy?.fullName ?? '');
  }

  isCanceled(): boolean {
    return this.status === 'CANCELED';
  }

  isApproved(): boolean {
    return this.status === 'APPROVED';
  }

  /**
   * Not the opposite of `isOutAccess`: a record with both dates answers true to both, though its
   * label says entry.
   */
  isInAccess(): boolean {
    return !!this.inDate;
  }

  isOutAccess(): boolean {
    return !!this.outDate;
  }

  isRegistered(): boolean {
    return this.isInAccess() || this.isOutAccess();
  }

  isCreatedFromOccurrence(): boolean {
    return this.source === 'OCCURRENCE';
  }

  isCreatedAsGatekeeper(): boolean {
    // Includes an empty source, not just GATE.
    return !this.isCreatedFromOccurrence();
  }

  createBackObject(): Json {
    // What is not picked here or in the next line stays out of the body: condo, start and end
    // date, creator and updater among them.
    const { type, source, status, obs, approvedBy, approvedByName, place, inDate, outDate } = this;
    const { condoContact, userContact, residence, occurrence, condoVehicle, user } = this;
    // The variable names become the keys of the body, so renaming one changes what is sent. Unset
    // records are dropped below; the others go as their id, or as they are when they have none.
    const references = Object.entries({ condoContact, userContact, residence, occurrence, condoVehicle, user });
    return {
      type,
      source,
      status,
      obs,
      approvedBy: approvedBy?._id || approvedBy,
      approvedByName,
      // The service reads it under another name than it sends it.
      ...(place && { local: place }),
      ...(inDate && { inDate }),
      ...(outDate && { outDate }),
      ...Object.fromEntries(references.filter(([, record]) => record).map(([name, record]) => [name, idOf(record) || record])),
    };
  }
}

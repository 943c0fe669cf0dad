/*
 * Models what is recorded at the gate and decides who may edit, delete, cancel, close, print or
 * hand it over. The subType steers most of this, along with the label and the extra keys of the
 * body sent to the service. The permission methods combine the same few questions: whether the
 * occurrence is over, who created it, and, for an access, how the present moment lies to its start
 * and end. State, viewers and authorship come from Occurrence.
 */
import { CondoContact, Contact, UserContact } from './contact';
import { Json, listOf, recordOf, reference, Source, take } from './entity';
import { File } from './file';
import { Occurrence } from './occurrence-base';
import { User, isStaff } from './user';

export type GateSubType = 'DELIVERY' | 'ACCESS' | 'NOISE' | 'OTHER';

/** The hours of a weekday in which a visitor may come in. */
export interface DayAllowed {
  day: string;
  startTime: string;
  endTime: string;
}

/** A record of the gate: a delivery, a visitor's access, a complaint about noise or another note. */
export class GateOccurrence extends Occurrence {
  static readonly DELIVERY_TYPE = 'DELIVERY';
  static readonly ALLOW_ACCESS_TYPE = 'ACCESS';
  static readonly NOISE_TYPE = 'NOISE';
  static readonly OTHER_TYPE = 'OTHER';

  subType: GateSubType | '' = '';
  trackingNumbers: string[] = [];
  tags: string[] = [];
  signature: File | null = null;
  receivedBy = '';
  userContacts: Contact[] = [];
  condoContacts: Contact[] = [];
  subTypeAttachments: File[] = [];
  startDate: Date | null = null;
  endDate: Date | null = null;
  obs = '';
  /** Whether the gate calls the unit before it lets the visitor in. */
  shouldCall = true;
  daysAllowed: DayAllowed[] = [];
  visitorType = '';

  constructor(source?: Source) {
    super(source);
    const data = recordOf(source);
    if (data) {
      take(this, data, 'subType', 'trackingNumbers', 'tags', 'receivedBy', 'obs', 'daysAllowed', 'visitorType');
      this.signature = reference(File, data.signature);
      // contactOf chooses a class for each entry, which listOf can't do, as it builds one class
      // for the whole list.
      this.userContacts = (data.userContacts || []).map(contactOf);
      this.condoContacts = (data.condoContacts || []).map(contactOf);
      this.subTypeAttachments = listOf(File, data.subTypeAttachments);
      this.startDate = data.startDate ? new Date(data.startDate) : null;
      this.endDate = data.endDate ? new Date(data.endDate) : null;
      // Only an explicit false turns this off. take would skip that false and leave the declared
      // true in place.
      this.shouldCall = data.shouldCall !== false;
    }
  }

  getSubType(): GateSubType | '' {
    return this.subType;
  }

  isDeliveryType(): boolean {
    return this.subType === 'DELIVERY';
  }

  isAllowAccessType(): boolean {
    return this.subType === 'ACCESS';
  }

  isNoiseType(): boolean {
    return this.subType === 'NOISE';
  }

  isOtherType(): boolean {
    return this.subType === 'OTHER';
  }

  get subTypeLabel(): string {
    if (this.isDeliveryType()) return 'Recebimento de encomenda';
    if (this.isAllowAccessType()) return 'Liberação de acesso';
    if (this.isNoiseType()) return 'Excesso de barulho';
    return 'Outros';
  }

  get sendTo(): string {
    return this.viewers.residences.map((residence) => residence.identification).join(' - ');
  }

  /** For whom it is. */
  get unitNames(): string {
    // With no residences the join gives '', and the text for a deleted unit takes its place.
    return this.viewers.residences.map(({ identification }) => identification).join(', ') || 'unidade excluída';
  }

  get createdByLabel(): string {
    const { firstName = '', lastName = '' } = this.createdBy ?? {};
    // Without a residence the gate itself stands as the origin, as in 'Ana Lima - Portaria'; a
    // residence without identification leaves that part blank.
    return `${firstName} ${lastName} - ${this.residence ? (this.residence.identification ?? '') : 'Portaria'}`;
  }

  override canPrint(): boolean {
    return !this.isCanceled() && (this.isDeliveryType() || (this.isOtherType() && !this.isCreatedByUser()));
  }

  canEdit(user?: User | null): boolean {
    if (this.isOver()) return false;
    if (this.isDeliveryType()) return isStaff(user);
    // A note posted by a resident belongs to its author alone; one from the gate can be edited by
    // any of the staff.
    if (this.isOtherType()) return this.isCreatedByUser() ? this.isCreatedBy(user?.id) : isStaff(user);
    // Noise also gets this far and fails the first test, so it can't be edited. An access is open
    // to its author until it starts, and one without a start date counts as started.
    return this.isAllowAccessType() && this.isCreatedBy(user?.id) && !hasPassed(this.startDate);
  }

  /** Only what a resident posted can be deleted, by that resident, and an access only before it begins. */
  canDelete(user?: User | null): boolean {
    if (this.isOver() || !this.isCreatedByUser() || !this.isCreatedBy(user?.id)) return false;
    return this.isOtherType() || (this.isAllowAccessType() && !hasPassed(this.startDate));
  }

  canCancel(user?: User | null): boolean {
    if (this.isOver()) return false;
    // What the gate itself recorded is for the staff to cancel, unless it is an access.
    if (!this.isCreatedByUser()) return this.isForTheGate() && isStaff(user);
    if (!this.isCreatedBy(user?.id)) return false;
    // Takes over where canDelete stops. A resident's access from 10:00 to 12:00 can be deleted at
    // 9:00, canceled at 11:00, and neither at 13:00. Without an end date it can't be canceled,
    // since that counts as passed.
    return this.isOtherType() || (this.isAllowAccessType() && hasPassed(this.startDate) && !hasPassed(this.endDate));
  }

  canClose(user?: User | null): boolean {
    if (this.isOver() || user?.isUser()) return false;
    // An access fails the first test, so nobody closes it through this check.
    return this.isForTheGate() && isStaff(user);
  }

  override createBackObject(): Json {
    // The keys below are added to the common body and replace any of the same name. Those of a
    // delivery or an access go out only for that subType, even if the other fields hold values.
    const body = super.createBackObject();
    if (this.isDeliveryType()) {
      body['trackingNumbers'] = this.trackingNumbers;
      body['tags'] = this.tags;
      // The signature travels as a whole file body, or as null when there is none, unlike the
      // contacts below, which go as ids.
      body['signature'] = this.signature?.createBackObject() ?? null;
      body['receivedBy'] = this.receivedBy;
    }
    if (this.isAllowAccessType()) {
      body['startDate'] = this.startDate;
      body['endDate'] = this.endDate;
      body['shouldCall'] = this.shouldCall;
      body['daysAllowed'] = this.daysAllowed;
      body['userContacts'] = this.userContacts.map((contact) => contact.id);
    }
    body['subType'] = this.subType;
    body['subTypeAttachments'] = this.subTypeAttachments.map((file) => file.createBackObject());
    return body;
  }

  /** Janitors take in parcels too, and hand them over. */
  canHandOver(user?: User | null): boolean {
    // The double negation turns the undefined of a missing user into false.
    return this.isOpened() && (isStaff(user) || !!user?.isJanitor());
  }

  /** Everything but an access, which its author opens and which ends by itself. */
  private isForTheGate(): boolean {
    // An empty subType gives false as well.
    return this.isDeliveryType() || this.isNoiseType() || this.isOtherType();
  }

  private isOver(): boolean {
    return this.isClosed() || this.isCanceled();
  }
}

/** A moment that isn't known counts as passed. */
function hasPassed(moment: Date | null): boolean {
  // The exact moment already counts as passed, so deleting an access ends at the very instant when
  // canceling begins.
  return !moment || Date.now() >= moment.getTime();
}

/** What the contact names tells whose it is: a condo's or a person's. */
function contactOf(contact: Source): Contact {
  const data = recordOf(contact);
  // The condo is asked for first, so a contact that names both becomes a CondoContact. A bare id
  // has no data to tell by and becomes a plain Contact.
  if (data?.condo) return new CondoContact(data);
  return data?.user ? new UserContact(data) : new Contact(contact);
}

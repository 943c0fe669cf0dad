/*
 * Turns a notification into a record that screens can watch, and sorts it by what it concerns. The
 * constructor fills gaps with blanks, builds the condo, occurrence and residence, and returns the
 * record wrapped by `live`. The checks then compare `type` with the code lists of the class; some
 * also look at the occurrence, the residences handed in or the wording of the message. A
 * notification may answer yes to several checks, since the lists overlap.
 */
import { Condo } from './condo';
import { Entity, idOf, Json, Source } from './entity';
import { live } from './live';
import { GateOccurrence, Occurrence, OccurrenceBuilder } from './occurrence';
import { Residence, ResidenceBuilder } from './residence';

/**
 * The values are what arrives in `type`: they are written with hyphens, the keys with underscores,
 * so compare with the values.
 */
const TYPES = {
  OCCURRENCE_NEW: 'OCCURRENCE-NEW',
  COMMENT_NEW: 'COMMENT-NEW',
  OCCURRENCE_LIKE: 'OCCURRENCE-LIKE',
  COMMENT_LIKE: 'COMMENT-LIKE',
  OCCURRENCE_VOTE_FAVOR: 'OCCURRENCE-VOTE-FAVOR',
  OCCURRENCE_VOTE_AGAINST: 'OCCURRENCE-VOTE-AGAINST',
  OCCURRENCE_VOTE: 'OCCURRENCE-VOTE',
  USER_NEW_CONDO_REQUESTER: 'USER-NEW-CONDO-REQUESTER',
  USER_NEW_CONDO_USER: 'USER-NEW-CONDO-USER',
  USER_NEW_CONDO_ADMIN: 'USER-NEW-CONDO-ADMIN',
  USER_NEW_CONDO_OWNER: 'USER-NEW-CONDO-OWNER',
  USER_NEW_CONDO_GATEKEEPER: 'USER-NEW-CONDO-GATEKEEPER',
  USER_NEW_RESIDENCE_REQUESTER: 'USER-NEW-RESIDENCE-REQUESTER',
  USER_NEW_RESIDENCE_USER: 'USER-NEW-RESIDENCE-USER',
  USER_NEW_RESIDENCE_VOTER: 'USER-NEW-RESIDENCE-VOTER',
  USER_REMOVED: 'USER-REMOVED',
  USER_REMOVED_CONDO_ADMIN: 'USER-REMOVED-CONDO-ADMIN',
  USER_REMOVED_CONDO_GATEKEEPER: 'USER-REMOVED-CONDO-GATEKEEPER',
  USER_APPROVED: 'USER-APPROVED',
  RESERVATION_CREATED: 'RESERVATION-CREATED',
  RESERVATION_CANCELED: 'RESERVATION-CANCELED',
  RESERVATION_APPROVED: 'RESERVATION-APPROVED',
  RESERVATION_REJECTED: 'RESERVATION-REJECTED',
  ADVERTISE_NEW: 'ADVERTISE-NEW',
  MAINTENANCE_TICKET_NEW: 'MAINTENANCE-TICKET-NEW',
  MAINTENANCE_TICKET_STATUS: 'MAINTENANCE-TICKET-STATUS',
  MAINTENANCE_ACTION_EXECUTION_ALERT: 'MAINTENANCE-ACTION-EXECUTION-ALERT',
  LOST_AND_FOUND_NEW: 'LOST-AND-FOUND-NEW',
  GATE_NOTEBOOK_MESSAGE_NEW: 'GATE-NOTEBOOK-MESSAGE-NEW',
  DEPENDENT_NEW: 'DEPENDENT-NEW',
  VEHICLE_NEW: 'VEHICLE-NEW',
  PET_NEW: 'PET-NEW',
  CALL: 'CALL',
  CHAT_NEW_MESSAGE: 'CHAT-NEW-MESSAGE',
  PANIC: 'PANIC',
  DEVICE_REQUEST_NEW: 'DEVICE-REQUEST-NEW',
  DEVICE_REQUEST_DECIDED: 'DEVICE-REQUEST-DECIDED',
} as const;

/**
 * Widened to plain strings, so that `includes` accepts a `type` of any text; a list of literal
 * codes would not compile with it.
 */
type Codes = readonly string[];

interface NotificationAuthor {
  firstName?: string;
  lastName?: string;
  picture?: { url?: string; thumbnail?: string };
}

/** News for one person about one of their condos, as the service lists it or as a push brings it. */
export class Notification extends Entity {
  static readonly TYPES = TYPES;
  static readonly SUB_TYPES = {
    NEW_ACCESS_OCCURRENCE: 'NEW-ACCESS-OCCURRENCE',
    NEW_DELIVERY_OCCURRENCE: 'NEW-DELIVERY-OCCURRENCE',
  } as const;

  static readonly FEED_NOTIFICATION_TYPES: Codes = [
    TYPES.OCCURRENCE_NEW,
    TYPES.COMMENT_NEW,
    TYPES.OCCURRENCE_LIKE,
    TYPES.OCCURRENCE_VOTE,
    TYPES.OCCURRENCE_VOTE_AGAINST,
    TYPES.OCCURRENCE_VOTE_FAVOR,
  ];
  /**
   * Both codes are in the feed list too; what sets the gate apart is the kind of the occurrence,
   * which `isGateNotification` checks as well.
   */
  static readonly GATE_NOTIFICATION_TYPES: Codes = [TYPES.OCCURRENCE_NEW, TYPES.COMMENT_NEW];
  static readonly CONDO_RESIDENTS_NOTIFICATION_TYPES: Codes = [
    TYPES.USER_NEW_CONDO_OWNER,
    TYPES.USER_NEW_CONDO_ADMIN,
    TYPES.USER_NEW_CONDO_GATEKEEPER,
    TYPES.USER_REMOVED_CONDO_ADMIN,
    TYPES.USER_REMOVED_CONDO_GATEKEEPER,
    TYPES.USER_NEW_CONDO_REQUESTER,
    TYPES.USER_NEW_CONDO_USER,
    TYPES.USER_REMOVED,
  ];
  static readonly RESIDENCE_NOTIFICATION_TYPES: Codes = [
    TYPES.USER_NEW_RESIDENCE_REQUESTER,
    TYPES.USER_NEW_RESIDENCE_USER,
    TYPES.USER_NEW_RESIDENCE_VOTER,
  ];
  /**
   * The same list under a second name. Static fields are set from top to bottom, so this line must
   * stay below the one it reads.
   */
  static readonly CONDO_RESIDENCES_NOTIFICATION_TYPES = Notification.RESIDENCE_NOTIFICATION_TYPES;
  static readonly RESERVATION_NOTIFICATION_TYPES: Codes = [
    TYPES.RESERVATION_CREATED,
    TYPES.RESERVATION_CANCELED,
    TYPES.RESERVATION_APPROVED,
    TYPES.RESERVATION_REJECTED,
  ];
  static readonly ADVERTISE_NOTIFICATION_TYPES: Codes = [TYPES.ADVERTISE_NEW];
  static readonly MAINTENANCE_NOTIFICATIONS_TYPES: Codes = [TYPES.MAINTENANCE_TICKET_NEW, TYPES.MAINTENANCE_TICKET_STATUS];
  static readonly LOST_AND_FOUND_TYPES: Codes = [TYPES.LOST_AND_FOUND_NEW];
  static readonly CHAT_NOTIFICATION_TYPES: Codes = [TYPES.CHAT_NEW_MESSAGE];
  static readonly DEVICE_REQUEST_NOTIFICATION_TYPES: Codes = [TYPES.DEVICE_REQUEST_NEW, TYPES.DEVICE_REQUEST_DECIDED];
  /** After these the person's own record has changed too. */
  static readonly UPDATE_USER_NOTIFICATION_TYPES: Codes = [TYPES.USER_NEW_RESIDENCE_USER, TYPES.USER_NEW_RESIDENCE_VOTER];
  /**
   * Empty, so for now `shouldIgnoreThisNotificaion` depends on its public occurrence condition
   * alone.
   */
  static readonly IGNORED_NOTIFICATION_TYPES: Codes = [];

  readonly type: string;
  readonly subType: string;
  readonly heading: string;
  readonly message: string;
  /**
   * Can be changed after construction, and through the `live` wrapper a template that shows it
   * redraws.
   */
  read: boolean;
  /**
   * Text when the service sent a time, a `Date` when the constructor had to supply one, so readers
   * must handle both.
   */
  readonly createdAt: string | Date;
  readonly createdBy: NotificationAuthor;
  readonly comment: Json;
  readonly condo?: Condo;
  readonly occurrence: Occurrence | null;
  readonly residence: Residence | null;
  /** As received, at least the `_id`: their own pages read the whole records. */
  readonly reservation: Json | null;
  readonly chatRoom: Json | null;
  occurrenceLiker: Json;
  commentLiker: Json;
  condoUser: Json;
  /** Whether it came as a push while the app was open. */
  isPush: boolean;
  /** Whether it has come this very moment, whatever the device's clock makes of its time. */
  readonly isNow: boolean;

  constructor(source: Json) {
    super(source);
    this.type = source.type || '';
    this.subType = source.subType || '';
    this.heading = source.heading || '';
    this.message = source.message || '';
    this.read = !!source.read;
    // A notification without a time counts as created now.
    this.createdAt = source.createdAt || new Date();
    this.createdBy = source.createdBy || {};
    this.comment = source.comment || {};
    const condo: Source = source.condo;
    // Only a missing condo stays undefined; an id or a record, and even null, is handed to
    // `Condo`.
    this.condo = condo === undefined ? undefined : new Condo(condo);
    this.occurrence = source.occurrence ? OccurrenceBuilder.build(source.occurrence) : null;
    this.residence = ResidenceBuilder.reference(source.residence);
    this.reservation = referenceTo(source.reservation);
    this.chatRoom = referenceTo(source.chatRoom);
    this.occurrenceLiker = source.occurrenceLiker || {};
    this.commentLiker = source.commentLiker || {};
    this.condoUser = source.condoUser || {};
    this.isPush = !!source.isPush;
    this.isNow = !!source.isNow;
    // Must come last: the assignments above reach the plain record, and the caller gets the
    // wrapper in place of `this`.
    return live(this);
  }

  /**
   * True for a public occurrence when the given condo does not allow creating them. With a null
   * condo that condition cannot hold, so the notification is kept unless its type is on the
   * ignored list.
   */
  shouldIgnoreThisNotificaion(condo: Condo | null): boolean {
    return (
      (!!this.occurrence?.isPublicType() && !!condo && !condo.canCreatePublicOccurrence()) ||
      Notification.IGNORED_NOTIFICATION_TYPES.includes(this.type)
    );
  }

  shouldUpdateUser(): boolean {
    return Notification.UPDATE_USER_NOTIFICATION_TYPES.includes(this.type);
  }

  /**
   * A gate occurrence belongs in the feed only if it concerns one of the given residences or names
   * none; other occurrences need just a listed type. `instanceof` works on a wrapped occurrence
   * because the `live` proxy leaves the prototype alone.
   */
  isFeedNotification(residences: Residence[]): boolean {
    return (
      Notification.FEED_NOTIFICATION_TYPES.includes(this.type) &&
      (!(this.occurrence instanceof GateOccurrence) || this.doesBelongToUserResidence(residences))
    );
  }

  /**
   * Needs an occurrence: a new comment that arrives without one is not counted as gate news.
   */
  isGateNotification(): boolean {
    return Notification.GATE_NOTIFICATION_TYPES.includes(this.type) && !!this.occurrence?.isGateType();
  }

  isCondoResidentsNotification(): boolean {
    return Notification.CONDO_RESIDENTS_NOTIFICATION_TYPES.includes(this.type);
  }

  isCondoResidencesNotification(): boolean {
    return Notification.CONDO_RESIDENCES_NOTIFICATION_TYPES.includes(this.type);
  }

  isReservationNotification(): boolean {
    return Notification.RESERVATION_NOTIFICATION_TYPES.includes(this.type);
  }

  /** A request for a booking stays new until somebody has answered it. */
  awaitsAnswer(): boolean {
    // A reservation that came as a bare id has no status here and so gives false, even if the
    // booking itself is pending.
    return this.reservation?.['status'] === 'PENDING';
  }

  isAdvertiseNotification(): boolean {
    return Notification.ADVERTISE_NOTIFICATION_TYPES.includes(this.type);
  }

  isMaintenanceNotification(): boolean {
    return Notification.MAINTENANCE_NOTIFICATIONS_TYPES.includes(this.type);
  }

  isChatNotification(): boolean {
    return Notification.CHAT_NOTIFICATION_TYPES.includes(this.type);
  }

  isDeviceRequestNotification(): boolean {
    return Notification.DEVICE_REQUEST_NOTIFICATION_TYPES.includes(this.type);
  }

  /** Somebody holds the panic button and needs help. */
  isPanic(): boolean {
    return this.type === TYPES.PANIC;
  }

  isUserApprovedOnCondo(): boolean {
    return this.type === TYPES.USER_APPROVED;
  }

  isNewOccurrenceNotification(): boolean {
    return this.type === TYPES.OCCURRENCE_NEW;
  }

  isNewCommentNotification(): boolean {
    return this.type === TYPES.COMMENT_NEW;
  }

  isNewLikeNotification(): boolean {
    return this.type === TYPES.OCCURRENCE_LIKE;
  }

  isFromCondo(condoId: string): boolean {
    return this.condo?._id === condoId;
  }

  /** Whether it speaks of one of these residences. */
  isResidenceNotification(residences: Residence[]): boolean {
    // The type is tested first, so the residences are compared only for news about a residence; an
    // empty list gives false.
    return Notification.RESIDENCE_NOTIFICATION_TYPES.includes(this.type) && residences.some((residence) => this.isAbout(residence));
  }

  /**
   * True as well when the occurrence or its residence is missing: what names no unit is taken to
   * concern everybody. With residences "r1" and "r2", an occurrence for "r3" gives false.
   */
  doesBelongToUserResidence(residences: Residence[]): boolean {
    const id = idOf(this.occurrence?.residence);
    return !id || residences.some((residence) => residence._id === id);
  }

  /** The message begins with the name of whoever "está solicitando": names hold an "est" of their own. */
  isRequestBy({ firstName, lastName }: { firstName: string; lastName: string }): boolean {
    // For Ana Lima the message must start with "Ana Lima est". The trim covers an empty last name:
    // "Ana " becomes "Ana" before " est" is added, so only one space is expected.
    return this.message.startsWith(`${firstName} ${lastName}`.trim() + ' est');
  }

  /**
   * Prefers the record and falls back to the message, for notifications that carry no residence.
   */
  private isAbout(residence: Residence): boolean {
    if (this.residence) {
      return this.residence.equals(residence);
    }
    // Without the record, the message names the residence: it ends with the identification in double quotes.
    const identification = this.message.slice(Math.max(0, this.message.indexOf('"'))).replaceAll('"', '');
    // A message ending in "12 A" within double quotes gives 12 A. Without a quote `indexOf`
    // returns -1, which `Math.max` raises to 0, so the whole message is compared. Text after the
    // closing quote would stay in the result and prevent a match.
    return residence.identification === identification;
  }
}

/**
 * Gives both forms of a reference one shape: the id "r1" becomes a record with only that `_id`, a
 * record passes as it is, and an empty string or nothing becomes null.
 */
function referenceTo(source: Source): Json | null {
  return typeof source === 'string' && source ? { _id: source } : (source as Json) || null;
}

import { Entity, Json, listOf, take } from './entity';
import { File } from './file';
import { live } from './live';

export interface ReservationPeriod {
  /** Given by the service; bookings name their period by it. */
  _id?: string;
  /** From Sunday, 0, to Saturday, 6. */
  weekDay: number;
  /** "HH:mm" */
  startHour: string;
  endHour: string;
}

/** What a cancellation costs when at most `time` milliseconds are left before the booking. */
export interface ReservationPenalty {
  time: number;
  value: number;
}

export interface ReservationLocalParams {
  /** How many milliseconds ahead a booking can be made at the latest, and at the earliest. */
  minTimeToReserve: number;
  maxTimeToReserve: number;
  residentCanReserve: boolean;
  defaulterCannotReserve: boolean;
  /** Days of every year, "DD/MM". */
  blockedDays: string[];
  needApproval: boolean;
  useCondoReservationQuota: boolean;
  maxActiveReservations: number;
}

/** A common area of the condo that people book by period. */
export class ReservationLocal extends Entity {
  static readonly STATUS_AVAILABLE = 'AVAILABLE';
  static readonly STATUS_DISABLED = 'DISABLED';

  name = '';
  /** The terms that who books agrees to. */
  rules = '';
  description = '';
  /** The price of one booking. */
  value = 0;
  periods: ReservationPeriod[] = [];
  status = '';
  pictures: File[];
  rulesAttachments: File[];
  /** Its bookings still name it. */
  deleted = false;
  deletedBy: Json | string = {};
  deletedAt: Json | string = {};
  createdBy: Json | string = {};
  updatedBy: Json | string = {};
  params: Partial<ReservationLocalParams> = {};
  capacity?: number;
  penalties: ReservationPenalty[] = [];
  /** What is looked over at check-in and check-out. */
  checklist: string[] = [];

  constructor(data: Json) {
    super(data);
    take(this, data, 'name', 'rules', 'description', 'value', 'periods', 'status', 'deleted', 'deletedBy', 'deletedAt');
    take(this, data, 'createdBy', 'updatedBy', 'params', 'capacity', 'penalties', 'checklist');
    this.pictures = listOf(File, data.pictures);
    this.rulesAttachments = listOf(File, data.rulesAttachments);
    return live(this);
  }

  isAvailable(): boolean {
    return !this.deleted && this.status === ReservationLocal.STATUS_AVAILABLE;
  }

  isDisabled(): boolean {
    return !this.deleted && this.status === ReservationLocal.STATUS_DISABLED;
  }

  enableLocal(): void {
    this.status = ReservationLocal.STATUS_AVAILABLE;
  }

  disableLocal(): void {
    this.status = ReservationLocal.STATUS_DISABLED;
  }
}

import utc from 'dayjs/plugin/utc';
import dayjs from '@app/util/dayjs';
import { Entity, Json, recordOf, reference, Source, take } from './entity';
import { live } from './live';
import { User } from './user';

dayjs.extend(utc);

export type ReservationStatus = 'APPROVED' | 'DONE' | 'PENDING' | 'CANCELED' | 'CANCELED_WITH_PENALTY';

export interface ReservationCheckItem {
  item: string;
  /** In order. */
  status: boolean;
  description: string;
}

/** What was found when the household took the area, or handed it back. Recorded once. */
export interface ReservationCheck {
  checkedAt?: string;
  checkedBy?: Json | string;
  items?: ReservationCheckItem[];
  signature?: Json | string;
}

/** One period of a common area on one day, booked for a residence. */
export class Reservation extends Entity {
  static readonly STATUS: Readonly<{ [S in ReservationStatus]: S }> = {
    APPROVED: 'APPROVED',
    DONE: 'DONE',
    PENDING: 'PENDING',
    CANCELED: 'CANCELED',
    CANCELED_WITH_PENALTY: 'CANCELED_WITH_PENALTY',
  };
  static readonly APPROVED_STATUS = 'APPROVED';
  static readonly DONE_STATUS = 'DONE';
  static readonly PENDING_STATUS = 'PENDING';
  static readonly CANCELED_STATUS = 'CANCELED';
  static readonly CANCELED_WITH_PENALTY_STATUS = 'CANCELED_WITH_PENALTY';
  static readonly STATUS_LABEL: Readonly<Record<ReservationStatus, string>> = {
    APPROVED: 'Aprovada',
    DONE: 'Concluída',
    PENDING: 'Pendente',
    CANCELED: 'Cancelada',
    CANCELED_WITH_PENALTY: 'Cancelada com multa',
  };
  /** What a filter or a count calls those with a status. */
  static readonly STATUS_PLURAL: Readonly<Record<ReservationStatus, string>> = {
    APPROVED: 'Aprovadas',
    PENDING: 'Pendentes',
    DONE: 'Concluídas',
    CANCELED: 'Canceladas',
    CANCELED_WITH_PENALTY: 'Canceladas com multa',
  };

  condo = '';
  reservationLocal: Json | string = '';
  residence: Json | string = '';
  status: ReservationStatus | '' = '';
  /** Nobody, where the condo's system did it. */
  canceledBy: Json | string = '';
  canceledAt = '';
  /** The day as it was asked for. */
  date = '';
  /** The hours of the condo's clock, written as if they were UTC. */
  startDate = '';
  endDate = '';
  /** The `_id` of the area's period. */
  period = '';
  createdBy: User | null = null;
  createdAt = '';
  updatedBy: Json | string = '';
  value?: number;
  checkIn?: ReservationCheck;
  checkOut?: ReservationCheck;
  observation = '';

  constructor(source?: Source) {
    super(source);
    const data = recordOf(source);
    if (data) {
      take(this, data, 'condo', 'reservationLocal', 'residence', 'status', 'canceledBy', 'canceledAt', 'date', 'startDate', 'endDate');
      take(this, data, 'period', 'createdAt', 'updatedBy', 'checkIn', 'checkOut', 'observation');
      this.value = data.value;
      this.createdBy = reference(User, data.createdBy);
    }
    return live(this);
  }

  get statusLabel(): string | undefined {
    return this.status ? Reservation.STATUS_LABEL[this.status] : undefined;
  }

  /** Both are '' where no more than the id came along. */
  get localName(): string {
    return recordOf(this.reservationLocal)?.['name'] ?? '';
  }

  get unit(): string {
    return recordOf(this.residence)?.['identification'] ?? '';
  }

  /** "10/05/24 - 10:00 até 14:00" */
  get reservationDate(): string {
    return this.formatDate('DD/MM/YY');
  }

  /** The day in that format, and the hours. */
  formatDate(day: string): string {
    return `${dayjs.utc(this.startDate).format(`${day} - HH:mm`)} até ${dayjs.utc(this.endDate).format('HH:mm')}`;
  }

  isCanceled(): boolean {
    return this.status === 'CANCELED' || this.status === 'CANCELED_WITH_PENALTY';
  }

  isApproved(): boolean {
    return this.status === 'APPROVED';
  }

  isPending(): boolean {
    return this.status === 'PENDING';
  }

  isDone(): boolean {
    return this.status === 'DONE';
  }
}

/*
 * Models a request for access devices, read from the service's record or from its id alone. Plain
 * fields are copied as they came, while the residence, picture, users and vehicle become models of
 * their own. The labels and predicates read only the type and status that the constructor set, so
 * a request known by its id has empty labels and answers false to every predicate.
 */
import { CondoVehicle } from './contact';
import { DEVICE_TYPES_LABEL, DeviceType } from './device-type';
import { Entity, recordOf, reference, Source, take } from './entity';
import { File } from './file';
import { live } from './live';
import { Residence, ResidenceBuilder } from './residence';
import { User } from './user';

export type DeviceRequestStatus = 'APPROVED' | 'PENDING' | 'REJECTED' | 'CANCELED';

/** What somebody asks of the condo to open its doors and gates with. */
export class DeviceRequest extends Entity {
  static readonly STATUS = { APPROVED: 'APPROVED', PENDING: 'PENDING', REJECTED: 'REJECTED', CANCELED: 'CANCELED' } as const;
  static readonly STATUS_LABEL: Readonly<Record<DeviceRequestStatus, string>> = {
    APPROVED: 'Aprovado',
    PENDING: 'Pendente',
    REJECTED: 'Rejeitado',
    CANCELED: 'Cancelado',
  };

  type?: DeviceType;
  status?: DeviceRequestStatus;
  quantity?: number;
  /** The face that is to open the doors. */
  picture: File | null = null;
  residence: Residence | null = null;
  /** Whom the devices are for. */
  user: User | null = null;
  condoVehicle: CondoVehicle | null = null;
  requestDescription = '';
  /** Why it was decided so. */
  requestStatusDescription = '';
  createdBy: User | null = null;
  createdAt = '';
  condo: Source;
  canceledBy: Source;
  canceledAt?: string;
  rejectedBy: Source;
  rejectedAt?: string;
  updatedBy: Source;
  value: unknown;

  constructor(source?: Source) {
    super(source);
    const data = recordOf(source);
    if (data) {
      // take skips falsy values, so a quantity of 0 leaves the field undefined.
      take(this, data, 'type', 'quantity', 'requestDescription', 'requestStatusDescription', 'createdAt');
      take(this, data, 'condo', 'canceledBy', 'canceledAt', 'rejectedBy', 'rejectedAt', 'updatedBy', 'value');
      // The service's own `status` is that of the device.
      this.status = data.requestStatus;
      this.residence = ResidenceBuilder.reference(data.residence);
      // These may arrive as a record or as a bare id, and reference builds the model from either;
      // an empty field gives null.
      this.picture = reference(File, data.picture);
      this.user = reference(User, data.user);
      this.condoVehicle = reference(CondoVehicle, data.condoVehicle);
      this.createdBy = reference(User, data.createdBy);
    }
    return live(this);
  }

  get statusLabel(): string {
    // The status can be undefined in spite of the assertion; the lookup then finds nothing and the
    // label is ''.
    return DeviceRequest.STATUS_LABEL[this.status!] ?? '';
  }

  get typeLabel(): string {
    return DEVICE_TYPES_LABEL[this.type!] ?? '';
  }

  isApproved(): boolean {
    return this.status === 'APPROVED';
  }

  isPending(): boolean {
    return this.status === 'PENDING';
  }

  /** By its author or by the staff. */
  isCanceled(): boolean {
    // A rejected request counts as canceled here, so compare the status itself to tell the two
    // apart.
    return this.status === 'CANCELED' || this.status === 'REJECTED';
  }
}

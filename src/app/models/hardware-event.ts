import { DEVICE_TYPES_LABEL } from './device-type';
import { Source } from './entity';
import { File } from './file';
import dayjs from '@app/util/dayjs';

/** What people call each kind of event. */
export const HardwareEventType: Readonly<Record<string, string>> = {
  PANIC: 'Pânico',
  WARNING: 'Alerta',
  RESIDENT: 'Condômino',
  VISITOR: 'Visitante',
  UNKNOWN_PLATE: 'Reconhecimento de placa',
  OTHER: 'Outro',
  TRIGGER: 'Acionamento',
};

interface Person {
  firstName: string;
  lastName: string;
  picture?: Source;
}

/** What the condo's access hardware has reported, as the service sends it. */
export interface HardwareEvent {
  _id: string;
  user?: Person;
  /** Whoever wrote it down. */
  createdBy?: Person;
  vehicle?: { brand: string; plate: string };
  /** The kind of event, for those that don't say by themselves what happened. */
  eventType?: string;
  /** What happened. */
  label?: string;
  local?: string;
  deviceType?: string;
  serial?: string;
  createdAt: string;
}

export type HardwareEventRow = ReturnType<typeof rowOf>;

/** An event as people read it. */
export function rowOf({ _id, user, createdBy, vehicle, eventType = '', label, local, deviceType = '', serial, createdAt }: HardwareEvent) {
  const person = user ?? createdBy;
  return {
    _id,
    fullName: person ? `${person.firstName} ${person.lastName}` : '-',
    picture: person?.picture ? new File(person.picture) : null,
    eventName: label || HardwareEventType[eventType] || '-',
    vehicle: vehicle ? `${vehicle.brand}-${vehicle.plate}` : '-',
    serial: serial || '-',
    deviceType: (DEVICE_TYPES_LABEL as Record<string, string>)[deviceType] ?? (deviceType || '-'),
    local: local || '-',
    registeredAt: dayjs(createdAt).format('DD/MM/YY - HH:mm:ss'),
  };
}

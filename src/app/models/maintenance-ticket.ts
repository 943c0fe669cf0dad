/*
 * Turns the service's maintenance tickets and their status changes into read-only records for
 * display. Both builders resolve references to files and users, and take their Portuguese labels
 * from the tables here. Status labels and colours go through `knownStatus`, so a code outside the
 * table is shown as pending, while the raw code stays in the record.
 */
import { idOf, Json, listOf, reference } from './entity';
import { File } from './file';
import { Residence, ResidenceBuilder } from './residence';
import { User } from './user';

/** How far a repair has come. */
export const MAINTENANCE_TICKET_STATUS_LABEL = {
  WAITING: 'Aguardando',
  PENDING: 'Pendente',
  DOING: 'Em andamento',
  DONE: 'Concluído',
  CANCELED: 'Cancelado',
  REJECTED: 'Rejeitado',
} as const;
/**
 * Derived from the label table, so a status added there also needs a colour in `STATUS_COLOR`
 * before the code compiles.
 */
export type MaintenanceTicketStatus = keyof typeof MAINTENANCE_TICKET_STATUS_LABEL;

/**
 * Read only with the result of `knownStatus`, so there is a colour for whatever status arrives.
 */
const STATUS_COLOR: Readonly<Record<MaintenanceTicketStatus, string>> = {
  WAITING: '#ffc107',
  PENDING: '#6c757d',
  DOING: '#007bff',
  DONE: '#28a745',
  CANCELED: '#dc3545',
  REJECTED: '#dc3545',
};

/** What is broken. */
export const MAINTENANCE_TICKET_TYPES_LABEL = {
  ANTENNA: 'Antena coletiva',
  COMMOM_AREA: 'Área comum',
  CAMERAS: 'Câmeras',
  ELECTRIC: 'Elétrico',
  ELEVATOR: 'Elevador',
  PARKING: 'Estacionamento',
  EXTINGUISHER: 'Extintores',
  GENERATOR: 'Gerador',
  INTERCOM: 'Interfone',
  HYDRAULIC: 'Hidráulico',
  MECHANIC: 'Mecânico',
  PEDESTRIAN_GATE: 'Portão de pedestres',
  VEHICLE_GATE: 'Portão de veículos',
  MULTISPORT_COURT: 'Quadra poliesportiva',
  WATER_TANK: 'Reservatório de água',
  ROOF: 'Telhado',
  GLASSES: 'Vidros',
  OTHERS: 'Outros',
} as const;
export type MaintenanceTicketType = keyof typeof MAINTENANCE_TICKET_TYPES_LABEL;

/** Something that somebody of the condo has found broken. */
export interface MaintenanceTicket {
  readonly _id: string;
  readonly title: string;
  readonly description: string;
  readonly type?: MaintenanceTicketType;
  /**
   * Undefined for a type that the table lacks; unlike the status, it has no fallback.
   */
  readonly typeLabel?: string;
  /**
   * The code as sent, which may be missing or unknown even where `statusLabel` reads "Pendente".
   */
  readonly status?: MaintenanceTicketStatus;
  readonly statusLabel: string;
  readonly residence: Pick<Residence, '_id' | 'identification'> | null;
  readonly files: File[];
  readonly createdBy: User | null;
  readonly createdAt: string;
  readonly closedBy: User | null;
  readonly closedAt?: string;
  /** Seconds from the report to the end. */
  readonly duration?: number;
}

/** One step of a ticket. */
export interface MaintenanceTicketStatusChange {
  readonly _id: string;
  /** The status from here on. */
  readonly type?: MaintenanceTicketStatus;
  readonly typeLabel: string;
  readonly typeLabelColor: string;
  readonly comments: string;
  readonly pictures: File[];
  readonly createdBy: User | null;
  readonly createdAt: string;
}

/** A status that this app doesn't know is still to be dealt with. */
export const knownStatus = (status = ''): MaintenanceTicketStatus =>
  Object.hasOwn(MAINTENANCE_TICKET_STATUS_LABEL, status) ? (status as MaintenanceTicketStatus) : 'PENDING';

export function buildMaintenanceTicket(source: Json): MaintenanceTicket {
  // These defaults replace only undefined: a title sent as null stays null.
  const { title = '', description = '', type, status, createdAt, closedAt, duration } = source;
  return {
    _id: idOf(source),
    title,
    description,
    type,
    typeLabel: MAINTENANCE_TICKET_TYPES_LABEL[type as MaintenanceTicketType],
    status,
    statusLabel: MAINTENANCE_TICKET_STATUS_LABEL[knownStatus(status)],
    residence: ResidenceBuilder.reference(source.residence),
    files: listOf(File, source.files),
    createdBy: reference(User, source.createdBy),
    createdAt,
    closedBy: reference(User, source.closedBy),
    closedAt,
    duration,
  };
}

/**
 * Here `type` holds a status, not a kind of defect, so label and colour both come from the status
 * tables. A change sent with an unknown code keeps it in `type` but gets "Pendente" and the grey
 * of `PENDING`.
 */
export function buildMaintenanceTicketStatusChange(source: Json): MaintenanceTicketStatusChange {
  const { type, comments = '', createdAt } = source;
  return {
    _id: idOf(source),
    type,
    typeLabel: MAINTENANCE_TICKET_STATUS_LABEL[knownStatus(type)],
    typeLabelColor: STATUS_COLOR[knownStatus(type)],
    comments,
    pictures: listOf(File, source.pictures),
    createdBy: reference(User, source.createdBy),
    createdAt,
  };
}

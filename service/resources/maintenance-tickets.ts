/*
 * Keeps the maintenance tickets of condos with the history of their steps, and serves both. A
 * ticket begins as PENDING; afterwards a step posted under it is stored as a change, copied onto
 * the ticket by `follow` and told to the reporter. The ticket thus holds the present state, and
 * the changes tell how it came about. Changes are as visible as their ticket and are removed along
 * with it.
 */
import type { FastifyInstance } from 'fastify';
import { code, computed, date, number, ref, refs, text } from '../engine/fields';
import type { RecordOf } from '../engine/store';
import { fullName } from '../engine/text';
import { Collection, type Reader } from '../records/collection';
import { condos } from '../records/condos';
import { wrote } from '../records/residences';
import { has, KEEPERS, MANAGERS, MEMBERS, WORKERS } from '../records/roles';
import { peopleOf } from '../records/users';
import { forget, notify, readersOf } from '../serving/notify';
import { serve } from '../serving/resource';
import { author } from '../serving/rights';

/**
 * The keys are stored and the words complete a heading: DOING gives "Chamado em andamento".
 */
const STATUSES = {
  PENDING: 'pendente',
  WAITING: 'aguardando',
  DOING: 'em andamento',
  DONE: 'concluído',
  CANCELED: 'cancelado',
  REJECTED: 'rejeitado',
} as const;
type Status = keyof typeof STATUSES;
const CODES = Object.keys(STATUSES) as Status[];
/**
 * A step to one of these fills in `closedBy` and `closedAt`; a step to another status empties
 * them, which reopens the ticket.
 */
const CLOSED: readonly Status[] = ['DONE', 'CANCELED', 'REJECTED'];

const KINDS = [
  'MECHANIC',
  'ELECTRIC',
  'HYDRAULIC',
  'CAMERAS',
  'VEHICLE_GATE',
  'PEDESTRIAN_GATE',
  'ANTENNA',
  'ELEVATOR',
  'INTERCOM',
  'ROOF',
  'PARKING',
  'GLASSES',
  'EXTINGUISHER',
  'COMMOM_AREA',
  'WATER_TANK',
  'MULTISPORT_COURT',
  'GENERATOR',
  'OTHERS',
] as const;

/**
 * A ticket reported at 12:00 and closed at 14:00 has a `duration` of 7200. While it is open, or
 * open again, it has none.
 */
const ticketFields = {
  condo: ref('condos', { fixed: true }),
  title: text({ min: 1 }),
  description: text({ min: 1 }),
  type: code(KINDS, { min: 1 }),
  residence: ref('residences'),
  files: refs('files'),
  status: code(CODES, { default: 'PENDING', fixed: true }),
  closedBy: ref('users', { fixed: true }),
  closedAt: date({ fixed: true }),
  /** Seconds from the report to the end. */
  duration: computed(number(), ({ createdAt, closedAt }: { createdAt: string; closedAt?: string }) =>
    closedAt ? Math.round((Date.parse(closedAt) - Date.parse(createdAt)) / 1000) : undefined,
  ),
};
type Ticket = RecordOf<typeof ticketFields>;

/** Those who work for the condo see all; residents their own, and those of others where the condo shows them to everybody. */
const readable = ({ user }: Reader, ticket: Ticket): boolean =>
  has(user, ticket.condo, ...WORKERS) ||
  (has(user, ticket.condo, 'USER') && (wrote(user, ticket) || condos.get(ticket.condo)?.params?.maintenanceTicketsVisibility === 'ANYONE'));

/** What people have found broken in the condo. */
export const tickets = new Collection('maintenance-tickets', ticketFields, {
  index: ['condo'],
  readable,
  followed: 'MAINTENANCE-TICKETS-CHANGED',
});

/** Every step of a ticket. While the ticket stands, only its writer's second try takes the place of the last one. */
export const ticketChanges = new Collection(
  'maintenance-ticket-changes',
  {
    condo: ref('condos', { fixed: true }),
    maintenanceTicket: ref('maintenance-tickets', { fixed: true }),
    /** The status from here on. */
    type: code(CODES, { min: 1 }),
    comments: text({ min: 1, max: 600 }),
    pictures: refs('files'),
  },
  {
    index: ['maintenanceTicket'],
    // Looks the ticket up anew, so a change in who may see it holds for its old steps too. Without
    // a ticket, nobody reads the change.
    readable: (reader, change) => {
      const ticket = tickets.get(change.maintenanceTicket);
      return !!ticket && readable(reader, ticket);
    },
  },
);

/** Puts the ticket into the status of its latest change. */
export function follow({ maintenanceTicket, type, createdBy, createdAt }: RecordOf<typeof ticketChanges.fields>): void {
  const isClosed = CLOSED.includes(type!);
  // Takes the time of the change instead of the present one, so `closedAt`, and the `duration`
  // worked out from it, agree with the history.
  tickets.set(maintenanceTicket!, {
    status: type,
    updatedBy: createdBy,
    updatedAt: createdAt,
    closedBy: isClosed ? createdBy : undefined,
    closedAt: isClosed ? createdAt : undefined,
  });
}

export function serveMaintenanceTickets(app: FastifyInstance): void {
  const feature = 'maintenanceTickets';

  serve(app, {
    collection: tickets,
    paths: 'condos/:condo/maintenance-ticket',
    feature,
    rights: { list: MEMBERS, create: MEMBERS, update: [author, ...MANAGERS], remove: MANAGERS },
    order: '-updatedAt',
    created: (ctx, ticket) => {
      // Lists go by the latest change.
      tickets.set(ticket._id, { updatedAt: ticket.createdAt });
      // `subject` names the ticket, by whose id this news is forgotten when the ticket closes.
      notify('MAINTENANCE-TICKET-NEW', ctx.condo._id, peopleOf(ctx.condo._id, ...WORKERS), {
        heading: 'Novo chamado de manutenção',
        message: `${fullName(ctx.user)}: ${ticket.title}`,
        subject: ticket._id,
        createdBy: ctx.user._id,
      });
    },
    // Left behind, the changes would be readable by nobody, since their ticket decides on that.
    removing: (_ctx, ticket) => {
      for (const { _id } of ticketChanges.by('maintenanceTicket', ticket._id)) ticketChanges.remove(_id);
    },
  });

  serve(app, {
    collection: ticketChanges,
    paths: 'condos/:condo/maintenance-ticket/:maintenanceTicket/maintenanceTicketStatus',
    feature,
    rights: { list: MEMBERS, create: KEEPERS },
    order: '-createdAt',
    // The last id belongs to the latest step; after DOING and DONE, DONE alone gives way. Removing
    // a change doesn't turn the ticket's status back: the change that takes its place does so in
    // `created`.
    givesWay: ({ _id, maintenanceTicket }) => ticketChanges.idsBy('maintenanceTicket', maintenanceTicket).at(-1) === _id,
    // Whoever reported it hears at once how it stands instead.
    removing: (_ctx, { maintenanceTicket }) => void forget(maintenanceTicket!, ({ type }) => type === 'MAINTENANCE-TICKET-STATUS'),
    created: (ctx, change) => {
      // Before the ticket is read, so that `closedAt` below is the one this change has set or
      // emptied.
      follow(change);
      const ticket = tickets.get(change.maintenanceTicket)!;
      // A closed ticket needs nobody any more, so the staff's news of the report goes too. This
      // has to come before `notify`, or the news of the closing would be forgotten at once.
      if (ticket.closedAt) void forget(ticket._id);
      // The reporter is told only while they may still read the ticket, so one who has left the
      // condo hears nothing.
      notify('MAINTENANCE-TICKET-STATUS', ctx.condo._id, readersOf(tickets, ticket, [ticket.createdBy]), {
        heading: `Chamado ${STATUSES[change.type!]}`,
        message: `${ticket.title}: ${change.comments}`,
        subject: ticket._id,
        createdBy: ctx.user._id,
      });
    },
  });
}

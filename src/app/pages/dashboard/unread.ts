import { Notification } from '@app/models/notification';
import { GateOccurrence, Occurrence } from '@app/models/occurrence';
import { isManager, User } from '@app/models/user';
import { PageName } from '@app/core/page-table';
import type { PushNotificationService } from '@app/services/push-notification.service';
import { dayIn } from '@app/util/dates';
import { Dashboards, DashboardTile, isShownTo } from './tiles';

const { TYPES } = Notification;
/** People come and go; the other notifications about people tell of changes in the staff. */
const RESIDENT_CHANGES: readonly string[] = [TYPES.USER_NEW_CONDO_REQUESTER, TYPES.USER_NEW_CONDO_USER, TYPES.USER_REMOVED];
/** For those who run the bookings; the others answer whoever booked. */
const BOOKING_CHANGES: readonly string[] = [TYPES.RESERVATION_CREATED, TYPES.RESERVATION_CANCELED];

/** Where people see what has happened, for whom a tile leads there. */
const PAGE_OF: Partial<Record<string, PageName>> = {
  [TYPES.ADVERTISE_NEW]: 'ClassificadosPage',
  [TYPES.DEPENDENT_NEW]: 'CondoDependentsPage',
  [TYPES.DEVICE_REQUEST_DECIDED]: 'RequestDevicesPage',
  [TYPES.DEVICE_REQUEST_NEW]: 'RequestDevicesPage',
  [TYPES.GATE_NOTEBOOK_MESSAGE_NEW]: 'GateNotebookPage',
  [TYPES.LOST_AND_FOUND_NEW]: 'LostAndFoundsPage',
  [TYPES.MAINTENANCE_ACTION_EXECUTION_ALERT]: 'MaintenanceActionSummaryPage',
  [TYPES.MAINTENANCE_TICKET_NEW]: 'MaintenanceTicketPage',
  [TYPES.MAINTENANCE_TICKET_STATUS]: 'MaintenanceTicketPage',
  [TYPES.PET_NEW]: 'CondoPetsPage',
  [TYPES.RESERVATION_CANCELED]: 'ReservationHistoryPage',
  [TYPES.RESERVATION_CREATED]: 'ReservationHistoryPage',
  [TYPES.VEHICLE_NEW]: 'CondoVehiclesPage',
};

type Unread = Pick<
  PushNotificationService,
  | 'feedNotifications'
  | 'gateNotifications'
  | 'condoResidentsNotifications'
  | 'condoResidencesNotifications'
  | 'reservationNotifications'
  | 'advertisesNotifications'
  | 'residenceNotifications'
  | 'maintenanceAlerts'
  | 'ticketNotifications'
>;

/**
 * Puts the unread notifications onto the tiles. A feature that stands in several sections counts in one of them; only
 * what happens at the gate and bookings count wherever somebody works on them. Bookings count until their day is over.
 */
export function withUnread(dashboards: Dashboards, unread: Unread, user: User): Dashboards {
  const units = new Set(user.getResidences().map(({ _id }) => _id));
  const isOwn = ({ occurrence }: Notification) => user.isUser() || !!occurrence?.viewers.residences.some(({ _id }) => units.has(_id));
  const feed = (type: string) => unread.feedNotifications.filter(({ occurrence }) => occurrence?.type === type);
  const gate = (subType: string) => unread.gateNotifications.filter(({ occurrence }) => subTypeOf(occurrence) === subType);
  const people = (areResidents: boolean) =>
    unread.condoResidentsNotifications.filter(({ type }) => RESIDENT_CHANGES.includes(type) === areResidents);
  const today = dayIn(user.defaultCondo?.timeZone ?? null);
  const bookings = (areStaff: boolean) =>
    unread.reservationNotifications.filter(
      ({ type, reservation }) => BOOKING_CHANGES.includes(type) === areStaff && (reservation?.['startDate'] ?? today) >= today,
    );

  const counted: Record<keyof Dashboards, Record<string, Notification[]>> = {
    adminDashboard: {
      PRIVATE: feed('PRIVATE'),
      'CONDO-RESIDENTS-NOTIFICATIONS': people(true),
      'CONDO-RESIDENCES-NOTIFICATIONS': unread.condoResidencesNotifications,
    },
    gateDashboard: {
      ACCESS: gate('ACCESS'),
      DELIVERY: gate('DELIVERY'),
      GATE: [...gate('NOISE'), ...gate('OTHER')],
      'CONDO-RESERVATION-NOTIFICATIONS': bookings(true),
      'MAINTENANCE-TICKET-NEW': unread.ticketNotifications,
    },
    janitorDashboard: {
      'CONDO-RESERVATION-NOTIFICATIONS': bookings(true),
      'MAINTENANCE-ACTION-EXECUTION-ALERT': unread.maintenanceAlerts,
      'MAINTENANCE-TICKET-NEW': unread.ticketNotifications,
    },
    condominoDashboard: {
      ADVICE: feed('ADVICE'),
      VOTING: feed('VOTING'),
      ACCESS: gate('ACCESS').filter(isOwn),
      DELIVERY: gate('DELIVERY').filter(isOwn),
      'ADVERTISE-NEW': unread.advertisesNotifications,
      'MY-CONDO-NOTIFICATIONS': people(false),
      'USER-RESERVATION-NOTIFICATIONS': bookings(false),
      'USER-RESIDENCES-NOTIFICATIONS': unread.residenceNotifications,
      // New ones are for those who see to them.
      'MAINTENANCE-TICKETS': unread.ticketNotifications.filter(({ type }) => type === TYPES.MAINTENANCE_TICKET_STATUS),
    },
  };
  const fill = (section: keyof Dashboards) =>
    dashboards[section].map((tile) => ({ ...tile, notifications: counted[section][tile.subType ?? tile.type ?? ''] ?? [] }));
  return {
    adminDashboard: fill('adminDashboard'),
    gateDashboard: fill('gateDashboard'),
    janitorDashboard: fill('janitorDashboard'),
    condominoDashboard: fill('condominoDashboard'),
  };
}

/** Notifications about records that the condo shows nowhere. */
export function withoutTile(feed: Notification[], dashboards: Dashboards): Notification[] {
  const kinds = new Set(feedTiles(dashboards).map(({ type }) => type as string));
  return feed.filter(({ occurrence }) => occurrence && !kinds.has(occurrence.type));
}

/** The tile whose page a tapped notification opens. */
export function tileFor(notification: Notification, dashboards: Dashboards, user: User): DashboardTile | undefined {
  const { adminDashboard, gateDashboard, condominoDashboard } = dashboards;
  const { occurrence, type } = notification;
  const manages = isManager(user);
  const isShown = isShownTo(user);
  const shown = Object.entries(dashboards).flatMap(([section, tiles]) => (isShown[section as keyof Dashboards] ? tiles : []));
  const to = (name: PageName | undefined, tiles = shown) => tiles.find(({ page }) => page && page === name);
  const showsIt = (tile: DashboardTile) =>
    !!occurrence && tile.type === occurrence.type && (!tile.subType || tile.subType === subTypeOf(occurrence));

  if (notification.isGateNotification()) {
    return (user.isUser() ? condominoDashboard : [...adminDashboard, ...gateDashboard]).find(showsIt);
  }
  if (notification.isFeedNotification(user.getResidences())) {
    return feedTiles(dashboards).find(showsIt);
  }
  // The registers of units and people are the managers' alone; to the others' pages the home page leads by its head as well.
  if (notification.isCondoResidencesNotification()) {
    return manages ? to('CondoResidencesPage') : to('ResidencePage', condominoDashboard);
  }
  if (notification.isCondoResidentsNotification()) {
    return manages ? to('CondoResidentsPage') : to('CondoListPage', condominoDashboard);
  }
  if (notification.isUserApprovedOnCondo()) {
    return manages ? to('CondoResidentsPage') : undefined;
  }
  if (notification.isReservationNotification() && !BOOKING_CHANGES.includes(type)) {
    // The staff books for others.
    return (user.hasResidence() && to('MyReservationsPage')) || to('ReservationHistoryPage');
  }
  return to(PAGE_OF[type]);
}

function feedTiles({ adminDashboard, condominoDashboard, gateDashboard }: Dashboards): DashboardTile[] {
  return [...adminDashboard, ...condominoDashboard, ...gateDashboard];
}

function subTypeOf(occurrence: Occurrence | null): string {
  return occurrence instanceof GateOccurrence ? occurrence.subType : '';
}

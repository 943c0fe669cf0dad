import { Feature, featuresOf } from '@app/components/global-search/features';
import { Notification } from '@app/models/notification';
import { isManager, User } from '@app/models/user';
import { PageName } from '@app/core/page-table';
import { capitalizeText } from '@app/util/texts';

/** Which notifications are counted on a tile and lead to it when they are tapped. */
type TileKind =
  | 'PRIVATE'
  | 'ADVICE'
  | 'VOTING'
  | 'GATE'
  | 'CONDO-RESIDENTS-NOTIFICATIONS'
  | 'CONDO-RESIDENCES-NOTIFICATIONS'
  | 'MY-CONDO-NOTIFICATIONS'
  | 'CONDO-RESERVATION-NOTIFICATIONS'
  | 'USER-RESERVATION-NOTIFICATIONS'
  | 'USER-RESIDENCES-NOTIFICATIONS'
  | 'ADVERTISE-NEW'
  | 'MAINTENANCE-TICKET-NEW'
  | 'MAINTENANCE-TICKETS'
  | 'MAINTENANCE-ACTION-EXECUTION-ALERT';

export interface DashboardTile extends Omit<Feature, 'page'> {
  /** The page that the tile opens. A tile without one acts on the spot. */
  page?: PageName;
  /** A small icon over the main one. */
  subIcon?: 'add';
  type?: TileKind;
  /** The records of a tile of the kind "GATE". Without it, those that have no tile of their own. */
  subType?: 'ACCESS' | 'DELIVERY';
  /** The unread ones that the tile counts and hands to its page. */
  notifications?: Notification[];
}

/** The tiles of each section in their order. All are built for everybody: the role only decides which are shown. */
export type Dashboards = Record<'adminDashboard' | 'gateDashboard' | 'janitorDashboard' | 'condominoDashboard', DashboardTile[]>;

export const isShownTo = (user: User): Record<keyof Dashboards, boolean> => ({
  adminDashboard: isManager(user),
  gateDashboard: isManager(user) || user.isGatekeeper(),
  janitorDashboard: isManager(user) || user.isJanitor(),
  condominoDashboard: isManager(user) || user.isUser(),
});

export const PANIC_BUTTON = 'Botão de Pânico';

export const CONFIG_DASHBOARD: DashboardTile[] = [
  { page: 'UserPage', name: 'Meus dados', icon: 'person-outline', isOn: true },
  { page: 'SettingsPage', name: 'Configurações', icon: 'settings-outline', isOn: true },
  { page: 'AboutPage', name: 'Sobre', icon: 'information-circle-outline', isOn: true },
  { name: 'Sair', icon: 'log-out-outline', isOn: true },
];

export function buildDashboards(user?: User): Dashboards {
  const condo = user?.defaultCondo;
  if (!condo) {
    return { adminDashboard: [], gateDashboard: [], janitorDashboard: [], condominoDashboard: [] };
  }
  const residences = user.getResidences();
  // As stored: the home page says of empty ones what the tiles' names have always said.
  const { residence, condo: place } = { ...condo.words, ...condo.customLabels };
  const features = featuresOf(condo);
  const add = { subIcon: 'add' } as const;
  const panic: DashboardTile = { name: PANIC_BUTTON, icon: 'warning-outline', isOn: !condo.isPanicButtonDisabled() };
  const notices: DashboardTile = { ...features.AdvicesPage, type: 'ADVICE' };
  const occurrences: DashboardTile = { ...features.PrivatesPage, type: 'PRIVATE' };
  const gateDeliveries: DashboardTile = { ...features.GateDeliveryPage, type: 'GATE', subType: 'DELIVERY' };
  const bookings: DashboardTile = { ...features.ReservationHistoryPage, type: 'CONDO-RESERVATION-NOTIFICATIONS' };
  const tickets: DashboardTile = { ...features.MaintenanceTicketPage, type: 'MAINTENANCE-TICKET-NEW' };
  const canUseVirtualKey = !user.hasResidence() || residences.some(({ params }) => params?.residentCanUseVirtualKey);
  const canRaisePanic = residences.some(({ params }) => params?.residentCanUsePanicEvent);

  const adminDashboard: DashboardTile[] = [
    { ...features.AdviceOccurrencePage, ...add },
    { ...features.PrivateOccurrencePage, ...add },
    { ...features.VotingOccurrencePage, ...add },
    occurrences,
    { ...features.CondoResidentsPage, type: 'CONDO-RESIDENTS-NOTIFICATIONS' },
    { ...features.CondoResidencesPage, type: 'CONDO-RESIDENCES-NOTIFICATIONS' },
    { ...features.CondoAdminPage, name: capitalizeText(place.singular), type: 'MY-CONDO-NOTIFICATIONS' },
    { ...features.FinancialPage, isOn: true },
    features.LocalsListPage,
    features.CondoRatingLocalPage,
    features.RequestDevicesPage,
    panic,
  ];
  const gateDashboard: DashboardTile[] = [
    features.GateNotebookPage,
    { ...features.GateAccessLiberationPage, type: 'GATE', subType: 'ACCESS' },
    gateDeliveries,
    // Behind those for one kind alone, which a notification opens first.
    { ...features.GateOccurrenceListPage, type: 'GATE' },
    features.CondoKeysPage,
    features.GateAccessListPage,
    features.GateVisitorListPage,
    features.CondoVehiclesPage,
    features.CondoPetsPage,
    features.CondoDependentsPage,
    bookings,
    { ...features.ReserveLocalPage, ...add },
    features.LostAndFoundsPage,
    features.CondoRatingLocalPage,
    notices,
    tickets,
    features.RequestDevicesPage,
    panic,
    { ...features.GateChatListPage, isOn: features.GateChatListPage.isOn && panic.isOn },
  ];
  const janitorDashboard: DashboardTile[] = [
    // Janitors read the codes of their tasks.
    { ...features.QRCodeScannerPage, name: 'QR Code', isOn: !condo.isMaintenanceDisabled() },
    tickets,
    gateDeliveries,
    features.MaintenancePlanPage,
    { ...features.MaintenanceActionSummaryPage, type: 'MAINTENANCE-ACTION-EXECUTION-ALERT' },
    notices,
    features.LostAndFoundsPage,
    bookings,
    features.CondoRatingLocalPage,
    panic,
  ];
  const condominoDashboard: DashboardTile[] = [
    features.GenerateQrcodePage,
    features.QRCodeScannerPage,
    { ...features.VirtualKeyListPage, isOn: features.VirtualKeyListPage.isOn && canUseVirtualKey },
    { ...features.MaintenanceTicketPage, type: 'MAINTENANCE-TICKETS' },
    occurrences,
    notices,
    { ...features.AccessLiberationPage, type: 'GATE', subType: 'ACCESS' },
    { ...features.DeliveriesPage, type: 'GATE', subType: 'DELIVERY' },
    { ...features.ClassificadosPage, type: 'ADVERTISE-NEW' },
    { ...features.MyReservationsPage, type: 'USER-RESERVATION-NOTIFICATIONS' },
    { ...features.VotingsPage, type: 'VOTING' },
    features.FinancialPage,
    features.DocumentsPage,
    features.CondoFaqPage,
    features.LostAndFoundsPage,
    features.CondoRatingLocalPage,
    features.CamerasPage,
    { ...features.ResidencePage, name: `Minhas ${residence.plural || 'Unidades'}`, type: 'USER-RESIDENCES-NOTIFICATIONS' },
    { ...features.CondoListPage, name: `Meus ${place.plural}`, type: 'MY-CONDO-NOTIFICATIONS' },
    features.GateChatListPage,
    features.RequestDevicesPage,
    { ...panic, isOn: panic.isOn && canRaisePanic },
  ];

  const inUse = (tiles: DashboardTile[]) => tiles.filter(({ isOn }) => isOn);
  return {
    adminDashboard: inUse(adminDashboard),
    gateDashboard: inUse(gateDashboard),
    janitorDashboard: inUse(janitorDashboard),
    condominoDashboard: inUse(condominoDashboard),
  };
}

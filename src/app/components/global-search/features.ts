/*
 * Builds a table for one condo in which each page name leads to a feature's name, its icon and
 * whether it is on. The rows are written as short tuples and become objects in the last step. They
 * are worked out from the condo at the moment of the call, so a condo that changes later needs a
 * new call. Each call makes new objects, and a caller may therefore change isOn in its own table.
 * The role of the user plays no part here.
 */
import { Condo } from '@app/models/condo';
import { PageName } from '@app/core/page-table';
import { capitalizeText } from '@app/util/texts';

/** A feature as the home page and its search offer it. */
export interface Feature {
  /**
   * Repeats the key of the table, so that a plain list of its values still knows where each entry
   * leads.
   */
  page: PageName;
  /**
   * Not unique: DeliveriesPage and GateDeliveryPage are both "Encomendas", so only the page
   * identifies a feature.
   */
  name: string;
  icon: string;
  /** Whether the condo uses it. */
  isOn: boolean;
}

/** The features of a condo by the page that they open. */
export function featuresOf(condo: Condo) {
  // The condo's own words for its people and its units. Their plurals name CondoResidentsPage and
  // CondoResidencesPage, so these two names can differ between condos.
  const { resident, residence } = condo.words;
  // Reservations switch four rows, maintenance and access control two each. The condo tells what
  // is disabled, so the answers are turned round to fit isOn.
  const hasReservations = !condo.isReservationsDisabled();
  const hasMaintenance = !condo.isMaintenanceDisabled();
  const hasAccessControl = !condo.isAccessControlDisabled();
  // Changes only the name and the icon of CondoDependentsPage, which is on in either case.
  const isBusiness = condo.isBusinessCondo();
  // The order in a tuple is name, icon, isOn; name and icon are both strings, so the type check
  // wouldn't notice them swapped. A plain true stands where no setting of the condo decides.
  // `satisfies` checks the rows but keeps the exact keys in the type, on which the return type
  // rests. In the rows with two conditions the order counts: condo.linear is read only once
  // isLinearEnabled has said yes.
  const features = {
    AccessLiberationPage: ['Liberação de visitantes', 'enter-outline', !condo.isAccessLiberationDisabled()],
    AdviceOccurrencePage: ['Criar aviso', 'megaphone-outline', !condo.isAdvicesDisabled()],
    AdvicesPage: ['Avisos', 'megaphone-outline', !condo.isAdvicesDisabled()],
    CamerasPage: ['Cameras', 'videocam-outline', !condo.isCamerasDisabled()],
    ClassificadosPage: ['Classificados', 'cart-outline', !condo.isClassificadosDisabled()],
    CondoAdminPage: ['Condomínio', 'business-outline', true],
    CondoDependentsPage: [isBusiness ? 'Funcionários' : 'Dependentes', isBusiness ? 'briefcase-outline' : 'body-outline', true],
    CondoFaqPage: ['Perguntas frequentes', 'help-circle-outline', !condo.isCondoFaqDisabled()],
    CondoKeysPage: ['Controle de chaves', 'key-outline', !condo.isKeysDisabled()],
    CondoListPage: ['Meus condomínios', 'business-outline', true],
    CondoPetsPage: ['Pets', 'paw-outline', !condo.isPetsDisabled()],
    CondoRatingLocalPage: ['Avaliações', 'star-outline', !condo.isCondoRatingDisabled()],
    CondoResidencesPage: [capitalizeText(residence.plural), 'home-outline', true],
    CondoResidentsPage: [capitalizeText(resident.plural), 'people-outline', true],
    CondoVehiclesPage: ['Veículos', 'car-outline', true],
    DeliveriesPage: ['Encomendas', 'cube-outline', !condo.isDeliveriesDisabled()],
    DocumentsPage: ['Documentos', 'document-text-outline', !condo.isDocumentsDisabled()],
    FinancialPage: ['Financeiro', 'cash-outline', condo.anyoneViewFinance()],
    GateAccessLiberationPage: ['Liberação de visitantes', 'enter-outline', !condo.isAccessLiberationDisabled()],
    GateAccessListPage: ['Acessos', 'swap-horizontal-outline', hasAccessControl],
    GateChatListPage: ['Mensagens à portaria', 'chatbubbles-outline', !condo.isGateChatDisabled()],
    GateDeliveryPage: ['Encomendas', 'cube-outline', !condo.isDeliveriesDisabled()],
    GateNotebookPage: ['Livro', 'book-outline', !condo.isGateNotebookDisabled()],
    GateOccurrenceListPage: ['Portaria', 'file-tray-full-outline', true],
    GateVisitorListPage: ['Visitantes', 'person-add-outline', hasAccessControl],
    GenerateQrcodePage: ['QR Code de acesso', 'qr-code-outline', condo.isLinearEnabled() && condo.linear.residentQrCode],
    LocalsListPage: ['Locais de Reserva', 'location-outline', hasReservations],
    LostAndFoundsPage: ['Achados e perdidos', 'search-outline', !condo.isLostAndFoundsDisabled()],
    MaintenanceActionSummaryPage: ['Lista de ações', 'calendar-outline', hasMaintenance],
    MaintenancePlanPage: ['Manutenção', 'construct-outline', hasMaintenance],
    MaintenanceTicketPage: ['Chamados de manutenção', 'build-outline', !condo.isMaintenanceTicketsDisabled()],
    MyReservationsPage: ['Reservas', 'calendar-outline', hasReservations],
    PartnerPage: ['Parceiros', 'people-outline', true],
    PrivateOccurrencePage: ['Criar ocorrência', 'clipboard-outline', !condo.isOccurrencesDisabled()],
    PrivatesPage: ['Ocorrências', 'clipboard-outline', !condo.isOccurrencesDisabled()],
    QRCodeScannerPage: [
      'Ler QR Code de acesso',
      'scan-outline',
      condo.isHardwareEnabled() && !!condo.hardwareParams?.residentPrintedQrCode,
    ],
    RequestDevicesPage: ['Dispositivos de acesso', 'hardware-chip-outline', !condo.isDeviceRequestDisabled()],
    ReservationHistoryPage: ['Controle de Reservas', 'calendar-outline', hasReservations],
    ReserveLocalPage: ['Criar reserva', 'calendar-outline', hasReservations],
    ResidencePage: ['Minhas unidades', 'home-outline', true],
    VirtualKeyListPage: ['Chave virtual', 'lock-open-outline', !condo.isVirtualKeyDisabled()],
    VotingOccurrencePage: ['Criar enquete', 'checkbox-outline', !condo.isVotingDisabled()],
    VotingsPage: ['Enquetes', 'checkbox-outline', !condo.isVotingDisabled()],
  } satisfies Partial<Record<PageName, [name: string, icon: string, isOn: boolean]>>;

  // PartnerPage with ['Parceiros', 'people-outline', true] becomes an object with page
  // 'PartnerPage', name 'Parceiros', icon 'people-outline' and isOn true. Object.fromEntries
  // forgets the exact keys, so the cast names them again; it holds because each key is carried
  // over unchanged.
  return Object.fromEntries(Object.entries(features).map(([page, [name, icon, isOn]]) => [page, { page, name, icon, isOn }])) as Record<
    keyof typeof features,
    Feature
  >;
}

/**
 * A page's part of the address, '' for those that can't stand without an opener, and how its code is loaded. Reached by
 * its address, a page stands on the home page, as the tile opens it. One that needs no parameters names the page
 * `below` it for people to whom no tile leads there: then the tile of that page decides whether they may come.
 */
const page = <L>(segment: string, load: L, below?: string) => ({ segment, load, below });

/**
 * Every page, modal and popover that is opened by name. The compiler derives the parameters of each from its
 * `input()` signals, so a misspelt name or parameter doesn't build.
 */
export const PAGES = {
  LoginPage: page('login', () => import('./pages/login/login-page')),
  WelcomePage: page('welcome', () => import('./pages/welcome/welcome-page')),
  SignUpStepOnePage: page('signup.stepone', () => import('./pages/signup/signup-step-one-page')),
  SignUpStepTwoPage: page('signup.steptwo', () => import('./pages/signup/signup-step-two-page')),
  InvitationPage: page('', () => import('./pages/signup/invitation-page')),
  PendingCondoApprovalPage: page('', () => import('./pages/signup/pending-condo-approval-page')),
  AddNewCondoPage: page('', () => import('./pages/condo/new-condo/add-new-condo-page')),
  ResidenceWizardStepZeroPage: page('', () => import('./pages/condo/residence-wizard/residence-wizard-step-zero-page')),
  ResidenceWizardStepOnePage: page('', () => import('./pages/condo/residence-wizard/residence-wizard-step-one-page')),
  ResidenceWizardStepTwoPage: page('', () => import('./pages/condo/residence-wizard/residence-wizard-step-two-page')),
  ResidenceWizardStepThreePage: page('', () => import('./pages/condo/residence-wizard/residence-wizard-step-three-page')),
  DashboardPage: page('dashboard', () => import('./pages/dashboard/dashboard-page')),
  NotificationsPopover: page('notifications.popover', () => import('./pages/notifications.popover/notifications-popover')),
  AdvicesPage: page('advices', () => import('./pages/advices/advices-page')),
  AdviceOccurrencePage: page('advice.occurrence', () => import('./pages/occurrence/advice/advice-occurrence-page')),
  SettingsPage: page('settings', () => import('./pages/settings/settings-page')),
  UserPage: page('user', () => import('./pages/settings/user/user-page')),
  NotificationConfigModal: page('notification.config', () => import('./pages/settings/notification-config/notification-config-modal')),
  ChangePasswordPage: page('', () => import('./pages/settings/change-password/change-password-page')),
  ResetPasswordPage: page('', () => import('./pages/settings/reset-password/reset-password-page')),

  ResidencePage: page('', () => import('./pages/condo/residences/residence-page/residence-page')),
  ResidencePagePopover: page('', () => import('./pages/condo/residences/residence-page/residence-page-popover')),
  ResidencePickerModal: page('', () => import('./pages/condo/residence-picker/residence-picker-modal')),
  CreateResidenceModal: page('', () => import('./pages/condo/create-residence/create-residence-modal')),
  CreateUserModal: page('', () => import('./pages/condo/create-user/create-user-modal')),
  CondoResidencesPage: page('residences', () => import('./pages/condo/residences/condo-residences/condo-residences-page')),
  CondoResidenceDetailsPage: page('', () => import('./pages/condo/residences/condo-residence-details/condo-residence-details-page')),
  ModalResidenceConfig: page('modal-residence-config', () => import('./pages/condo/residences/residence-config/modal-residence-config')),
  CondoAdminPage: page('condo.admin', () => import('./pages/condo/condo.admin/condo-admin-page')),
  CondoAdminsPage: page('condo.admins', () => import('./pages/condo/condo.admin/condo-admins-page')),
  CondoConfigPage: page('condo.config', () => import('./pages/condo/condo.admin/condo-config-page')),
  CondoCustomLabelsPage: page('condo.custom-labels', () => import('./pages/condo/condo.admin/condo-custom-labels-page')),
  CondoListPage: page('condo.list', () => import('./pages/condo/condos/condo-list-page')),
  CondoUserPage: page('condo.user', () => import('./pages/condo/condo.user/condo-user-page')),
  CondoResidentsPage: page('residents', () => import('./pages/condo/residents/condo-residents-page')),
  CondoResidentDetailsPage: page('resident.details', () => import('./pages/condo/residents/condo-resident-details-page')),
  ModalResidentPicker: page('modal-resident-picker', () => import('./pages/condo/residents/resident-picker/modal-resident-picker')),

  CondoKeysPage: page('keys', () => import('./pages/condo/keys/condo-keys-page')),
  CreateKeyPage: page('create-key', () => import('./pages/condo/keys/create-key-page')),
  BorrowKeyPage: page('borrow-key', () => import('./pages/condo/keys/borrow-key-page')),
  ReturnKeyPage: page('return-key', () => import('./pages/condo/keys/return-key-page')),
  KeyHistoryPage: page('key-history', () => import('./pages/condo/keys/key-history-page')),

  CondoVehiclesPage: page('vehicles', () => import('./pages/condo/vehicles/condo-vehicles-page')),
  CondoPetsPage: page('pets', () => import('./pages/condo/pets/condo-pets-page')),
  CondoDependentsPage: page('dependents', () => import('./pages/condo/dependents/condo-dependents-page')),
  DependentDetailsPage: page('dependent.details', () => import('./pages/condo/dependents/dependent-details-page')),
  CreateDependentPage: page('create-dependent', () => import('./pages/modal/create-dependent/create-dependent-page')),
  CreatePetPage: page('create-pet', () => import('./pages/modal/create-pet/create-pet-page')),
  ModalCreateEmergencyContact: page(
    'modal-create-emergency-contact',
    () => import('./pages/modal/create-emergency-contact/modal-create-emergency-contact'),
  ),
  CreateVehiclePage: page('create-vehicle', () => import('./pages/modal/create-vehicle/create-vehicle-page')),

  CommentModalPage: page('modal-comment', () => import('./pages/modal/comments/comment-modal-page')),
  EditCommentComponent: page('edit-comment', () => import('./pages/modal/edit-comment/edit-comment.component')),
  LikersModal: page('modal.likers', () => import('./pages/modal/likers/likers-modal')),
  ShowDataViews: page('show-data-views', () => import('./pages/modal/data-views/show-data-views')),
  CloseOccurrenceComponent: page('close-occurrence', () => import('./pages/modal/close-occurrence/close-occurrence.component')),

  DeliveriesPage: page('deliveries', () => import('./pages/deliveries/deliveries-page')),
  GateDeliveryPage: page('gate.delivery', () => import('./pages/gate/gate-delivery-page')),
  GateNewDeliveryPage: page('gate.new.delivery', () => import('./pages/gate/gate-new-delivery-page'), 'GateDeliveryPage'),
  GateDeliveryConfig: page('gate.delivery.config', () => import('./pages/gate/gate-delivery-config')),
  CloseDeliveryPage: page('close.delivery', () => import('./pages/gate/close-delivery-page')),
  CloseQRCodeDeliveryPage: page('close.qrcode.delivery', () => import('./pages/gate/close-qrcode-delivery-page')),
  QRCodeScannerPage: page('qr-code-scanner', () => import('./pages/qr-code-scanner/qr-code-scanner-page')),
  CloseGenericPage: page('close.generic', () => import('./pages/gate/close-generic-page')),
  GateOccurrenceListPage: page('gate.occurrence.list', () => import('./pages/gate/gate-occurrence-list-page')),
  GateNewOccurrencePage: page('', () => import('./pages/gate/gate-new-occurrence-page')),
  GateNotebookPage: page('gate.notebook', () => import('./pages/gate/gate-notebook-page')),

  GateVisitorListPage: page('', () => import('./pages/contacts/gate-visitor-list-page')),
  NewCondoContactPage: page('', () => import('./pages/contacts/new-condo-contact-page')),
  CondoContactsPickerPage: page('', () => import('./pages/contacts/condo-contacts-picker-page')),
  ContactsPickerPage: page('', () => import('./pages/contacts/contacts-picker-page')),
  UserContactCreatorPage: page('', () => import('./pages/contacts/user-contact-creator-page')),

  VirtualKeyListPage: page('virtual-key-list', () => import('./pages/virtual-key/virtual-key-list-page')),
  VirtualKeyPage: page('virtual-key', () => import('./pages/virtual-key/virtual-key/virtual-key-page')),
  CreateVirtualKeyPage: page('create-virtual-key', () => import('./pages/virtual-key/create-virtual-key/create-virtual-key-page')),
  CamerasPage: page('cameras', () => import('./pages/cameras/cameras-page')),
  CameraDetailPage: page('camera-detail', () => import('./pages/cameras/camera-detail/camera-detail-page')),

  AccessLiberationPage: page('access-liberation', () => import('./pages/access-liberation/access-liberation-page')),
  CreateAccessLiberationPage: page(
    'create-access-liberation',
    () => import('./pages/occurrence/create-access-liberation/create-access-liberation-page'),
    'AccessLiberationPage',
  ),
  ResidentAccessLiberationConfig: page(
    'resident-access-liberation-config',
    () => import('./pages/occurrence/resident-access-liberation-config/resident-access-liberation-config'),
  ),
  GateChatListPage: page('gate-chat-list', () => import('./pages/gate-chat/gate-chat-list/gate-chat-list-page')),
  GateChatRoomPage: page('gate-chat-room', () => import('./pages/gate-chat/gate-chat-room/gate-chat-room-page')),
  ChatMessageInfoModal: page('', () => import('./pages/gate-chat/chat-message-info-modal')),
  GateAccessListPage: page('', () => import('./pages/accesses/gate-access-list-page')),
  GateNewAccessPage: page('', () => import('./pages/accesses/gate-new-access-page')),
  AccessHistoryModal: page('', () => import('./pages/accesses/access-history-modal')),

  GateAccessLiberationPage: page('gate.access.liberation', () => import('./pages/gate/gate-access-liberation-page')),
  GateAccessLiberationConfig: page('gate.access.liberation.config', () => import('./pages/gate/gate-access-liberation-config')),

  RequestDevicesPage: page('request.devices', () => import('./pages/access-devices/request-devices-page')),
  NewRequestDevicesPage: page('new-request.devices', () => import('./pages/access-devices/new-request-devices-page'), 'RequestDevicesPage'),
  HardwareEventsHistoryModal: page('', () => import('./pages/access-devices/hardware-events-history-modal')),
  GenerateQrcodePage: page('generate-qrcode', () => import('./pages/modal/generate-qrcode/generate-qrcode-page')),

  MyReservationsPage: page('my.reservations', () => import('./pages/reservations/my-reservations-page')),
  CreateReservationPage: page('', () => import('./pages/reservations/create-reservation-page')),

  PrivatesPage: page('privates', () => import('./pages/privates/privates-page')),
  PrivateOccurrencePage: page('private.occurrence', () => import('./pages/occurrence/private/private-occurrence-page')),
  PublicOccurrencePage: page('', () => import('./pages/occurrence/public/public-occurrence-page')),

  VotingsPage: page('votings', () => import('./pages/votings/votings-page')),
  VotingOccurrencePage: page('voting.occurrence', () => import('./pages/occurrence/voting/voting-occurrence-page')),

  ReservationHistoryPage: page('', () => import('./pages/reservations/reservation-history-page')),
  ReservationChecklistComponentPage: page(
    'reservation-checklist-component',
    () => import('./pages/reservations/reservation-checklist-component-page'),
  ),
  ReserveLocalPage: page('reserve.local', () => import('./pages/reservations/reserve-local-page'), 'MyReservationsPage'),
  ReserveLocalPopoverPage: page('reveserve.local.popover', () => import('./pages/reservations/reserve-local-popover-page')),
  LocalsListPage: page('locals.list', () => import('./pages/reservations/locals-list-page')),
  CreateLocalPage: page('create.local', () => import('./pages/reservations/create-local-page')),
  CondoReservationConfigModalPage: page(
    'condo-reservation-config-modal',
    () => import('./pages/reservations/condo-reservation-config-modal-page'),
  ),

  FinancialPage: page('financial', () => import('./pages/financial/financial-page')),
  CheckingAccountsPage: page('checking.accounts', () => import('./pages/financial/checking-accounts-page'), 'FinancialPage'),
  CreateCheckingAccountPage: page('create.checking.account', () => import('./pages/financial/create-checking-account-page')),
  FinanceSummaryPage: page('finance.summary', () => import('./pages/financial/finance-summary-page'), 'FinancialPage'),
  FinanceTransactionsPage: page('finance-transactions', () => import('./pages/financial/finance-transactions-page'), 'FinancialPage'),
  FinanceTransactionDetailsPage: page('finance.transaction.details', () => import('./pages/financial/finance-transaction-details-page')),
  CreateFinanceTransactionPage: page('create.finance.transaction', () => import('./pages/financial/create-finance-transaction-page')),
  CustomParamsPickerPage: page('custom.params.picker', () => import('./pages/modal/custom-params-picker/custom-params-picker-page')),
  FinanceReportsPage: page('finance.reports', () => import('./pages/financial/finance-reports-page'), 'FinancialPage'),
  FinanceReportsChartPage: page('finance.reports.chart', () => import('./pages/financial/finance-reports-chart-page')),
  SuppliersPage: page('suppliers', () => import('./pages/financial/suppliers-page'), 'FinancialPage'),
  CreateSupplierPage: page('', () => import('./pages/financial/create-supplier-page')),

  FaqPage: page('faq', () => import('./pages/faq/faq-page'), 'AboutPage'),
  FaqDetailsPage: page('faq.details', () => import('./pages/faq/faq-details-page')),
  AboutPage: page('about', () => import('./pages/about/about-page')),
  DocumentsPage: page('documents', () => import('./pages/documents/documents-page')),
  DocumentsDetailsPage: page('documents-details', () => import('./pages/documents/documents-details-page')),
  CondoFaqPage: page('condo-faq', () => import('./pages/condo-faq/condo-faq-page')),
  CreateCondoFaqPage: page('create-condo-faq', () => import('./pages/condo-faq/create-condo-faq-page')),
  CondoFaqDetailsPage: page('condo-faq-details', () => import('./pages/condo-faq/condo-faq-details-page')),
  PartnerPage: page('partner', () => import('./pages/partner/partner-page')),
  PartnerDetailsPage: page('partner.details', () => import('./pages/partner/partner-details-page')),

  ClassificadosPage: page('classificados', () => import('./pages/classificados/classificados-page')),
  ClassificadosFilterComponent: page('', () => import('./pages/classificados/classificados-filter.component')),
  ClassificadosPopoverPage: page('', () => import('./pages/classificados/classificados-popover-page')),
  ClassificadoDetailPage: page('classificado.detail', () => import('./pages/classificados/classificado-detail-page')),
  CreateClassificadoPage: page('create.classificado', () => import('./pages/classificados/create-classificado-page')),
  LostAndFoundsPage: page('lost-and-founds', () => import('./pages/lost-and-founds/lost-and-founds-page')),
  CreateLostAndFound: page('create-lost-and-found', () => import('./pages/lost-and-founds/create-lost-and-found')),
  CondoRatingLocalCard: page('condo-rating-local-card', () => import('./pages/rating/condo-rating-local-card')),
  CondoRatingLocalPage: page('condo-rating-local', () => import('./pages/rating/condo-rating-local-page')),
  ModalCreateCondoRatingLocal: page('', () => import('./pages/rating/modal-create-condo-rating-local')),
  ModalRateCondoRating: page('', () => import('./pages/rating/modal-rate-condo-rating')),
  CondoRatingDetails: page('', () => import('./pages/rating/condo-rating-details')),

  MaintenancePlanPage: page('maintenance-plan', () => import('./pages/maintenance/maintenance-plan-page')),
  CreateMaintenancePlanPage: page(
    'create-maintenance-plan',
    () => import('./pages/maintenance/create-maintenance-plan-page'),
    'MaintenancePlanPage',
  ),
  MaintenanceActionPage: page('maintenance-action', () => import('./pages/maintenance/maintenance-action-page')),
  CreateMaintenanceActionPage: page('create-maintenance-action', () => import('./pages/maintenance/create-maintenance-action-page')),
  MaintenanceActionSummaryPage: page('maintenance-action-summary', () => import('./pages/maintenance/maintenance-action-summary-page')),
  MaintenanceTaskPage: page('maintenance-task', () => import('./pages/maintenance/maintenance-task-page')),
  CreateMaintenanceTaskPage: page('create-maintenance-task', () => import('./pages/maintenance/create-maintenance-task-page')),
  MaintenanceTaskChecklistDetailsPage: page(
    'page-maintenance-task-checklist-details',
    () => import('./pages/maintenance/maintenance-task-checklist-details-page'),
  ),
  MaintenanceTicketPage: page('maintenance-ticket', () => import('./pages/maintenance/maintenance-ticket-page')),
  CreateMaintenanceTicketPage: page(
    'create-maintenance-ticket',
    () => import('./pages/maintenance/create-maintenance-ticket-page'),
    'MaintenanceTicketPage',
  ),
  MaintenanceTicketStatusPage: page('maintenance-ticket-status', () => import('./pages/maintenance/maintenance-ticket-status-page')),
  MaintenanceTicketHistoryPage: page('maintenance-ticket-history', () => import('./pages/maintenance/maintenance-ticket-history-page')),

  DateWheels: page('', () => import('./components/form/date-wheels')),
  MediaPlayerPage: page('media-player', () => import('./pages/modal/media-player/media-player-page')),
  SignatureModal: page('modal.signature', () => import('./pages/modal/signature/signature-modal')),
  PopoverListComponent: page('', () => import('./components/popover-list/popover-list.component')),
};

type AppPages = typeof PAGES;

declare module './core/page-table' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface Pages extends AppPages {}
}

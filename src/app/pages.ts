import { InputSignal, Type } from '@angular/core';

/**
 * Every page, modal and popover that is opened by name. The compiler derives the parameters of each from its
 * `input()` signals, so a misspelt name or parameter doesn't build.
 */
export const PAGES = {
  LoginPage: () => import('./pages/login/login-page'),
  WelcomePage: () => import('./pages/welcome/welcome-page'),
  SignUpStepOnePage: () => import('./pages/signup/signup-step-one-page'),
  SignUpStepTwoPage: () => import('./pages/signup/signup-step-two-page'),
  PendingCondoApprovalPage: () => import('./pages/signup/pending-condo-approval-page'),
  AddNewCondoPage: () => import('./pages/condo/new-condo/add-new-condo-page'),
  ResidenceWizardStepZeroPage: () => import('./pages/condo/residence-wizard/residence-wizard-step-zero-page'),
  ResidenceWizardStepOnePage: () => import('./pages/condo/residence-wizard/residence-wizard-step-one-page'),
  ResidenceWizardStepTwoPage: () => import('./pages/condo/residence-wizard/residence-wizard-step-two-page'),
  ResidenceWizardStepThreePage: () => import('./pages/condo/residence-wizard/residence-wizard-step-three-page'),
  DashboardPage: () => import('./pages/dashboard/dashboard-page'),
  NotificationsPopover: () => import('./pages/notifications.popover/notifications-popover'),
  AdvicesPage: () => import('./pages/advices/advices-page'),
  AdviceOccurrencePage: () => import('./pages/occurrence/advice/advice-occurrence-page'),
  SettingsPage: () => import('./pages/settings/settings-page'),
  UserPage: () => import('./pages/settings/user/user-page'),
  NotificationConfigModal: () => import('./pages/settings/notification-config/notification-config-modal'),
  ChangePasswordPage: () => import('./pages/settings/change-password/change-password-page'),
  ResetPasswordPage: () => import('./pages/settings/reset-password/reset-password-page'),

  ResidencePage: () => import('./pages/condo/residences/residence-page/residence-page'),
  ResidencePagePopover: () => import('./pages/condo/residences/residence-page/residence-page-popover'),
  ResidencePickerModal: () => import('./pages/condo/residence-picker/residence-picker-modal'),
  CreateResidenceModal: () => import('./pages/condo/create-residence/create-residence-modal'),
  CreateUserModal: () => import('./pages/condo/create-user/create-user-modal'),
  CondoResidencesPage: () => import('./pages/condo/residences/condo-residences/condo-residences-page'),
  CondoResidenceDetailsPage: () => import('./pages/condo/residences/condo-residence-details/condo-residence-details-page'),
  ModalResidenceConfig: () => import('./pages/condo/residences/residence-config/modal-residence-config'),
  ModalResidentPicker: () => import('./pages/condo/residents/resident-picker/modal-resident-picker'),

  CommentModalPage: () => import('./pages/modal/comments/comment-modal-page'),
  EditCommentComponent: () => import('./pages/modal/edit-comment/edit-comment.component'),
  LikersModal: () => import('./pages/modal/likers/likers-modal'),
  ShowDataViews: () => import('./pages/modal/data-views/show-data-views'),
  CloseOccurrenceComponent: () => import('./pages/modal/close-occurrence/close-occurrence.component'),

  PrivatesPage: () => import('./pages/privates/privates-page'),
  PrivateOccurrencePage: () => import('./pages/occurrence/private/private-occurrence-page'),
  PublicOccurrencePage: () => import('./pages/occurrence/public/public-occurrence-page'),

  DateWheels: () => import('./components/form/date-wheels'),
  MediaPlayerPage: () => import('./pages/modal/media-player/media-player-page'),
  SignatureModal: () => import('./pages/modal/signature/signature-modal'),
  PopoverListComponent: () => import('./components/popover-list/popover-list.component'),
};

export type PageName = keyof typeof PAGES;

/** For names that come from data: the page of a tile or of a notification may not be part of this build. */
export const pageExists = (name: string): boolean => Object.hasOwn(PAGES, name);

type PageOf<N extends PageName> = (typeof PAGES)[N] extends () => Promise<Record<N, Type<infer T>>> ? T : never;

/** The class of a page; its code comes on first use. */
export async function loadPage(name: PageName): Promise<Type<unknown>> {
  return ((await PAGES[name]()) as Record<string, Type<unknown>>)[name];
}

type Inputs<T> = {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  [K in keyof T as T[K] extends InputSignal<any> ? K : never]?: T[K] extends InputSignal<infer V> ? V : never;
};

/** The parameters that a page takes. */
export type PageParams<N extends PageName> = Inputs<PageOf<N>>;

/** What a page hands to its opener when it closes: the type of its `page = injectPage<Result>()`. */
export type PageResult<N extends PageName> = PageOf<N> extends { page: { close(result?: infer R): Promise<void> } } ? R : unknown;

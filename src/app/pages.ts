import { InputSignal, Type } from '@angular/core';

/** What the table knows of a page: its part of the address, and how its code is loaded on first use. */
const page = <T>(segment: string, load: () => Promise<Type<T>>) => ({ segment, load });

/**
 * Every page, modal and popover that is opened by name. The compiler derives the parameters of each from its
 * `input()` signals, so a misspelt name or parameter doesn't build.
 */
export const PAGES = {
  LoginPage: page('login', () => import('./pages/login/login-page').then((m) => m.LoginPage)),
  WelcomePage: page('welcome', () => import('./pages/welcome/welcome-page').then((m) => m.WelcomePage)),
  SignUpStepOnePage: page('signup.stepone', () => import('./pages/signup/signup-step-one-page').then((m) => m.SignUpStepOnePage)),
  SignUpStepTwoPage: page('signup.steptwo', () => import('./pages/signup/signup-step-two-page').then((m) => m.SignUpStepTwoPage)),
  PendingCondoApprovalPage: page('', () => import('./pages/signup/pending-condo-approval-page').then((m) => m.PendingCondoApprovalPage)),
  AddNewCondoPage: page('', () => import('./pages/condo/new-condo/add-new-condo-page').then((m) => m.AddNewCondoPage)),
  ResidenceWizardStepZeroPage: page('', () => import('./pages/condo/residence-wizard/residence-wizard-step-zero-page').then((m) => m.ResidenceWizardStepZeroPage)),
  ResidenceWizardStepOnePage: page('', () => import('./pages/condo/residence-wizard/residence-wizard-step-one-page').then((m) => m.ResidenceWizardStepOnePage)),
  ResidenceWizardStepTwoPage: page('', () => import('./pages/condo/residence-wizard/residence-wizard-step-two-page').then((m) => m.ResidenceWizardStepTwoPage)),
  ResidenceWizardStepThreePage: page('', () => import('./pages/condo/residence-wizard/residence-wizard-step-three-page').then((m) => m.ResidenceWizardStepThreePage)),
  DashboardPage: page('dashboard', () => import('./pages/dashboard/dashboard-page').then((m) => m.DashboardPage)),
  NotificationsPopover: page('notifications.popover', () => import('./pages/notifications.popover/notifications-popover').then((m) => m.NotificationsPopover)),
  AdvicesPage: page('advices', () => import('./pages/advices/advices-page').then((m) => m.AdvicesPage)),
  AdviceOccurrencePage: page('advice.occurrence', () => import('./pages/occurrence/advice/advice-occurrence-page').then((m) => m.AdviceOccurrencePage)),
  SettingsPage: page('settings', () => import('./pages/settings/settings-page').then((m) => m.SettingsPage)),
  UserPage: page('user', () => import('./pages/settings/user/user-page').then((m) => m.UserPage)),
  NotificationConfigModal: page('notification.config', () => import('./pages/settings/notification-config/notification-config-modal').then((m) => m.NotificationConfigModal)),
  ChangePasswordPage: page('', () => import('./pages/settings/change-password/change-password-page').then((m) => m.ChangePasswordPage)),
  ResetPasswordPage: page('', () => import('./pages/settings/reset-password/reset-password-page').then((m) => m.ResetPasswordPage)),

  ResidencePage: page('', () => import('./pages/condo/residences/residence-page/residence-page').then((m) => m.ResidencePage)),
  ResidencePagePopover: page('', () => import('./pages/condo/residences/residence-page/residence-page-popover').then((m) => m.ResidencePagePopover)),
  ResidencePickerModal: page('', () => import('./pages/condo/residence-picker/residence-picker-modal').then((m) => m.ResidencePickerModal)),
  CreateResidenceModal: page('', () => import('./pages/condo/create-residence/create-residence-modal').then((m) => m.CreateResidenceModal)),
  CreateUserModal: page('', () => import('./pages/condo/create-user/create-user-modal').then((m) => m.CreateUserModal)),
  CondoResidencesPage: page('residences', () => import('./pages/condo/residences/condo-residences/condo-residences-page').then((m) => m.CondoResidencesPage)),
  CondoResidenceDetailsPage: page('', () => import('./pages/condo/residences/condo-residence-details/condo-residence-details-page').then((m) => m.CondoResidenceDetailsPage)),
  ModalResidenceConfig: page('modal-residence-config', () => import('./pages/condo/residences/residence-config/modal-residence-config').then((m) => m.ModalResidenceConfig)),
  ModalResidentPicker: page('modal-resident-picker', () => import('./pages/condo/residents/resident-picker/modal-resident-picker').then((m) => m.ModalResidentPicker)),

  CommentModalPage: page('modal-comment', () => import('./pages/modal/comments/comment-modal-page').then((m) => m.CommentModalPage)),
  EditCommentComponent: page('edit-comment', () => import('./pages/modal/edit-comment/edit-comment.component').then((m) => m.EditCommentComponent)),
  LikersModal: page('modal.likers', () => import('./pages/modal/likers/likers-modal').then((m) => m.LikersModal)),
  ShowDataViews: page('show-data-views', () => import('./pages/modal/data-views/show-data-views').then((m) => m.ShowDataViews)),
  CloseOccurrenceComponent: page('close-occurrence', () => import('./pages/modal/close-occurrence/close-occurrence.component').then((m) => m.CloseOccurrenceComponent)),

  PrivatesPage: page('privates', () => import('./pages/privates/privates-page').then((m) => m.PrivatesPage)),
  PrivateOccurrencePage: page('private.occurrence', () => import('./pages/occurrence/private/private-occurrence-page').then((m) => m.PrivateOccurrencePage)),
  PublicOccurrencePage: page('', () => import('./pages/occurrence/public/public-occurrence-page').then((m) => m.PublicOccurrencePage)),

  DateWheels: page('', () => import('./components/form/date-wheels').then((m) => m.DateWheels)),
  MediaPlayerPage: page('media-player', () => import('./pages/modal/media-player/media-player-page').then((m) => m.MediaPlayerPage)),
  SignatureModal: page('modal.signature', () => import('./pages/modal/signature/signature-modal').then((m) => m.SignatureModal)),
  PopoverListComponent: page('', () => import('./components/popover-list/popover-list.component').then((m) => m.PopoverListComponent)),
};

export type PageName = keyof typeof PAGES;

/** For names that come from data: the page of a tile or of a notification may not be part of this build. */
export const pageExists = (name: string): boolean => Object.hasOwn(PAGES, name);

type PageOf<N extends PageName> = (typeof PAGES)[N] extends { load: () => Promise<Type<infer T>> } ? T : never;

type Inputs<T> = {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  [K in keyof T as T[K] extends InputSignal<any> ? K : never]?: T[K] extends InputSignal<infer V> ? V : never;
};

/** The parameters that a page takes. */
export type PageParams<N extends PageName> = Inputs<PageOf<N>>;

/** What a page hands to its opener when it closes: the type of its `page = injectPage<Result>()`. */
export type PageResult<N extends PageName> = PageOf<N> extends { page: { close(result?: infer R): Promise<void> } } ? R : unknown;

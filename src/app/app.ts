import { afterNextRender, Component, ElementRef, inject, viewChild } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonNav } from '@ionic/angular/ion-nav';
import { catchError, firstValueFrom, of, retry } from 'rxjs';
import { nextTry } from './device/connection';
import { keepFiles } from './device/kept-files';
import { showFormAccessoryBar } from './device/keyboard';
import { isInstalledApp } from './device/platform';
import { initialisePush, PushNotification } from './device/push';
import { hideSplash } from './device/splash';
import { styleStatusBar } from './device/status-bar';
import { AppError } from './models/app-error';
import { Condo } from './models/condo';
import { User } from './models/user';
import { answerOf, withTimeout } from './core/actions';
import { Address, keyInAddress } from './core/address';
import { BackButton } from './core/back-button';
import { ignoreSecondTaps } from './core/double-tap';
import { DefaultCondoService } from './services/default-condo.service';
import { AlertOptions, Dialogs } from './core/dialogs';
import { Alarm } from './services/alarm';
import { Entrance } from './services/entrance';
import { HttpService } from './core/http.service';
import { Navigation } from './core/navigation';
import { NotificationService } from './services/notification.service';
import { preloadOverlays } from './core/overlays';
import { hasUnsavedText } from './core/unsaved';
import { PushNotificationService } from './services/push-notification.service';
import { RoleWatch } from './services/role-watch';
import { SessionService } from './core/session.service';
import { UserService } from './services/user.service';

/** Milliseconds in which the first page has the connection and the processor to itself. */
const OVERLAYS_PAUSE = 1000;
/** Milliseconds between the tries to sign in while the service can't be reached. */
const FIRST_PAUSE = 2000;
const LONGEST_PAUSE = 30_000;

/** Another device has changed the password or deleted the account: no connection helps. */
const REFUSED: readonly string[] = [AppError.TYPES.INVALID_CREDENTIALS, AppError.TYPES.UNREGISTERED_USER];

type NotificationAction = () => Promise<void>;

@Component({
  selector: 'app-root',
  // By that id, the framework hides the pages from screen readers while something lies on top.
  imports: [IonApp, IonNav],
  template: `<ion-app><ion-nav #nav id="ion-view-container-root" [swipeGesture]="false" /></ion-app>`,
})
export class App {
  private readonly address = inject(Address);
  private readonly alarm = inject(Alarm);
  private readonly backButton = inject(BackButton);
  private readonly defaultCondo = inject(DefaultCondoService);
  private readonly dialogs = inject(Dialogs);
  private readonly entrance = inject(Entrance);
  private readonly http = inject(HttpService);
  private readonly navigation = inject(Navigation);
  private readonly notifications = inject(NotificationService);
  private readonly push = inject(PushNotificationService);
  private readonly roleWatch = inject(RoleWatch);
  private readonly session = inject(SessionService);
  private readonly users = inject(UserService);
  private readonly nav = viewChild.required<unknown, ElementRef<HTMLIonNavElement>>('nav', { read: ElementRef });

  /** Condo and action of a notification that was tapped while nobody was signed in. */
  private condoToRedirect = '';
  private openedNotificationAction?: NotificationAction;

  constructor() {
    afterNextRender(() => {
      this.navigation.attach(this.nav().nativeElement);
      this.address.attach(this.nav().nativeElement);
      void this.start();
    });
  }

  private async start(): Promise<void> {
    styleStatusBar();
    showFormAccessoryBar();
    if (isInstalledApp()) {
      initialisePush({
        authorization: () => this.http.createAuthorizationHeader().get('Authorization') ?? '',
        onReceived: (notification) => this.push.onPushNotificationReceived(notification),
        onOpened: (notification) => void this.openNotification(notification),
        onResumed: (wasLong) => this.push.catchUp(wasLong),
        onRefused: () => void this.entrance.endSession(),
        // A notification mustn't take people out of a conversation into another one.
        canOpen: ({ additionalData = {} }) =>
          additionalData['condo'] !== this.session.user?.defaultCondo?._id || (!!this.actionOf(additionalData) && !this.push.openChatRoom),
        isOnScreen: ({ additionalData = {} }) => this.push.isOnScreen(additionalData),
        placeOf: ({ additionalData = {} }) => this.session.nameElsewhere(String(additionalData['condo'])),
      });
    }
    this.backButton.listen();
    ignoreSecondTaps();
    this.roleWatch.start();
    this.alarm.start();
    // The key stays in the address until it is used: after a reload, the person goes on there.
    const activationKey = keyInAddress('activationKey');
    const invitation = keyInAddress('invitation');
    if (activationKey !== null) {
      await this.navigation.setRoot('ResetPasswordPage', { activationKey });
    } else if (invitation !== null) {
      await this.navigation.setRoot('InvitationPage', { activationKey: invitation });
    } else if (await this.isFirstAccess()) {
      await this.navigation.setRoot('WelcomePage');
    } else {
      await this.restoreSession();
    }
    hideSplash();
    setTimeout(() => {
      preloadOverlays();
      this.navigation.preload('DashboardPage', 'AdvicesPage', 'PrivatesPage', 'SettingsPage');
      keepFiles();
    }, OVERLAYS_PAUSE);
  }

  /** Whether the app was never opened on this device. Where that can't be told, people get the login page. */
  private async isFirstAccess(): Promise<boolean> {
    return this.session.loadNotFirstAccess().then(
      (notFirstAccess) => !notFirstAccess,
      () => false,
    );
  }

  private async restoreSession(): Promise<void> {
    try {
      await this.session.loadSessionFromLocalData();
    } catch {
      await this.failToLogin({
        title: 'Falha na leitura de seus dados no dispositivo',
        message: 'Verifique se as permissões de acesso ao armazenamento do dispositivo não estão bloqueadas para o Moradix.',
      });
      return;
    }
    if (this.hasSignIn) {
      await this.signInAgain();
    } else {
      await this.navigation.setRoot('LoginPage');
    }
  }

  private async signInAgain(): Promise<void> {
    this.navigation.preload('DashboardPage');
    const user = await this.readUser();
    if (user) {
      await this.enter(user);
    } else if (this.hasSignIn) {
      await this.failToLogin({
        title: 'Falha na recuperação de seus dados',
        message: 'Não foi possível atualizar seus dados no dispositivo, verifique sua conexão e tente novamente.',
      });
      void this.keepTrying();
    }
  }

  private get hasSignIn(): boolean {
    return !!(this.session.authorizationHeader || this.session.token);
  }

  /** The signed-in person, or nothing while the service can't be reached. */
  private async readUser(): Promise<User | undefined> {
    try {
      const user = await answerOf(this.users.getMe());
      this.returnToCondo(user);
      await this.redirectToTappedCondo(user);
      return user;
    } catch (failure) {
      if (REFUSED.includes(AppError.build(failure).type)) {
        await this.entrance.endSession();
      }
      return undefined;
    }
  }

  /** Signs in as soon as the connection is back, unless the person types another sign-in meanwhile. */
  private async keepTrying(): Promise<void> {
    const isWaiting = async () => this.hasSignIn && (await this.navigation.isActive('LoginPage')) && !hasUnsavedText();
    for (let pause = FIRST_PAUSE; await isWaiting(); pause = Math.min(pause * 2, LONGEST_PAUSE)) {
      await nextTry(pause);
      const user = (await isWaiting()) && (await this.readUser());
      if (user && (await isWaiting())) {
        // Closes the alert.
        await this.navigation.popToRoot();
        await this.enter(user);
      }
    }
  }

  private async enter(user: User): Promise<void> {
    if (!user.isFullyRegistered()) {
      // The pages of the registration lead back to it.
      await this.navigation.setRoot('LoginPage');
    }
    this.session.token = user.token;
    await this.entrance.enter(
      user,
      withTimeout(this.notifications.getMyNotifications(), 15_000).pipe(
        retry(3),
        catchError(() => of([])),
      ),
    );
    if (await this.navigation.isActive('DashboardPage')) {
      hideSplash();
      await this.openedNotificationAction?.();
    }
  }

  private async failToLogin(alert: AlertOptions): Promise<void> {
    await this.navigation.setRoot('LoginPage');
    hideSplash();
    await this.dialogs.alert(alert);
  }

  /** A page that is reloaded shows the same condo again: what people go on writing there belongs to it. */
  private returnToCondo(user: User): void {
    const { condo: id = '' } = this.address;
    const condo = user.approvedCondo(id);
    if (condo) {
      user.changeDefaultCondo(condo);
    } else if (id) {
      this.address.asked.set([]);
    }
  }

  private async redirectToTappedCondo(user: User): Promise<void> {
    if (!this.condoToRedirect || !user.defaultCondo || user.defaultCondo._id === this.condoToRedirect) {
      return;
    }
    const condo = user.approvedCondo(this.condoToRedirect);
    if (condo) {
      user.changeDefaultCondo(condo);
      await firstValueFrom(this.users.changeUserDefaultCondo(user._id, condo._id));
    } else {
      // Its page belongs to a condo that the person has left.
      this.openedNotificationAction = () => this.refuseForeignCondo();
    }
    this.condoToRedirect = '';
  }

  private async openNotification({ additionalData = {} }: PushNotification): Promise<void> {
    const condoId = String(additionalData['condo'] ?? '');
    const action = this.actionOf(additionalData);
    const { user } = this.session;
    if (!user?.defaultCondo) {
      this.condoToRedirect = condoId;
      this.openedNotificationAction = action;
    } else if (user.defaultCondo._id === condoId) {
      await action?.();
    } else {
      const condo = await this.defaultCondo.find(condoId);
      if (!condo) {
        await this.refuseForeignCondo();
      } else if (!hasUnsavedText() || (await this.confirmLoss(condo))) {
        await this.defaultCondo.changeDefaultCondo(this.session.user!, condo, async () => {
          // The open pages belong to the condo that was left: what is written there would land in this one.
          await this.navigation.popToRoot();
          await action?.();
        });
      }
    }
  }

  /** What a tap on a notification opens, by its type. */
  private actionOf({ type, chatRoom }: Record<string, unknown>): NotificationAction | undefined {
    if (type !== 'CHAT-NEW-MESSAGE') {
      return undefined;
    }
    return async () => {
      if (!(await this.navigation.isActive('GateChatRoomPage'))) {
        await this.navigation.pushByName('GateChatRoomPage', { chatRoom });
      }
    };
  }

  private confirmLoss({ name }: Condo): Promise<boolean> {
    return this.dialogs.confirm({
      title: `Ir para ${name}?`,
      message: 'O que você está escrevendo ainda não foi salvo e será perdido.',
      no: 'Continuar aqui',
      yes: 'Ir',
    });
  }

  private refuseForeignCondo(): Promise<void> {
    return this.dialogs.alert({ title: 'Ops...', message: 'Você não pertence ao condomínio desta notificação.' });
  }
}

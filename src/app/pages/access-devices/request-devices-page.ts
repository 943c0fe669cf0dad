/*
 * Shows a condo's device requests and lets a person ask for devices or settle a pending request. A
 * decision runs from showActionSheet through decide, which asks for the reason, to send, which
 * calls the service. What is offered and which endpoint is used both hang on whether the user is a
 * worker, so the button list and send have to change together. The signal `sending` and the field
 * `unsent` carry the state of a decision between tries.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { AddButton } from '@app/components/add-button/add-button';
import { FeedFrame } from '@app/components/feed/feed-frame';
import { DaySteps } from '@app/components/form/day-steps';
import { SelectField } from '@app/components/form/select-field';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { Search } from '@app/components/search/search';
import { Actions } from '@app/core/actions';
import { Dialogs, SheetButton } from '@app/core/dialogs';
import { injectPage, Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { DeviceRequest } from '@app/models/device-request';
import { devicesFor } from '@app/models/device-type';
import { idOf } from '@app/models/entity';
import { isManager, isStaff, isWorker } from '@app/models/user';
import { ResidenceField } from '@app/pages/condo/residence-picker/residence-field';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { AccessDevicesService } from '@app/services/access-devices.service';
import { readWhileOpen } from '@app/services/notification-badges';
import { PushNotificationService } from '@app/services/push-notification.service';
import { ResidencePrompt } from '@app/services/residence-prompt';
import { DeviceRequestCard } from './device-request-card';
import { DeviceRequests } from './device-requests';

const STATUSES = [
  { value: '', label: 'Todos' },
  { value: 'PENDING', label: 'Pendentes' },
  { value: 'APPROVED', label: 'Aprovadas' },
  { value: 'CANCELED', label: 'Canceladas' },
  { value: 'REJECTED', label: 'Recusadas' },
];

/** What can become of a pending request. One that isn't approved needs a reason: `verb` asks for it. */
const DECISIONS = {
  approve: { text: 'Aprovar solicitação', icon: 'thumbs-up-outline', verb: '' },
  reject: { text: 'Recusar solicitação', icon: 'thumbs-down-outline', verb: 'Recusar' },
  cancel: { text: 'Cancelar solicitação', icon: 'close-circle-outline', verb: 'Cancelar' },
} as const;
/**
 * Derived from the keys above, so a new entry there becomes a valid decision at once. The key
 * itself is passed to updateStatusRequest, which makes renaming one a change to what the service
 * is sent.
 */
type Decision = keyof typeof DECISIONS;

/** What residents have asked for to open the condo's doors and gates with. The staff decide. */
@Component({
  selector: 'request-devices-page',
  imports: [
    AddButton,
    CustomLabelsPipe,
    DaySteps,
    DeviceRequestCard,
    FeedFrame,
    Header,
    IonButton,
    IonContent,
    IonIcon,
    ReactiveFormsModule,
    ResidenceField,
    Search,
    SelectField,
  ],
  templateUrl: './request-devices-page.html',
  styles: `
    app-search {
      display: block;
      margin-bottom: var(--app-space-4);
    }
    .muted {
      margin: var(--app-space-4);
    }
  `,
})
export class RequestDevicesPage {
  readonly page = injectPage();

  private readonly accessDevices = inject(AccessDevicesService);
  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly push = inject(PushNotificationService);
  private readonly residencePrompt = inject(ResidencePrompt);
  /**
   * Read once when the page is built. The assertion presumes that somebody is signed in by then.
   */
  private readonly user = inject(SessionService).user!;
  /**
   * Decides three things below: whether the residence prompt is skipped, which buttons the sheet
   * has and which service call settles a request.
   */
  private readonly isWorker = isWorker(this.user);
  protected readonly isManager = isManager(this.user);

  protected readonly statuses = STATUSES;
  /**
   * Has to stay above `canAsk`: field initialisers run in order, and that one reads the condo from
   * here straight away.
   */
  protected readonly requests = new DeviceRequests();
  /** Without hardware at its doors, a condo has no devices to hand out. */
  protected readonly canAsk = devicesFor(this.requests.condo).length > 0;
  /** The request whose decision is on its way. */
  protected readonly sending = signal('');
  /** The reason of a decision that didn't get through, for the next try. */
  private unsent = { request: '', reason: '' };
  /**
   * Notifications of other kinds, or of another condo the person belongs to, are left out and so
   * never reach readWhileOpen.
   */
  private readonly news = computed(() =>
    this.push.allNotifications.filter((one) => one.isDeviceRequestNotification() && one.isFromCondo(this.requests.condo._id)),
  );

  constructor() {
    readWhileOpen(this.news);
  }

  /** Loads on the way back from the form, too. */
  ionViewWillEnter(): void {
    void this.requests.load();
  }

  protected async openLocalsPage(): Promise<void> {
    // For a worker the first operand is already true, so the residence prompt isn't even called.
    // For anybody else a truthy answer from it ends the method here.
    if (this.isWorker || !(await this.residencePrompt.showBefore('NewRequestDevicesPage'))) {
      // The filter is reset only after a truthy answer from the form. Whoever backs out with
      // nothing keeps the filter they had.
      if (await this.navigation.ask('NewRequestDevicesPage')) {
        await this.requests.resetFilter();
      }
    }
  }

  /**
   * A request that has been settled can't be changed by anybody. While it is pending, its author
   * and the staff may; one without `createdBy` matches no author and is left to the staff.
   */
  protected canChange({ createdBy, status }: DeviceRequest): boolean {
    return status === 'PENDING' && (createdBy?._id === this.user._id || isStaff(this.user));
  }

  protected showActionSheet(request: DeviceRequest): void {
    // `void` keeps the promise from being returned to the sheet: the decision goes on by itself,
    // with its own prompt and messages.
    const decision = (name: Decision): SheetButton => ({ ...DECISIONS[name], handler: () => void this.decide(name, request) });
    const edit = () => void this.navigation.push('NewRequestDevicesPage', { request });
    // A worker gets four buttons, anybody else two, because `this.isWorker && …` leaves `false` in
    // the place of the others.
    void this.dialogs.sheet({
      buttons: [
        this.isWorker && decision('approve'),
        this.isWorker && decision('reject'),
        decision('cancel'),
        { text: 'Editar solicitação', icon: 'create-outline', handler: edit },
      ],
      cancel: 'Cancelar',
    });
  }

  private async decide(decision: Decision, request: DeviceRequest): Promise<void> {
    const { text, verb } = DECISIONS[decision];
    // A reason comes back only for the request it was written for, whichever decision is chosen
    // this time. If rejecting A failed, cancelling A starts with the same text, while B starts
    // blank.
    const value = this.unsent.request === request._id ? this.unsent.reason : '';
    const reason = await this.dialogs.prompt({ title: text, placeholder: 'informe o motivo', value, submit: 'Continuar' });
    // Three ways out: a blank reason stops a rejection or cancellation with an alert, `undefined`
    // ends the method silently, and everything else is sent. An approval may therefore go without
    // a reason.
    if (reason === '' && verb) {
      await this.dialogs.alert({ title: 'Ops...', message: `Para ${verb}, uma observação é obrigatoria!` });
    } else if (reason !== undefined) {
      await this.send(decision, request, reason);
    }
  }

  private async send(decision: Decision, request: DeviceRequest, reason: string): Promise<void> {
    const condo = this.requests.condo._id;
    this.sending.set(request._id);
    const { done } = await this.actions.run({
      // The second call doesn't take `decision`: it can only cancel. That holds because the sheet
      // offers non-workers no other decision; another button for them would need a call of its
      // own.
      request: () =>
        this.isWorker
          ? this.accessDevices.updateStatusRequest(condo, request._id, decision, reason)
          : this.accessDevices.updateStatusResidenceCanceled(condo, idOf(request.residence), request._id, reason),
      timeout: 0,
      failure: () => ({ message: 'Não foi possível atualizar a solicitação, verifique sua conexão e tente novamente' }),
    });
    this.sending.set('');
    // Replaced after each try. Success blanks the id, so the reason left beside it belongs to no
    // request; failure keeps both for decide to offer again.
    this.unsent = { request: done ? '' : request._id, reason };
    if (done && this.isWorker) {
      await this.page.close();
    } else if (done) {
      // Can be fixed, as cancelling is the only decision that gets here. With the status no longer
      // pending, canChange refuses the request from now on, without loading the list again.
      request.status = 'CANCELED';
    }
  }
}

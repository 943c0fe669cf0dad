/*
 * Lists the bookings of a condo between two days, by status, and lets them be approved, canceled,
 * checked in or out, and put into a report. The filter fields don't act by themselves: a new load
 * copies them into `days` and `query`, and later pages, the filter message and the report go by
 * these copies. The first days are set on init, from the `day` input or from the notifications,
 * before entering the page starts the load. Answers to a booking run through `settle`, which then
 * brings the list up to date; checks are written by a modal that works on the same booking object.
 */
import { Component, computed, effect, inject, input, OnInit, signal, untracked, viewChild } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { isInvalid } from '@app/components/form/errors';
import { DaySteps } from '@app/components/form/day-steps';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { ListFrame } from '@app/components/list/list-frame';
import { PopoverItem } from '@app/components/popover-list/popover-list.component';
import { Actions } from '@app/core/actions';
import { onNewDay } from '@app/core/clock';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { follow } from '@app/core/events';
import { Navigation } from '@app/core/navigation';
import { PagedList } from '@app/core/paged-list';
import { PdfExport } from '@app/core/pdf-export';
import { SessionService } from '@app/core/session.service';
import { ResponseError } from '@app/models/app-error';
import { idOf } from '@app/models/entity';
import { Notification } from '@app/models/notification';
import { Reservation } from '@app/models/reservation';
import { isManager } from '@app/models/user';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { NotificationBadges } from '@app/services/notification-badges';
import { ReportService, ReservationReportData } from '@app/services/report.service';
import { ReservationService } from '@app/services/reservation.service';
import { DAY, dayIn } from '@app/util/dates';
import dayjs from '@app/util/dayjs';
import { Query } from '@app/util/query';
import { NAME, UNIT } from '@app/util/selections';
import { fineWarning } from './fine-warning';
import type { CheckType } from './reservation-checklist-component-page';
import { ReservationCard } from './reservation-card';

/**
 * A function and not a shared constant, because each status needs a control of its own.
 */
const ticked = () => new FormControl(true, { nonNullable: true });

/** The bookings of the condo's common areas, for those who look after them. */
@Component({
  selector: 'reservation-history-page',
  imports: [
    CustomLabelsPipe,
    DaySteps,
    Header,
    IonButton,
    IonCard,
    IonCheckbox,
    IonContent,
    IonIcon,
    ListFrame,
    ReactiveFormsModule,
    ReservationCard,
  ],
  templateUrl: './reservation-history-page.html',
  styleUrl: './reservation-history-page.scss',
})
export class ReservationHistoryPage implements OnInit {
  readonly notifications = input<Notification[]>([]);
  /** The clock time of a booking, to begin with its day. */
  readonly day = input<string>();

  private readonly actions = inject(Actions);
  private readonly condo = injectCondo();
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly pdf = inject(PdfExport);
  private readonly reports = inject(ReportService);
  private readonly service = inject(ReservationService);
  private readonly user = inject(SessionService).user;
  private readonly content = viewChild.required(IonContent);

  /**
   * Days are held as text in the format DAY, which is why they can be compared with `===` when a
   * new day begins.
   */
  protected readonly initialDate = new FormControl(dayjs().format(DAY), { nonNullable: true });
  protected readonly finalDate = new FormControl(dayjs().format(DAY), { nonNullable: true });
  /** Bookings can be made far ahead. */
  protected readonly latestDate = dayjs().add(10, 'year').endOf('year').format(DAY);
  /**
   * One ticked status is enough; with all of them off, the group gets the error `none`. This
   * matters because `buildQuery` leaves out the status condition when nothing is ticked, which
   * would bring bookings of every status instead of no bookings.
   */
  protected readonly statuses = new FormGroup(
    { APPROVED: ticked(), CANCELED: ticked(), CANCELED_WITH_PENALTY: ticked(), PENDING: ticked(), DONE: ticked() },
    ({ value }) => (Object.values(value).includes(true) ? null : { none: true }),
  );
  protected readonly filterIsDisabled = isInvalid(this.statuses);
  protected readonly showFilter = signal(false);
  protected readonly filterMessage = signal('');

  private query: Query = {};
  /** The days of the query. The fields may show others by now. */
  private days: [first: string, last: string] = ['', ''];
  /**
   * Fetches one page at a time. `query` is kept between the calls so that page 2 belongs to the
   * same days and statuses as page 1, even if somebody has touched the fields in between.
   */
  protected readonly list = new PagedList<Reservation>(({ page, limit }) => {
    // What is changed in the filter meanwhile counts from the next load on.
    if (!this.list.status.isSuccess()) {
      // `days` and `query` are set together, so that the message and the report name the days that
      // were asked for.
      this.days = [this.initialDate.value, this.finalDate.value];
      this.query = this.buildQuery(...this.days);
    }
    return this.service.getReservations(this.condo._id, { ...this.query, $page: page, $limit: limit });
  });
  /** The service sends them by their end. */
  protected readonly reservations = computed(() => [...this.list.items()].sort((a, b) => b.startDate.localeCompare(a.startDate)));
  protected readonly badges = new NotificationBadges(this.notifications, this.list, () => false);

  constructor() {
    // Whoever leaves the bookings of today open finds those of the new day in the morning.
    onNewDay((_today, former) => {
      // Both fields have to show the day that is over. Anyone who chose another range, even one
      // that includes this day, keeps it.
      if (this.initialDate.value === former && this.finalDate.value === former) {
        this.setTodayDate();
        void this.list.refresh();
      }
    });
    follow(this.list, 'RESERVATIONS-CHANGED');
    // Follows the status of the list. The items are read untracked, so that a change of the items
    // alone doesn't open or close the filter against the person's choice. `days` is a plain field
    // that triggers nothing; it is already filled here, because the request that led to the
    // success has set it.
    effect(() => {
      if (this.list.status.isSuccess()) {
        // Without bookings, the next thing to do is to look at other days.
        this.showFilter.set(!untracked(this.list.items).length);
        const [from, to] = this.days.map((day) => dayjs(day).format('DD/MM/YY'));
        this.filterMessage.set(`Filtrado de ${from} até ${to}`);
      }
    });
  }

  /**
   * Comes before `ionViewWillEnter`, so the first load already uses these days. A given day wins
   * over the notifications; for people who aren't managers and have no given day, the fields stay
   * on today.
   */
  ngOnInit(): void {
    const day = this.day();
    if (day) {
      this.showDays([day]);
    } else if (isManager(this.user)) {
      this.showNews();
    }
  }

  ionViewWillEnter(): void {
    // Ionic calls this on each return to the page too. A list that is already there isn't loaded
    // again, and a refresh under way isn't disturbed.
    if (!this.list.status.isSuccess() && !this.list.status.isRefreshing()) {
      void this.loadFirst();
    }
  }

  /** A counter leads to what it counts; the gate and the janitors first look for the areas that they hand over today. */
  private async loadFirst(): Promise<void> {
    await this.list.load();
    // Looks a second time only if the first load worked and found nothing. A day that was asked
    // for is kept even if it is empty, and after a failure nothing else is tried.
    if (this.list.status.isSuccess() && !this.list.items().length && !this.day() && this.notifications().length) {
      this.showNews();
      await this.list.load();
    }
  }

  /** From today, or the first of the bookings that are new, to the last of these. */
  private showNews(): void {
    // Notifications without a booking or start drop out, as `flatMap` gets an empty array for
    // them. If today is the 3rd and new bookings start on the 5th and 9th, the range is 3rd to
    // 9th; with another on the 1st, it is 1st to 9th.
    this.showDays([this.initialDate.value, ...this.notifications().flatMap(({ reservation }): string[] => reservation?.startDate ?? [])]);
  }

  private showDays(times: string[]): void {
    // Cuts the times down to their day and sorts them as text. A single time gives the same first
    // and last day. The list must not be empty, or there would be no day to set.
    const days = times.map((time) => time.slice(0, DAY.length)).sort();
    this.initialDate.setValue(days[0]);
    this.finalDate.setValue(days.at(-1)!);
  }

  ionViewDidEnter(): void {
    // Areas are handed over where the connection may be bad.
    this.navigation.preload('ReservationChecklistComponentPage', 'SignatureModal');
  }

  /**
   * Covers both days in full, from the start of the first to the last millisecond of the last,
   * converted to UTC. Where local time is three hours behind UTC, the 9th runs from 03:00 UTC on
   * the 9th to 02:59:59.999 UTC on the 10th.
   */
  private buildQuery(first: string, last: string): Query {
    // Keeps the codes of the ticked boxes: with only PENDING and DONE on, the result is
    // ['PENDING', 'DONE']. If it is empty, its length 0 spreads to nothing below and the query has
    // no `status`.
    const statuses = Object.entries(this.statuses.getRawValue()).flatMap(([code, isShown]) => (isShown ? [code] : []));
    return {
      $populate: [
        { path: 'reservationLocal', select: 'name checklist penalties' },
        UNIT,
        { path: 'canceledBy', select: NAME },
        { path: 'createdBy', select: NAME },
      ],
      startDate: {
        $gte: dayjs(first).startOf('day').toISOString(),
        $lte: dayjs(last).endOf('day').toISOString(),
      },
      $sort: '-endDate',
      ...(statuses.length && { status: { $in: statuses } }),
    };
  }

  protected async toggleFilter(): Promise<void> {
    // Before opening, waits until the content has scrolled to the top; closing leaves the position
    // alone.
    if (!this.showFilter()) {
      await this.content().scrollToTop();
    }
    this.showFilter.update((isShown) => !isShown);
  }

  /** Takes the whole month that lies so many months after the one of the first day. */
  protected moveMonth(months: number): void {
    // Goes by the first field alone; the last day of the former range plays no part. From 31
    // March, 1 gives 1 to 30 April, -1 gives the whole of February and 0 the whole of March. Only
    // the fields change, nothing is loaded here.
    const month = dayjs(this.initialDate.value).startOf('month').add(months, 'month');
    this.initialDate.setValue(month.format(DAY));
    this.finalDate.setValue(month.endOf('month').format(DAY));
  }

  protected setTodayDate(): void {
    this.initialDate.setValue(dayjs().format(DAY));
    // Copied from the first field instead of asking the clock again, so that both are equal even
    // at midnight.
    this.finalDate.setValue(this.initialDate.value);
  }

  protected openPopover(event: Event): void {
    const report = new PopoverItem('Gerar relatório', () => void this.generateReport());
    void this.navigation.openPopover('PopoverListComponent', event, { popoverItems: [report] });
    // Called as soon as the menu is asked for, ahead of the choice of the report.
    this.pdf.prepare();
  }

  private generateReport(): Promise<void> {
    // Taken from the last query and not from the tick boxes, so that the report fits the bookings
    // listed. Before the first load, or when no status was ticked, there is no such condition and
    // `statuses` is undefined.
    const { $in: statuses } = (this.query['status'] ?? {}) as { $in?: string[] };
    // Holds just the bookings loaded so far; `!hasMore()` tells the report whether these are all
    // of them.
    const data = new ReservationReportData(...this.days, this.reservations(), this.condo.name, !this.list.hasMore(), statuses);
    return this.pdf.offer('Reservas', 'Processando...', () => this.reports.buildReservationReport(data), {
      title: 'Ops...',
      buttons: ['OK'],
    });
  }

  protected async showActionSheet(reservation: Reservation): Promise<void> {
    // A request stays new until somebody has answered it: the page finds its day, and the tile counts it.
    if (!reservation.isPending()) {
      this.badges.readNotifications(reservation);
    }
    const { user } = this;
    // Requires a residence in addition to the role: an admin or owner without one doesn't get the
    // entry for a private occurrence.
    const manages = !!user && user.hasResidence() && (user.isAdmin() || user.isOwner());
    // Without its area, a booking can't be named to the service.
    const hasLocal = !!idOf(reservation.reservationLocal);
    // Entries whose condition fails stand in the list as a falsy value instead of a button.
    // Approving needs a pending booking, while canceling is offered for whatever isn't canceled
    // yet.
    await this.dialogs.sheet({
      buttons: [
        hasLocal &&
          reservation.isPending() && {
            text: 'Aprovar reserva',
            icon: 'checkmark-circle-outline',
            handler: () => void this.approveReservation(reservation),
          },
        hasLocal &&
          !reservation.isCanceled() && {
            text: 'Cancelar reserva',
            icon: 'trash-outline',
            role: 'destructive',
            handler: () => void this.cancelReservation(reservation),
          },
        manages &&
          !!reservation.createdBy && {
            text: 'Criar ocorrência privada para o locatário',
            icon: 'lock-closed-outline',
            handler: () =>
              void this.navigation.push('PrivateOccurrencePage', { viewers: { users: [reservation.createdBy], residences: [] } }),
          },
        hasLocal && { text: 'Check-in', icon: 'log-in-outline', handler: () => void this.showChecklist(reservation, 'CHECK-IN') },
        hasLocal && { text: 'Check-out', icon: 'log-out-outline', handler: () => void this.showChecklist(reservation, 'CHECK-OUT') },
      ],
      cancel: 'Fechar',
    });
  }

  private approveReservation(reservation: Reservation): Promise<void> {
    return this.settle(reservation, 'approveReservation', 'aprovar', 'Aprovando reserva...');
  }

  private cancelReservation(reservation: Reservation): Promise<void> {
    return this.settle(reservation, 'cancelReservation', 'cancelar', 'Cancelando reserva...');
  }

  /**
   * Common path of approving and canceling: confirm, send, then update the list. `request` is the
   * name of the service method; `verb` goes into the texts, so 'aprovar' becomes the title
   * "Aprovar reserva". After a refusal by the service the list is refreshed; after another kind of
   * error it stays as it is.
   */
  private async settle(
    reservation: Reservation,
    request: 'approveReservation' | 'cancelReservation',
    verb: string,
    loading: string,
  ): Promise<void> {
    const { _id, reservationLocal, localName, createdBy, unit, status } = reservation;
    // Precedes the question in the message, and is empty for an approval.
    const warning = request === 'cancelReservation' ? fineWarning(reservation, this.user, this.condo) : '';
    // Leaves out what is missing, dash included: "Ana - 101" with both parts, "101" without a
    // first name.
    const renter = [createdBy?.firstName, unit].filter(Boolean).join(' - ');
    const outcome = await this.actions.run({
      confirm: {
        title: `${verb[0].toUpperCase()}${verb.slice(1)} reserva`,
        message: `${warning}Deseja realmente ${verb} a reserva de ${localName}, realizada por ${renter}?`,
        destructive: request === 'cancelReservation',
      },
      loading,
      request: () => this.service[request](this.condo._id, idOf(reservationLocal), _id, status),
      timeout: 0,
      failure: ({ message }) => message || `Não foi possível ${verb} essa reserva. Tente novamente`,
      failureDuration: 3000,
    });
    if (outcome.done) {
      // The booking has its answer now, so notifications that were left unread while it was
      // pending can be marked as read.
      this.badges.readNotifications({ _id });
      await this.list.load();
    } else if (outcome.error instanceof ResponseError) {
      // A colleague may have been faster.
      await this.list.refresh();
    }
  }

  /**
   * Opens the checklist if there is a check to show or if one may be recorded. For a booking on
   * the 10th, the difference is 2 days on the 8th, which is too early, and 1 on the 9th, which is
   * allowed. Being early holds back approved bookings only; a pending one is refused on any day.
   */
  private async showChecklist(reservation: Reservation, type: CheckType): Promise<void> {
    const check = type === 'CHECK-IN' ? 'checkIn' : 'checkOut';
    // Keys are often handed over on the evening before.
    const isAhead = dayjs(reservation.startDate.slice(0, DAY.length)).diff(dayIn(this.condo.timeZone), 'day') > 1;
    // The check is fetched anew before it is shown, and the modal stays closed if that fails.
    if (reservation[check]?.checkedAt) {
      const outcome = await this.actions.run({
        loading: '',
        request: () => this.service.getCheck(this.condo._id, reservation, check),
        failure: () => 'Não foi possível obter os dados desta reserva. Verifique sua conexão e tente novamente.',
      });
      if (!outcome.done) {
        return;
      }
      // The modal reads the check from the booking it is given, so the fetched one has to be in
      // place before it opens.
      reservation[check] = outcome.value;
    } else if (reservation.isPending() || (isAhead && reservation.isApproved())) {
      void this.dialogs.failure(`O ${type.toLowerCase()} só pode ser registrado a partir da véspera da reserva, depois de aprovada`);
      return;
    }
    // Receives the very object of the list, not a copy, and writes a newly recorded check into it.
    await this.navigation.openModal('ReservationChecklistComponentPage', { reservation, type, condo: this.condo });
  }
}

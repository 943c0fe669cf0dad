/*
 * Books a period of one area. Loading fetches the area together with the bookings that hold its
 * periods and builds a BookableDays from both; the free periods are computed from that and the
 * selected day, so fresh data changes them by itself. confirmReservation() checks day, period,
 * residence and agreement before it sends anything. If the booking doesn't succeed, the data is
 * loaded again, and a period that was taken meanwhile has to be replaced by another.
 */
import { Component, computed, effect, inject, input, OnInit, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { forkJoin, map, Observable } from 'rxjs';
import { CalendarComponent } from '@app/components/calendar/calendar.component';
import { Fact } from '@app/components/facts/fact';
import { Files } from '@app/components/files/files';
import { PickField } from '@app/components/form/pick-field';
import { SelectField } from '@app/components/form/select-field';
import { TextArea } from '@app/components/form/text-area';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { PageState } from '@app/components/list/page-state';
import { Actions } from '@app/core/actions';
import { onNewDay } from '@app/core/clock';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { Draft } from '@app/core/draft';
import { follow } from '@app/core/events';
import { Loaded } from '@app/core/loaded';
import { orFound } from '@app/core/lost-answer';
import { injectPage, Navigation } from '@app/core/navigation';
import { Once } from '@app/core/once';
import { SessionService } from '@app/core/session.service';
import { idOf } from '@app/models/entity';
import { Reservation } from '@app/models/reservation';
import { ReservationPeriod } from '@app/models/reservation-local';
import { isStaff } from '@app/models/user';
import { CurrencyPipe } from '@app/pipes/currency.pipe';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { ReservationRequest, ReservationService } from '@app/services/reservation.service';
import { clockIn, DAY, dayIn } from '@app/util/dates';
import dayjs from '@app/util/dayjs';
import { FILE_OR_VIDEO } from '@app/util/selections';
import { BookableDays } from './bookable-days';

/** Nobody else can have the period then. */
const HELD = ['APPROVED', 'PENDING', 'DONE'];

/** Books a free period of a common area for a residence: first the day, then the period, then the rest. Closes with true after a booking. */
@Component({
  selector: 'create-reservation-page',
  imports: [
    CalendarComponent,
    CurrencyPipe,
    CustomLabelsPipe,
    Fact,
    Files,
    Group,
    Header,
    IonButton,
    IonCheckbox,
    IonContent,
    IonFooter,
    IonItem,
    IonLabel,
    IonToolbar,
    MomentPipe,
    PageState,
    PickField,
    ReactiveFormsModule,
    SelectField,
    TextArea,
  ],
  templateUrl: './create-reservation-page.html',
  styleUrl: './create-reservation-page.scss',
})
export class CreateReservationPage implements OnInit {
  /** The id of the area. */
  readonly local = input.required<string>();

  private readonly actions = inject(Actions);
  private readonly condo = injectCondo();
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly once = new Once();
  private readonly page = injectPage<true>();
  private readonly reservationService = inject(ReservationService);
  private readonly user = inject(SessionService).user!;

  protected readonly data = new Loaded(() => {
    const areas = this.reservationService.getCondoReservationLocals(this.condo._id, {
      $select: 'pictures rulesAttachments value name deleted status params periods description rules capacity penalties',
      $populate: [{ path: 'rulesAttachments', select: FILE_OR_VIDEO }],
      _id: this.local(),
    });
    // Asks for bookings from the condo's current day onwards, not the device's. If it is 9 May
    // 2024 there, the limit is 2024-05-09T00:00:00.000Z.
    const bookings = this.reservationService.getCondoReservations(this.condo._id, {
      $select: 'period startDate endDate',
      reservationLocal: this.local(),
      status: { $in: HELD },
      // Bookings hold the hours of the condo's clock as if they were UTC.
      startDate: { $gte: `${dayIn(this.condo.timeZone)}T00:00:00.000Z` },
    });
    // Waits for both answers, because the free periods can't be told from one alone. If the area
    // is missing from its answer, building BookableDays throws on the absent params, and the load
    // ends in an error.
    return forkJoin([areas, bookings]).pipe(
      map(([[local], reservations]) => ({
        local: local!,
        days: new BookableDays(local!, reservations, clockIn(this.condo.timeZone)),
      })),
    );
  }, 0);
  protected readonly reservationLocal = computed(() => this.data.value()?.local);

  protected readonly selectedDate = signal<Date | undefined>(undefined);
  protected readonly selectedPeriod = signal<ReservationPeriod | undefined>(undefined);
  /**
   * To be read only once a day is selected, since periodsOn() takes the weekday from the date.
   * Until the data has arrived the list is empty.
   */
  protected readonly availablePeriods = computed(() => this.data.value()?.days.periodsOn(this.selectedDate()!) ?? []);

  protected readonly userResidences = this.user.isUser() ? this.user.getResidences() : [];
  protected readonly residenceChoices = this.userResidences.map((residence) => ({ value: residence, label: residence.identification }));
  /** Those who work for the condo book for any residence. */
  protected readonly canPickResidence = isStaff(this.user);
  /**
   * Starts with the user's first residence. Somebody without one starts with undefined and has to
   * pick before confirmReservation() goes on.
   */
  protected readonly residence = new FormControl<{ _id: string; identification: string } | undefined>(this.userResidences[0]);
  /**
   * valueChanges doesn't emit the value a control already has, so the signal is given it as its
   * start.
   */
  protected readonly selectedResidence = toSignal(this.residence.valueChanges, { initialValue: this.residence.value });
  protected readonly observation = new FormControl('', { nonNullable: true });
  /** What whoever books agrees to. Others than those that were read count only once they are agreed to as well. */
  private readonly terms = computed(() => {
    const { value, rules, rulesAttachments, penalties } = this.reservationLocal() ?? {};
    // As text, the terms are compared by content. A reload that brings the same terms gives an
    // equal string and keeps the agreement, while a value that goes from 100 to 120 changes it.
    // Attachments count by their ids.
    return JSON.stringify([value, rules, rulesAttachments?.map(idOf), penalties]);
  });
  protected readonly agreed = new FormControl(false, { nonNullable: true });

  constructor() {
    follow(this.data, 'RESERVATION-LOCALS-CHANGED');
    // BookableDays fixes its first and last day when it is built, so a page left open past
    // midnight would go on offering the range of the day before.
    onNewDay(() => void this.data.catchUp());
    effect(() => {
      // Called just to make the effect depend on the terms; the result isn't needed. Each change
      // then resets the consent to false, the control's initial value.
      this.terms();
      this.agreed.reset();
    });
  }

  ngOnInit(): void {
    void this.data.load();
  }

  protected onDateSelect(date: Date): void {
    // The date has to be set before the periods are read, as they are computed from it. A single
    // free period is selected right away; otherwise the former choice is dropped, since it may
    // belong to another weekday.
    this.selectedDate.set(date);
    const periods = this.availablePeriods();
    this.selectedPeriod.set(periods.length === 1 ? periods[0] : undefined);
  }

  protected clearSelectedDate(): void {
    this.selectedDate.set(undefined);
    this.selectedPeriod.set(undefined);
  }

  protected async selectResidence(): Promise<void> {
    // A modal closed without a choice gives an empty list here, and the residence stays as it was.
    const [picked] = (await this.navigation.openModal('ResidencePickerModal')) ?? [];
    if (picked) {
      this.residence.setValue(picked);
    }
  }

  /** "2 dias" */
  protected readonly durationOf = (milliseconds: number): string => dayjs(milliseconds).from(dayjs(0), true);

  /** The booking as an earlier try has made it, whose answer got lost: nobody competes with themself. */
  private findOwn({ period, reservationLocal, residence }: ReservationRequest, date: Date): Observable<Reservation | undefined> {
    // Compares the day as text with the beginning of startDate: "2024-05-18T08:00:00.000Z" matches
    // 18 May. Converting it to the device's clock could move the booking to a neighbouring day.
    const day = dayjs(date).format(DAY);
    // createdBy keeps a booking that another member of the residence made from passing as this
    // one, and the status leaves out bookings that no longer hold the period.
    const own = { reservationLocal, period, residence, createdBy: this.user._id, status: { $in: HELD } };
    return this.reservationService
      .getCondoReservations(this.condo._id, own)
      .pipe(map((bookings) => bookings.find(({ startDate }) => startDate.startsWith(day))));
  }

  protected async confirmReservation(): Promise<void> {
    // Taken once, before anything is awaited, so that a later change on the page can't mix into
    // the booking being sent.
    const [date, period, residence] = [this.selectedDate(), this.selectedPeriod(), this.selectedResidence()];
    // Yields the first thing missing, in the order in which the page asks for it, or false when
    // nothing is.
    const missing =
      (!date && 'Selecione uma data') || (!period && 'Selecione um período') || (!residence && 'Selecione a residência que irá locar');
    if (missing) {
      void this.dialogs.toast(missing, 2500);
      return;
    }
    if (!this.agreed.value) {
      await this.dialogs.alert({ title: 'Leia os termos de locação', message: 'Você tem de concordar com os termos de locação.' });
      return;
    }
    const booking = {
      date: date!.toISOString(),
      period: period!._id!,
      reservationLocal: this.local(),
      observation: this.observation.value || undefined,
      residence: residence!._id,
    };
    const outcome = await this.actions.run({
      loading: 'Reservando...',
      // When the answer got lost, findOwn() looks for the booking, so a try that did reach the
      // service counts as a success. The tries of this page share one Once.
      request: () =>
        orFound(this.reservationService.createReservation(this.condo._id, new Draft(() => booking, this.once)), () =>
          this.findOwn(booking, date!),
        ),
      timeout: 0,
      // A booking found from an earlier try may carry another observation than the one typed now,
      // and the message says so. Both sides turn an empty text into undefined, so none and empty
      // count as equal.
      success: (made) =>
        (made.observation || undefined) === booking.observation
          ? 'Reserva solicitada com sucesso'
          : 'Reserva já solicitada, com a observação anterior',
      successDuration: 2500,
      failure: { title: 'Problema ao submeter', message: 'Não foi possível reservar este local.\nTente novamente.' },
    });
    if (outcome.done) {
      await this.page.close(true);
      return;
    }
    // Has to finish before another period is chosen: the old data would still list the taken one
    // as free.
    await this.data.refresh();
    if (outcome.error?.type === 'RESERVATION_PERIOD_TAKEN') {
      this.chooseAnotherPeriod();
    }
  }

  /** On the same day, where one is left. */
  private chooseAnotherPeriod(): void {
    this.selectedPeriod.set(undefined);
    // The day is still selected here, so this looks at what is left of it. If the lost period was
    // its last, the day is cleared too.
    if (!this.availablePeriods().length) {
      this.clearSelectedDate();
    }
  }
}

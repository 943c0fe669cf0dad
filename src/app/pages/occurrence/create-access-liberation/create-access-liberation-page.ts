/*
 * Collects the visitors, the period, and the weekdays with their hours for an access liberation,
 * and saves them as a GATE occurrence. The two dates drive the rows: a change of either rebuilds
 * them through offerDays, with fresh controls and default hours. Editing fills the dates first and
 * then lays the stored days over the rows. On submit, readLiberation unwraps the controls,
 * problemOf checks the result, and the same reading goes into read.
 */
import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { merge } from 'rxjs';
import { DateField } from '@app/components/form/date-field';
import { keepInOrder } from '@app/components/form/day-range';
import { DaySteps } from '@app/components/form/day-steps';
import { FormFrame } from '@app/components/form/form-frame';
import { SelectField } from '@app/components/form/select-field';
import { TextArea } from '@app/components/form/text-area';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { injectNow } from '@app/core/clock';
import { Dialogs } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { FaceDirective } from '@app/directives/face.directive';
import { Contact } from '@app/models/contact';
import { idOf } from '@app/models/entity';
import { DayAllowed, GateOccurrence, Occurrence } from '@app/models/occurrence';
import { clockIn, DAY, dayIn } from '@app/util/dates';
import dayjs from '@app/util/dayjs';
import { readDefaultHours } from '../default-hours';
import { ResidentFormBase } from '../resident-form-base';
import { daysAllowedOf, getDaysFromPeriod, hoursLeft, problemOf } from './liberation';

/**
 * Being nonNullable, the control returns to its first value on a reset instead of null.
 */
const required = <T>(value: T) => new FormControl(value, { nonNullable: true });

/** The fields of one weekday. */
interface DayFields {
  day: string;
  label: string;
  checked: FormControl<boolean>;
  startTime: FormControl<string>;
  endTime: FormControl<string>;
}

/** Lets the gate know whom a resident expects, on which days and at which hours. */
@Component({
  selector: 'create-access-liberation-page',
  imports: [
    DateField,
    DaySteps,
    FaceDirective,
    FormFrame,
    Group,
    Header,
    IonButton,
    IonCheckbox,
    IonContent,
    IonIcon,
    IonItem,
    IonLabel,
    IonToggle,
    ReactiveFormsModule,
    SelectField,
    TextArea,
  ],
  templateUrl: './create-access-liberation-page.html',
  styleUrl: './create-access-liberation-page.scss',
})
export class CreateAccessLiberationPage extends ResidentFormBase {
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);

  protected readonly hasFaceRecognition = this.condo.hardwareParams?.visitorsFacialFromUser === 'ENABLED';
  private readonly settings = this.condo.generalParams?.['accessLiberation'] ?? {};
  /**
   * Only an explicit false switches it off; a condo without the setting has it on.
   */
  protected readonly useShouldCall: boolean = this.settings.useShouldCall !== false;
  /**
   * A limit of 0 also falls back to 180, as it does when it is missing.
   */
  private readonly maxDays: number = this.settings.maxDays || 180;
  private readonly now = injectNow();
  /**
   * The calendar day in the condo's time zone, which may differ from the phone's. It follows the
   * clock signal, and maxDate moves along with it.
   */
  protected readonly today = computed(() => dayIn(this.condo.timeZone, new Date(this.now())));
  protected readonly maxDate = computed(() => dayjs(this.today()).add(this.maxDays, 'day').format(DAY));

  /**
   * Starts switched off where visitors' face recognition is enabled, and on elsewhere.
   */
  protected readonly shouldCall = required(!this.hasFaceRecognition);
  protected readonly startDate = required(this.today());
  protected readonly endDate = required(this.today());
  protected readonly days = signal<DayFields[]>([]);
  protected readonly contacts = signal<readonly Contact[]>([]);

  constructor() {
    super();
    this.occurrenceForm.addControl('shouldCall', this.shouldCall);
    this.title.setValue('Liberação de visitante');
    // The note is optional, and the management lets people in for no unit.
    for (const control of [this.description, this.residence]) {
      // Clearing validators doesn't check the control again, so without the next line it would
      // keep an error from the old ones.
      control.clearValidators();
      control.updateValueAndValidity();
    }
    keepInOrder(this.startDate, this.endDate);
    // Either date rebuilds all rows, and hours or ticks set by hand are dropped with the old
    // controls.
    merge(this.startDate.valueChanges, this.endDate.valueChanges)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.offerDays());
    // A form that stands open past midnight goes on with the new day.
    effect(() => {
      const today = this.today();
      // The days are compared as strings, so their format has to sort in calendar order.
      if (this.startDate.value < today) {
        // Keeps today as the effect's one dependency. Tracked, the reading of days would make the
        // effect run again after changes to the rows, including its own.
        untracked(() => {
          // Has to be gathered before startDate is set: that call rebuilds the rows at once
          // through the subscription above, and the old controls would be gone.
          const chosen = new Map(this.days().map((fields) => [fields.day, fields]));
          this.startDate.setValue(today);
          // Nobody has changed anything: what was excluded stays so.
          this.days.update((days) => days.map((fields) => chosen.get(fields.day) ?? fields));
        });
      }
    });
  }

  override ngOnInit(): void {
    // Comes before the base class starts, so that rows built later by editOccurrence replace these
    // and not the other way round.
    this.offerDays();
    super.ngOnInit();
  }

  protected override editOccurrence(occurrence: Occurrence): void {
    super.editOccurrence(occurrence);
    const { condoContacts, startDate, endDate, shouldCall, daysAllowed } = occurrence as GateOccurrence;
    this.title.setValue('Liberação de visitante');
    this.contacts.set(condoContacts);
    this.shouldCall.setValue(shouldCall);
    this.startDate.setValue(dayIn(this.condo.timeZone, startDate ?? undefined));
    this.endDate.setValue(dayIn(this.condo.timeZone, endDate ?? undefined));
    // Has to be last. Each date set above makes the subscription offer default rows, and this call
    // replaces them with the stored days.
    this.offerDays(daysAllowed);
  }

  private offerDays(allowed?: readonly DayAllowed[]): void {
    const days = getDaysFromPeriod(this.startDate.value, this.endDate.value, readDefaultHours(), allowed);
    // Stored hours are left as they are. For a new choice of, say, three days from today, the
    // first row is cut to the hours that remain. With seven rows nothing is cut, since a row
    // stands for a weekday that a longer period can reach again.
    if (!allowed && this.startDate.value === this.today() && days.length < 7) {
      // The first row is today's alone.
      Object.assign(days[0], hoursLeft(days[0], dayjs(clockIn(this.condo.timeZone)).format('HH:mm')));
    }
    // The rows get new controls at each call, so a reference to an earlier one no longer affects
    // the form.
    this.days.set(
      days.map(({ day, label, checked, startTime, endTime }) => ({
        day,
        label,
        checked: required(checked),
        startTime: required(startTime),
        endTime: required(endTime),
      })),
    );
  }

  protected async pickCondoContact(): Promise<void> {
    const picked = await this.navigation.ask('ContactsPickerPage', { contactsToHide: this.contacts() });
    // Built after the picker has answered, from the contacts as they are by then. With A and B in
    // the list, picking B and C adds C alone; a dismissed picker adds nothing.
    const known = new Set(this.contacts().map(idOf));
    this.contacts.update((contacts) => [...contacts, ...(picked ?? []).filter(({ _id }) => !known.has(_id))]);
  }

  protected contactClick(position: number): void {
    // Goes by position, not by id: taking 1 from A, B, C leaves A and C, and C moves up to
    // position 1.
    this.contacts.update((contacts) => contacts.filter((_, index) => index !== position));
  }

  onSubmit(): void {
    // Checked before saving, so a problem shows its text and no request is started.
    const problem = problemOf(this.readLiberation(), this.maxDays, this.maxDate());
    if (problem) {
      void this.dialogs.failure(problem, 3000);
      return;
    }
    void this.save(
      {
        notCreated: 'Não foi possível criar esta ocorrência.\nTente novamente.',
        notUpdated: 'Não foi possível atualizar esta solicitação.\nTente novamente.',
      },
      30_000,
    );
  }

  protected read() {
    // Later entries win: the liberation's own values replace any of the same name from the base
    // fields.
    return {
      ...this.buildOccurence(),
      type: 'GATE' as const,
      status: 'OPENED',
      residence: this.residence.value,
      subType: 'ACCESS',
      ...this.readLiberation(),
    };
  }

  private readLiberation() {
    // Unwraps the controls into plain values under the same names. Unticked rows are passed on as
    // well, with checked false, and the helper receives them all.
    const days = this.days().map((fields) => ({
      ...fields,
      checked: fields.checked.value,
      startTime: fields.startTime.value,
      endTime: fields.endTime.value,
    }));
    // Contacts are reduced to their ids here, while the signal keeps the whole objects for
    // display.
    return {
      startDate: this.startDate.value,
      endDate: this.endDate.value,
      condoContacts: this.contacts().map(idOf),
      shouldCall: this.shouldCall.value,
      daysAllowed: daysAllowedOf(days),
    };
  }
}

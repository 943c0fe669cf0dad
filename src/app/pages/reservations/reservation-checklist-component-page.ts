/*
 * Records the check-in or check-out of a booking: a checklist taken from the booked area, with
 * notes and one signature or photo. `type` decides which of the two checks of the booking is read
 * and written, and the view is derived from it. On init the form is filled from the area's items
 * and the signature from an existing check. `save` sends both; when the request is refused, the
 * service is asked for a check that is already there, and the outcome is compared with what was
 * entered. Only a match counts as saved and closes the page.
 */
import { Component, computed, inject, input, OnInit, signal } from '@angular/core';
import { FormArray, FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { catchError, map, Observable } from 'rxjs';
import { Fact } from '@app/components/facts/fact';
import { FilePickerComponent } from '@app/components/file-picker/file-picker.component';
import { Sending } from '@app/components/file-picker/sending';
import { onceOnline } from '@app/device/connection';
import { Files } from '@app/components/files/files';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { textControl } from '@app/components/form/text-control';
import { Uploads } from '@app/components/form/uploads';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { Actions } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { injectPage, Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { FIRST_TRY_COUNTS, ResponseError } from '@app/models/app-error';
import { Condo } from '@app/models/condo';
import { idOf, recordOf } from '@app/models/entity';
import { File } from '@app/models/file';
import { Reservation, ReservationCheck } from '@app/models/reservation';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { CondoFileService } from '@app/services/condo-file.service';
import { ReservationService } from '@app/services/reservation.service';

/** Both are recorded once and for good. */
export type CheckType = 'CHECK-IN' | 'CHECK-OUT';

/**
 * Items begin with `status` true, so only the exceptions need to be changed by hand.
 */
const formOf = (item: string) =>
  new FormGroup({
    item: new FormControl(item, { nonNullable: true }),
    status: new FormControl(true, { nonNullable: true }),
    description: textControl(),
  });

/**
 * Makes two checks comparable as text: the id of the signature, then name, status and description
 * of the items in their order. Person and time are left out, so they have to be compared
 * separately. A missing description equals an empty one: an item 'Chaves' with status true gives
 * ["Chaves",true,""] in both cases. The same items in another order count as different.
 */
const contentOf = ({ items = [], signature }: ReservationCheck): string =>
  JSON.stringify([idOf(signature), items.map(({ item, status, description }) => [item, status, description || ''])]);

/**
 * Records in which state a household takes a booked area, or hands it back, with its signature or a photo in place of
 * it. What has been recorded, or belongs to a canceled booking, is shown.
 */
@Component({
  selector: 'page-reservation-checklist-component',
  imports: [
    Fact,
    Field,
    FilePickerComponent,
    Files,
    FormFrame,
    Group,
    Header,
    IonButton,
    IonCheckbox,
    IonContent,
    IonIcon,
    IonItem,
    IonLabel,
    Sending,
    MomentPipe,
    ReactiveFormsModule,
  ],
  providers: [Uploads],
  templateUrl: './reservation-checklist-component-page.html',
  styleUrl: './reservation-checklist-component-page.scss',
})
export class ReservationChecklistComponentPage implements OnInit {
  readonly reservation = input.required<Reservation>();
  readonly type = input.required<CheckType>();
  readonly condo = input.required<Condo>();
  readonly page = injectPage();

  private readonly actions = inject(Actions);
  private readonly condoFiles = inject(CondoFileService);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly reservations = inject(ReservationService);
  /**
   * The page needs a signed-in person: `save` compares the id of this user with that of whoever
   * recorded the check.
   */
  private readonly user = inject(SessionService).user!;
  private readonly uploads = inject(Uploads);

  /**
   * Names both the property of the booking that holds the check and the service method that writes
   * it, so the two have to stay equal.
   */
  private readonly kind = computed(() => (this.type() === 'CHECK-IN' ? 'checkIn' : 'checkOut'));
  protected readonly title = computed(() => (this.type() === 'CHECK-IN' ? 'Check-in' : 'Check-out'));
  /**
   * A check counts as recorded by its `checkedAt`; an object without that time is treated like
   * none.
   */
  protected readonly recorded = computed(() => {
    const check = this.reservation()[this.kind()];
    return check?.checkedAt ? check : undefined;
  });
  protected readonly readonly = computed(() => !!this.recorded() || this.reservation().isCanceled());
  protected readonly executor = computed(() => {
    // Names that are missing become empty texts, so without a known person the result is a single
    // space and not "undefined undefined".
    const { firstName = '', lastName = '' } = recordOf(this.recorded()?.checkedBy) ?? {};
    return `${firstName} ${lastName}`;
  });

  protected readonly form = new FormGroup({ checklist: new FormArray<ReturnType<typeof formOf>>([]) });
  protected readonly checklist = computed(() => this.recorded()?.items ?? this.form.getRawValue().checklist);
  protected readonly signature = signal<File[]>([]);
  /** The drawn one is on its way; a photo shows its own progress. */
  protected readonly isSigning = signal(false);

  ngOnInit(): void {
    // Inputs can't be read before this point, so the form is filled here and not where it is
    // declared. Without a record of the area, or without a checklist in it, the form has no items.
    const items: string[] = recordOf(this.reservation().reservationLocal)?.['checklist'] ?? [];
    items.forEach((item) => this.form.controls.checklist.push(formOf(item)));
    this.showSignature();
  }

  private showSignature(): void {
    const signature = this.recorded()?.signature;
    this.signature.set(signature ? [new File(signature)] : []);
  }

  protected async getSignature(): Promise<void> {
    // When the modal is closed without a drawing, the signature chosen before stays.
    const drawn = await this.navigation.openModal('SignatureModal');
    if (drawn) {
      this.isSigning.set(true);
      const outcome = await this.actions.run({
        request: () => this.uploads.count(this.condoFiles.uploadDrawing(drawn.signature, this.condo()._id).pipe(onceOnline())),
        timeout: 0,
        failure: () => 'Não foi possível realizar o upload da assinatura, verifique sua conexão e tente novamente',
      });
      // Cleared before the outcome is looked at, so that a failed upload ends the waiting state
      // too.
      this.isSigning.set(false);
      if (outcome.done) {
        this.signature.set([outcome.value]);
      }
    }
  }

  /**
   * Has three endings once a check is known. The person's own check with the same content is a
   * success; their own with other content brings an alert, since the earlier one stands; a
   * colleague's brings a failure message that names them.
   */
  protected async save(): Promise<void> {
    const { _id, reservationLocal } = this.reservation();
    // Items and signature are read once, before the request, so that the comparison further down
    // uses what was sent and not what the form holds by then. With no signature chosen, the
    // request has no `signature` key at all.
    const items = this.form.getRawValue().checklist;
    const [signature] = this.signature();
    const outcome = await this.actions.run({
      confirm: {
        title: `Salvar ${this.title().toLowerCase()}`,
        message: 'Deseja salvar? Depois de salvo não poderá ser alterado.',
        no: 'Cancelar',
      },
      loading: 'Salvando...',
      // What the service answers on success isn't used: the check is put together here, with the
      // device's clock as its time. `catchError` stands behind `map`, so a check found on the
      // service passes through unaltered.
      request: () =>
        this.reservations[this.kind()](this.condo()._id, idOf(reservationLocal), _id, {
          items,
          ...(signature && { signature: signature._id }),
        }).pipe(
          map((): ReservationCheck => ({ checkedAt: new Date().toISOString(), checkedBy: this.user, items, signature })),
          catchError((error) => this.findRecorded(error)),
        ),
      timeout: 15_000,
      // The text of the service comes first if it sent one; an empty one, or an error of another
      // kind, leads to the general text.
      failure: (error) => ({
        message:
          (error instanceof ResponseError && error.message) ||
          'Não foi possível registrar sua solicitação. Verifique sua conexão e tente novamente.',
      }),
    });
    if (!outcome.done) {
      return;
    }
    // After a plain success this holds by construction, as the check was built from the same
    // values. It decides about a check that `findRecorded` brought: if a first request arrived but
    // its answer was lost, the second is refused, yet both have the same content and the person is
    // told that it is saved.
    const isMine = idOf(outcome.value.checkedBy) === this.user._id;
    const isSaved = isMine && contentOf(outcome.value) === contentOf({ items, signature });
    if (isSaved) {
      void this.dialogs.success(`${this.title()} salvo com sucesso`, 2500);
      await this.page.close();
    }
    // The list below shows this very booking.
    this.reservation()[this.kind()] = outcome.value;
    if (!isSaved) {
      this.showSignature();
      const text = `${this.title()} já registrado por ${this.executor()}`;
      await (isMine ? this.dialogs.alert({ title: text, message: FIRST_TRY_COUNTS }) : this.dialogs.failure(text));
    }
  }

  /** It's recorded once: refused, it may have been before, by a colleague or by a request whose answer got lost. */
  private findRecorded(error: unknown): Observable<ReservationCheck> {
    // Other errors are no refusal and are passed on without asking. RxJS turns what is thrown in
    // here into the error of the stream, so it reaches `failure`.
    if (!(error instanceof ResponseError)) {
      throw error;
    }
    return this.reservations.getCheck(this.condo()._id, this.reservation(), this.kind()).pipe(
      map((check) => {
        // Nothing was recorded, so the refusal had another cause: the first error is the one to
        // show.
        if (!check?.checkedAt) {
          throw error;
        }
        return check;
      }),
    );
  }
}

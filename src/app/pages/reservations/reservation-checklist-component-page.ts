import { Component, computed, inject, input, OnInit, signal } from '@angular/core';
import { FormArray, FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { Fact } from '@app/components/facts/fact';
import { FilePickerComponent } from '@app/components/file-picker/file-picker.component';
import { Files } from '@app/components/files/files';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { textControl } from '@app/components/form/text-control';
import { Uploads } from '@app/components/form/uploads';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { Actions } from '@app/core/actions';
import { injectPage, Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { Condo } from '@app/models/condo';
import { idOf, recordOf } from '@app/models/entity';
import { File } from '@app/models/file';
import { Reservation, ReservationCheckItem } from '@app/models/reservation';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { CondoFileService } from '@app/services/condo-file.service';
import { ReservationService } from '@app/services/reservation.service';

/** Both are recorded once and for good. */
export type CheckType = 'CHECK-IN' | 'CHECK-OUT';

const formOf = (item: string) =>
  new FormGroup({
    item: new FormControl(item, { nonNullable: true }),
    status: new FormControl(true, { nonNullable: true }),
    description: textControl(),
  });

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
    IonSpinner,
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
  private readonly navigation: Navigation = inject(Navigation);
  private readonly reservations = inject(ReservationService);
  private readonly user = inject(SessionService).user;
  private readonly uploads = inject(Uploads);

  private readonly kind = computed(() => (this.type() === 'CHECK-IN' ? 'checkIn' : 'checkOut'));
  protected readonly title = computed(() => (this.type() === 'CHECK-IN' ? 'Check-in' : 'Check-out'));
  protected readonly recorded = computed(() => {
    const check = this.reservation()[this.kind()];
    return check?.checkedAt ? check : undefined;
  });
  protected readonly readonly = computed(() => !!this.recorded() || this.reservation().isCanceled());
  protected readonly executor = computed(() => {
    const { firstName = '', lastName = '' } = recordOf(this.recorded()?.checkedBy) ?? {};
    return `${firstName} ${lastName}`;
  });

  protected readonly form = new FormGroup({ checklist: new FormArray<ReturnType<typeof formOf>>([]) });
  protected checklist: readonly ReservationCheckItem[] = [];
  protected readonly signature = signal<File[]>([]);
  /** The drawn one is on its way; a photo shows its own progress. */
  protected readonly isSigning = signal(false);

  ngOnInit(): void {
    const items: string[] = recordOf(this.reservation().reservationLocal)?.['checklist'] ?? [];
    items.forEach((item) => this.form.controls.checklist.push(formOf(item)));
    const recorded = this.recorded();
    this.checklist = recorded?.items ?? this.form.getRawValue().checklist;
    this.signature.set(recorded?.signature ? [new File(recorded.signature)] : []);
  }

  protected async getSignature(): Promise<void> {
    const drawn = await this.navigation.openModal('SignatureModal');
    if (drawn) {
      this.isSigning.set(true);
      const outcome = await this.actions.run({
        request: () => this.uploads.count(this.condoFiles.uploadDrawing(drawn.signature, this.condo()._id)),
        timeout: 0,
        failure: () => 'Não foi possível realizar o upload da assinatura, verifique sua conexão e tente novamente',
      });
      this.isSigning.set(false);
      if (outcome.done) {
        this.signature.set([outcome.value]);
      }
    }
  }

  protected async save(): Promise<void> {
    const { _id, reservationLocal } = this.reservation();
    const items = this.form.getRawValue().checklist;
    const [signature] = this.signature();
    const { done } = await this.actions.run({
      confirm: {
        title: `Salvar ${this.title().toLowerCase()}`,
        message: 'Deseja salvar? Depois de salvo não poderá ser alterado.',
        no: 'Cancelar',
      },
      loading: 'Salvando...',
      request: () =>
        this.reservations[this.kind()](this.condo()._id, idOf(reservationLocal), _id, {
          items,
          ...(signature && { signature: signature._id }),
        }),
      timeout: 15_000,
      success: `${this.title()} salvo com sucesso`,
      successDuration: 2500,
      failure: () => ({ message: 'Não foi possível registrar sua solicitação. Verifique sua conexão e tente novamente.' }),
    });
    if (done) {
      await this.page.close();
      // The list below shows this very booking.
      this.reservation()[this.kind()] = { checkedAt: new Date().toISOString(), checkedBy: this.user, items, signature };
    }
  }
}

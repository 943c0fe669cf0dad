/*
 * Fills a form from one parcel's record and, if the user may hand the parcel over, sends what was
 * entered to GateClosing. The signature control is the hub: a drawing or a picked file is put
 * there, and both getSignature and onSubmit pass through uploadDrawing, which uploads a drawing
 * without an id and puts the stored file in its place. A failed upload thus leaves the drawing in
 * the form for the next try. Without the right to hand over, the same form is filled from the
 * record and disabled.
 */
import { Component, inject, input, OnInit, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { finalize, map, Observable, of, tap } from 'rxjs';
import { DeliveryFacts } from '@app/components/delivery-facts/delivery-facts';
import { FilePickerComponent } from '@app/components/file-picker/file-picker.component';
import { Errors } from '@app/components/form/errors';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { TextArea } from '@app/components/form/text-area';
import { textControl } from '@app/components/form/text-control';
import { Uploads } from '@app/components/form/uploads';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { PhotoViewer } from '@app/components/media/photo-viewer';
import { Actions, followRecord } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { injectPage, Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { onceOnline } from '@app/device/connection';
import { idOf } from '@app/models/entity';
import { File } from '@app/models/file';
import { GateOccurrence } from '@app/models/occurrence';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { CondoFileService } from '@app/services/condo-file.service';
import { OccurrenceService } from '@app/services/occurrence.service';
import { GateClosing } from '@app/services/gate-closing';

const NOT_UPLOADED = 'Falha ao enviar a assinatura, verifique sua conexão e tente novamente';

/**
 * Records who took a parcel, with a signature drawn on the phone or a picture of the signed receipt; of a parcel that was
 * handed over already it shows the record. Yields true when the opener's list is out of date.
 */
@Component({
  selector: 'close-delivery-page',
  imports: [
    CustomLabelsPipe,
    DeliveryFacts,
    Errors,
    Field,
    FilePickerComponent,
    FormFrame,
    Header,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    IonSpinner,
    TextArea,
  ],
  providers: [Uploads],
  templateUrl: './close-delivery-page.html',
  styleUrl: './close-delivery-page.scss',
})
export class CloseDeliveryPage implements OnInit {
  readonly occurrence = input.required<GateOccurrence>();
  readonly page = injectPage<boolean>();

  private readonly actions = inject(Actions);
  private readonly closing = new GateClosing();
  private readonly condo = injectCondo();
  private readonly condoFiles = inject(CondoFileService);
  private readonly navigation = inject(Navigation);
  private readonly occurrences = inject(OccurrenceService);
  private readonly photoViewer = inject(PhotoViewer);
  private readonly uploads = inject(Uploads);
  private readonly user = inject(SessionService).user;

  /** A colleague may have found out meanwhile that it is for another unit. */
  protected readonly delivery = followRecord(
    this.occurrence,
    (id) =>
      this.occurrences
        .getOccurrenceById<GateOccurrence>(this.condo._id, id, { $populate: [{ path: 'viewers.residences', select: 'identification' }] })
        .pipe(map((one) => one ?? this.occurrence())),
    'GATE-RECORD-CHANGED',
  );
  /**
   * A plain field, decided once in ngOnInit; a later change of the followed record doesn't alter
   * it.
   */
  protected canEdit = false;
  /** A drawing has no id until the service keeps it. */
  private readonly signed = new FormControl<File | null>(null, Validators.required);
  /**
   * The signature control is shared with the field above, so that setting it also updates the
   * validity of the whole group.
   */
  protected readonly form = new FormGroup({
    receivedBy: textControl(Validators.required, Validators.minLength(3)),
    closingDetails: textControl(),
    signature: this.signed,
  });
  /**
   * Undefined until the control first announces a value, since valueChanges doesn't replay the
   * current one. The setValue in ngOnInit comes after this subscription and so supplies the first.
   */
  protected readonly signature = toSignal(this.signed.valueChanges);
  /**
   * Filled from the record of a closed parcel; otherwise it starts empty.
   */
  protected readonly subTypeAttachments = signal<File[]>([]);
  /** The signature is on its way. */
  protected readonly isUploading = signal(false);
  /**
   * Undefined while the template draws no such picker, hence the optional call in clickGetFile.
   */
  private readonly receipt = viewChild<FilePickerComponent<true>>('receipt');

  ngOnInit(): void {
    // A required input can't be read in the constructor or a field initialiser, where Angular
    // throws; this is the first place where the record is at hand.
    const one = this.occurrence();
    const { receivedBy, closingDetails, signature, subTypeAttachments } = one;
    this.canEdit = one.canHandOver(this.user);
    // setValue on a group wants a value for each of its controls and throws if one is missing.
    // Whoever may hand the parcel over starts from the standard sentence instead of the stored
    // text; others see what was stored.
    this.form.setValue({ receivedBy, closingDetails: this.canEdit ? 'A encomenda foi retirada.' : closingDetails, signature });
    if (one.isClosed()) {
      this.subTypeAttachments.set(subTypeAttachments);
    }
    if (!this.canEdit) {
      this.form.disable();
    }
  }

  protected async getSignature(): Promise<void> {
    const drawn = await this.navigation.openModal('SignatureModal');
    if (drawn) {
      // The drawing must be in the control before the upload starts, because uploadDrawing takes
      // it from there. It also stays there if the upload fails.
      this.signed.setValue(new File({ url: drawn.signature, type: 'image/png' }));
      await this.actions.run({
        request: () => this.uploadDrawing(),
        timeout: 0,
        // The error's own message wins; an empty or missing one gives way to the general text
        // about the connection.
        failure: ({ message }) => message || NOT_UPLOADED,
      });
    }
  }

  protected clickGetFile(): void {
    this.receipt()?.pickFile();
  }

  /**
   * Called without a file, it just ends the waiting state and keeps the signature that was there
   * before.
   */
  protected setSignature(file?: File): void {
    this.isUploading.set(false);
    if (file) {
      this.signed.setValue(file);
    }
  }

  protected showImageOnViewer(url: string): void {
    void this.photoViewer.show(url);
  }

  protected async onSubmit(): Promise<void> {
    // The text fields are read inside map, when the id of the signature has arrived, and not at
    // the moment of the tap. If the upload fails, map is skipped and no details are emitted, so a
    // closing can't carry a signature without an id.
    const details = this.uploadDrawing().pipe(
      map((signature) => ({
        signature,
        receivedBy: this.form.controls.receivedBy.value,
        subTypeAttachments: this.subTypeAttachments().map(idOf),
        closingDetails: this.form.controls.closingDetails.value,
      })),
    );
    // The page closes with true if the closing succeeded by GateClosing's answer; otherwise it
    // stays open with the form as it was.
    if (await this.closing.close(this.occurrence(), details, 'Esta encomenda já foi retirada!')) {
      await this.page.close(true);
    }
  }

  /** Yields the id under which the service keeps the signature. A drawing that didn't get there goes up with the next tap. */
  private uploadDrawing(): Observable<string> {
    // Needs a file in the control, as null would throw here. getSignature has just set one, and
    // the required validator keeps the form invalid without one.
    const { _id, url } = this.signed.value!;
    // A file that already has an id is not sent again. After a drawing went up from getSignature,
    // the control holds the stored file, so onSubmit gets its id from here at once.
    if (_id) {
      return of(_id);
    }
    // Set when the method is called, before anybody subscribes; finalize below turns it off again
    // on completion, on an error and when the subscriber leaves.
    this.isUploading.set(true);
    // The tap stands before the map because the control needs the whole stored file, while the
    // caller needs its id alone. On an error neither runs, and the control keeps the drawing
    // without an id.
    return this.uploads.count(this.condoFiles.uploadDrawing(url, this.condo._id).pipe(onceOnline())).pipe(
      tap((stored) => this.signed.setValue(stored)),
      map((stored) => stored._id),
      finalize(() => this.isUploading.set(false)),
    );
  }
}

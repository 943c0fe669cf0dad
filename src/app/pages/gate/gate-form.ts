/*
 * Holds the state and the submission that the pages for gate occurrences share. Subclasses supply
 * the wording, the options and the way to pick units; the controls and signals are filled by a
 * subclass constructor, by the person, or in ngOnInit from the record to edit. On submit, what is
 * still being typed in the code and tag fields is taken in first, then the draft calls back into
 * read() for the body of the request. The page closes with true only once the request is done.
 */
import { Directive, inject, input, OnInit, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { FilePickerComponent } from '@app/components/file-picker/file-picker.component';
import { isInvalid } from '@app/components/form/errors';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { Choice, SelectField } from '@app/components/form/select-field';
import { TagsField } from '@app/components/form/tags-field';
import { TextArea } from '@app/components/form/text-area';
import { textControl } from '@app/components/form/text-control';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { SeparatorComponent } from '@app/components/separator/separator.component';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Draft } from '@app/core/draft';
import { injectPage } from '@app/core/navigation';
import { idOf } from '@app/models/entity';
import { File } from '@app/models/file';
import { GateOccurrence } from '@app/models/occurrence';
import type { PickedResidence } from '@app/pages/condo/residence-picker/residence-picker-modal';
import { OccurrenceService } from '@app/services/occurrence.service';
import { AddressedUnits } from './addressed-units';
import { TrackingCodesField } from './tracking-codes-field';

/** What `gate-form.html` is made of. */
export const GATE_FORM = [
  AddressedUnits,
  Field,
  FilePickerComponent,
  FormFrame,
  Header,
  IonButton,
  IonContent,
  IonFooter,
  IonIcon,
  SelectField,
  SeparatorComponent,
  TagsField,
  TextArea,
  TrackingCodesField,
];

/** A form in which the gate tells units of something. Yields true when it was saved. Its template is `gate-form.html`. */
@Directive()
export abstract class GateForm implements OnInit {
  /** The record to correct; without it the form makes a new one. */
  readonly occurrence = input<GateOccurrence>();
  readonly page = injectPage<boolean>();

  protected abstract readonly words: { created: string; edited: string; noUnit: string };
  /** What the person can choose from, where it isn't always the same kind. */
  protected readonly kinds?: Choice<string>[];
  /** Lines of the description. */
  protected readonly rows: number = 5;
  /** The only length of a tracking code that counts; any does without one. */
  protected readonly codeLength?: number;
  /**
   * Also decides what read() sends: where this is false the body has no `tags` key at all, even if
   * the edited record came with tags.
   */
  protected readonly hasTags: boolean = false;

  protected readonly condo = injectCondo();
  protected readonly texts = new FormGroup({
    portariaType: textControl(Validators.required),
    title: textControl(Validators.required),
    description: textControl(Validators.required),
  });
  /**
   * Looks at the texts alone. A missing unit shows in the validity of `checkedResidences` and of
   * `form`, not here.
   */
  protected readonly isIncomplete = isInvalid(this.texts);
  /**
   * Undefined until the kind is set for the first time after this line, since valueChanges doesn't
   * emit the value a control starts with.
   */
  protected readonly kind = toSignal(this.texts.controls.portariaType.valueChanges);
  protected readonly checkedResidences = new FormControl<PickedResidence[]>([], { nonNullable: true, validators: Validators.required });
  /**
   * Groups the same control objects, not copies. It is valid only with valid texts and at least
   * one unit, as Validators.required turns down an empty array.
   */
  protected readonly form = new FormGroup({ texts: this.texts, checkedResidences: this.checkedResidences });
  protected readonly trackingNumbers = signal<string[]>([]);
  protected readonly tags = signal<string[]>([]);
  protected readonly attachments = signal<File[]>([]);

  /**
   * Takes a function, so the body is built from what the form holds at the time of the call, not
   * from the empty form of this moment.
   */
  private readonly draft = new Draft(() => this.read());

  private readonly actions = inject(Actions);
  private readonly occurrences = inject(OccurrenceService);
  private readonly codesField = viewChild.required(TrackingCodesField);
  /**
   * Optional, unlike the code field: where the template renders no tags this is undefined, and
   * onSubmit skips it.
   */
  private readonly tagsField = viewChild(TagsField);

  protected abstract selectResidences(): Promise<void>;

  ngOnInit(): void {
    const edited = this.occurrence();
    if (edited) {
      const { subType, title, description } = edited;
      // The kind brings texts of its own.
      this.texts.controls.portariaType.setValue(subType);
      // Has to come after the kind is set. In GateNewOccurrencePage that resets title and
      // description, and the other order would lose the record's own texts. A title that was
      // disabled on the way is still patched.
      this.texts.patchValue({ title, description });
      this.checkedResidences.setValue(edited.viewers.residences);
      this.trackingNumbers.set(edited.trackingNumbers);
      this.tags.set(edited.tags);
      this.attachments.set(edited.pictures);
      // Comes last and only for an edit, when read() already gives the record's values.
      this.draft.start();
    }
  }

  protected async onSubmit(): Promise<void> {
    // A code that is typed but not yet added still counts. Where the field turns it down, nothing
    // is sent and the form stays open. The other kinds skip this, as read() leaves their codes
    // out.
    if (this.texts.value.portariaType === 'DELIVERY' && !this.codesField().finish()) {
      return;
    }
    // The result is ignored: unlike a code, a tag can't hold back the submission.
    this.tagsField()?.add();
    const edited = this.occurrence();
    const { done } = await this.actions.run<unknown>({
      loading: 'Postando...',
      request: () =>
        edited
          ? this.occurrences.updateOcurrence(this.condo._id, edited._id, this.draft)
          : this.occurrences.createOccurrence(this.condo._id, this.draft),
      failure: { title: 'Problema ao submeter', message: 'Não foi possível postar esta ocorrência.\nTente novamente.' },
    });
    // After a failure the page stays open with all its values, so the same form can be sent again.
    if (done) {
      await this.page.close(true);
    }
  }

  private read() {
    // getRawValue is needed because GateNewOccurrencePage disables the title of the usual kinds,
    // and `value` leaves disabled controls out. With the kind NOISE, `value` would have a
    // description but no title. Codes go along only for a DELIVERY: spreading `false` adds no key.
    const { portariaType: subType, title, description } = this.texts.getRawValue();
    return {
      title,
      description,
      viewers: { residences: this.checkedResidences.value.map(idOf) },
      type: 'GATE',
      pictures: this.attachments().map(idOf),
      subType,
      ...(subType === 'DELIVERY' && { trackingNumbers: this.trackingNumbers() }),
      ...(this.hasTags && { tags: this.tags() }),
    };
  }
}

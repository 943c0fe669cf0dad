import { Component, inject, input, OnInit, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { FilePickerComponent } from '@app/components/file-picker/file-picker.component';
import { isInvalid } from '@app/components/form/errors';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { SelectField } from '@app/components/form/select-field';
import { TextArea } from '@app/components/form/text-area';
import { textControl } from '@app/components/form/text-control';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { SeparatorComponent } from '@app/components/separator/separator.component';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { injectPage, Navigation } from '@app/core/navigation';
import { idOf } from '@app/models/entity';
import { File } from '@app/models/file';
import { GateOccurrence } from '@app/models/occurrence';
import type { PickedResidence } from '@app/pages/condo/residence-picker/residence-picker-modal';
import { OccurrenceService } from '@app/services/occurrence.service';
import { AddressedUnits } from './addressed-units';
import { TrackingCodesField } from './tracking-codes-field';

/** What happens at the gate, with the texts that say so. */
const KINDS = [
  {
    value: 'DELIVERY',
    label: 'Recebimento de encomenda',
    title: 'Recebimento de encomenda',
    description: 'Chegou encomenda para sua residência, compareça a portaria para retirá-la.',
  },
  {
    value: 'NOISE',
    label: 'Excesso de barulho após às 22h',
    title: 'Excesso de barulho após às 22h',
    description: 'Lembrando que não é permitido fazer barulho após as 22h.',
  },
  { value: 'OTHER', label: 'Outros', title: '', description: '' },
];

/** A notice of the gate to some units, new or corrected. Yields true when it was saved. */
@Component({
  selector: 'gate-new-occurrence-page',
  imports: [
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
    TextArea,
    TrackingCodesField,
  ],
  templateUrl: './gate-new-occurrence-page.html',
})
export class GateNewOccurrencePage implements OnInit {
  readonly occurrence = input<GateOccurrence>();
  readonly page = injectPage<boolean>();

  private readonly actions = inject(Actions);
  private readonly navigation: Navigation = inject(Navigation);
  private readonly occurrences = inject(OccurrenceService);
  protected readonly condo = injectCondo();
  protected readonly kinds = KINDS;

  protected readonly texts = new FormGroup({
    portariaType: textControl(Validators.required),
    title: textControl(Validators.required),
    description: textControl(Validators.required),
  });
  protected readonly isIncomplete = isInvalid(this.texts);
  protected readonly kind = toSignal(this.texts.controls.portariaType.valueChanges);
  protected readonly checkedResidences = new FormControl<PickedResidence[]>([], { nonNullable: true, validators: Validators.required });
  protected readonly form = new FormGroup({ texts: this.texts, checkedResidences: this.checkedResidences });
  protected readonly trackingNumbers = signal<string[]>([]);
  protected readonly attachments = signal<File[]>([]);
  private readonly codesField = viewChild(TrackingCodesField);

  constructor() {
    this.texts.controls.portariaType.valueChanges.pipe(takeUntilDestroyed()).subscribe((type) => this.applyKind(type));
  }

  ngOnInit(): void {
    const edited = this.occurrence();
    if (edited) {
      const { title, description, subType } = edited;
      this.texts.controls.portariaType.setValue(subType);
      this.texts.patchValue({ title, description }, { emitEvent: false });
      this.texts.updateValueAndValidity();
      this.checkedResidences.setValue(edited.viewers.residences);
      this.trackingNumbers.set(edited.trackingNumbers);
      this.attachments.set(edited.pictures);
    }
  }

  /** The usual kinds have a title that everybody knows. */
  private applyKind(type: string): void {
    const { title, description } = this.texts.controls;
    const kind = KINDS.find(({ value }) => value === type);
    title.reset(kind?.title);
    description.reset(kind?.description);
    if (kind?.title) {
      title.disable();
    } else {
      title.enable();
    }
  }

  protected async selectResidences(): Promise<void> {
    const chosen = this.checkedResidences.value;
    const picked = await this.navigation.ask('ResidencePickerModal', { isMultipleSelection: true, residencesToHide: chosen.map(idOf) });
    if (Array.isArray(picked)) {
      this.checkedResidences.setValue([...chosen, ...picked]);
    }
  }

  protected async onSubmit(): Promise<void> {
    if (this.codesField()?.finish() === false) {
      return;
    }
    const edited = this.occurrence();
    const { portariaType, title, description } = this.texts.getRawValue();
    const body = {
      title,
      description,
      viewers: { residences: this.checkedResidences.value.map(idOf) },
      type: 'GATE',
      pictures: this.attachments().map(idOf),
      subType: portariaType,
      ...(portariaType === 'DELIVERY' && { trackingNumbers: this.trackingNumbers() }),
      ...(edited && { _id: edited._id }),
    };
    const { done } = await this.actions.run<unknown>({
      loading: 'Postando...',
      request: () =>
        edited
          ? this.occurrences.updateOcurrence(this.condo._id, edited._id, body)
          : this.occurrences.createOccurrence(this.condo._id, body),
      failure: { title: 'Problema ao submeter', message: 'Não foi possível postar esta ocorrência.\nTente novamente.' },
    });
    if (done) {
      await this.page.close(true);
    }
  }
}

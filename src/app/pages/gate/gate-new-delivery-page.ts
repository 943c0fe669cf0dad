import { Component, inject, input, OnInit, signal, viewChild } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { FilePickerComponent } from '@app/components/file-picker/file-picker.component';
import { isInvalid } from '@app/components/form/errors';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { TagsField } from '@app/components/form/tags-field';
import { TextArea } from '@app/components/form/text-area';
import { textControl } from '@app/components/form/text-control';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { SeparatorComponent } from '@app/components/separator/separator.component';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { injectPage, Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { idOf } from '@app/models/entity';
import { File } from '@app/models/file';
import { GateOccurrence } from '@app/models/occurrence';
import type { PickedResidence } from '@app/pages/condo/residence-picker/residence-picker-modal';
import { OccurrenceService } from '@app/services/occurrence.service';
import { AddressedUnits } from './addressed-units';
import { ownMessage, usualMessage } from './delivery-message';
import { TrackingCodesField } from './tracking-codes-field';

/** Registers a parcel that has arrived for a unit, or corrects one. Yields true when it was saved. */
@Component({
  selector: 'gate-new-delivery-page',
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
    SeparatorComponent,
    TagsField,
    TextArea,
    TrackingCodesField,
  ],
  templateUrl: './gate-new-delivery-page.html',
})
export class GateNewDeliveryPage implements OnInit {
  readonly occurrence = input<GateOccurrence>();
  readonly page = injectPage<boolean>();

  private readonly actions = inject(Actions);
  private readonly navigation: Navigation = inject(Navigation);
  private readonly occurrences = inject(OccurrenceService);
  private readonly session = inject(SessionService);
  protected readonly condo = injectCondo();

  protected readonly texts = new FormGroup({ title: textControl(Validators.required), description: textControl(Validators.required) });
  protected readonly isIncomplete = isInvalid(this.texts);
  protected readonly checkedResidences = new FormControl<PickedResidence[]>([], { nonNullable: true, validators: Validators.required });
  protected readonly form = new FormGroup({ texts: this.texts, checkedResidences: this.checkedResidences });
  protected readonly trackingNumbers = signal<string[]>([]);
  protected readonly tags = signal<string[]>([]);
  protected readonly attachments = signal<File[]>([]);
  private readonly codesField = viewChild.required(TrackingCodesField);
  private readonly tagsField = viewChild.required(TagsField);

  ngOnInit(): void {
    const edited = this.occurrence();
    if (edited) {
      this.texts.setValue({ title: edited.title, description: edited.description });
      this.checkedResidences.setValue(edited.viewers.residences);
      this.trackingNumbers.set(edited.trackingNumbers);
      this.tags.set(edited.tags);
      this.attachments.set(edited.pictures);
    } else {
      this.texts.setValue({ title: 'Recebimento de encomenda', description: ownMessage(this.condo) || usualMessage(this.condo) });
    }
  }

  /** A parcel is for one unit: another choice takes the place of the first. */
  protected async selectResidences(): Promise<void> {
    const chosen = this.checkedResidences.value;
    const picked = await this.navigation.openModal('ResidencePickerModal', {
      canGetResidencesWithoutCondoUser: this.session.user!.isJanitorOnCondo(this.condo._id),
      condoIdParam: this.condo._id,
      residencesToHide: chosen.map(idOf),
    });
    if (picked && !Array.isArray(picked)) {
      this.checkedResidences.setValue([picked, ...chosen.slice(1)]);
    }
  }

  protected async onSubmit(): Promise<void> {
    this.codesField().finish();
    this.tagsField().add();
    const edited = this.occurrence();
    const body = {
      ...this.texts.getRawValue(),
      viewers: { residences: this.checkedResidences.value.map(idOf) },
      type: 'GATE',
      pictures: this.attachments().map(idOf),
      subType: 'DELIVERY',
      trackingNumbers: this.trackingNumbers(),
      tags: this.tags(),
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

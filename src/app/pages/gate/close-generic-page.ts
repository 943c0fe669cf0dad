/*
 * Shows one form in two states, chosen by whether the notice is closed. For an open notice the
 * text and the file strip can be edited, and the button in the header submits the frame, which
 * leads to onSubmit and from there to GateClosing. For a closed one ngOnInit copies the stored
 * text and files in and disables the form, and the template leaves out the buttons for confirming
 * and attaching.
 */
import { Component, computed, input, OnInit, signal } from '@angular/core';
import { FormGroup, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { of } from 'rxjs';
import { FilePickerComponent } from '@app/components/file-picker/file-picker.component';
import { FormFrame } from '@app/components/form/form-frame';
import { TextArea } from '@app/components/form/text-area';
import { textControl } from '@app/components/form/text-control';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { injectCondo } from '@app/core/condo';
import { injectPage } from '@app/core/navigation';
import { idOf } from '@app/models/entity';
import { File } from '@app/models/file';
import { GateOccurrence } from '@app/models/occurrence';
import { GateClosing } from '@app/services/gate-closing';

/** Closes a notice of the gate with a text and files, or shows how it was closed. Yields true when the opener's list is out of date. */
@Component({
  selector: 'close-generic-page',
  imports: [FilePickerComponent, FormFrame, Header, IonButton, IonContent, IonFooter, IonIcon, TextArea],
  template: `
    <app-header [title]="isClosed() ? 'Detalhes da ocorrência' : 'Fechamento de ocorrência'">
      @if (!isClosed()) {
        <ion-button end [disabled]="frame.isUploading()" (click)="frame.submit()">Confirmar</ion-button>
      }
    </app-header>
    <ion-content>
      <app-form #frame [group]="closeForm" (send)="onSubmit()">
        <app-text-area
          label="Detalhes"
          placeholder="Insira os detalhes do fechamento de ocorrência"
          errors="* Detalhes é obrigatório"
          [rows]="5"
          [control]="closeForm.controls.closingDetails"
        />
        @if (!isClosed() || attachments().length) {
          <h2>Anexos</h2>
        }
        <file-picker-component
          #strip
          [(files)]="attachments"
          [condo]="condo"
          [useFileViewer]="true"
          [canAddFile]="!isClosed()"
          [canRemoveFile]="!isClosed()"
        />
      </app-form>
    </ion-content>
    @if (!isClosed()) {
      <ion-footer>
        <ion-button fill="clear" (click)="strip.pickFile()">
          <ion-icon slot="start" name="attach" aria-hidden="true" />
          Anexos
        </ion-button>
      </ion-footer>
    }
  `,
})
export class CloseGenericPage implements OnInit {
  readonly occurrence = input.required<GateOccurrence>();
  readonly page = injectPage<boolean>();

  protected readonly condo = injectCondo();
  /**
   * The control bears the name of the record's property, so ngOnInit can set it and onSubmit can
   * spread the group's value without renaming.
   */
  protected readonly closeForm = new FormGroup({ closingDetails: textControl(Validators.required, Validators.minLength(3)) });
  /**
   * Bound both ways to the file strip: what the user adds or removes there is what onSubmit reads
   * here. It starts empty for an open notice.
   */
  protected readonly attachments = signal<File[]>([]);
  /**
   * A computed runs when first read, so it may stand here although the required input has no value
   * yet while the fields are being set up.
   */
  protected readonly isClosed = computed(() => this.occurrence().isClosed());
  private readonly closing = new GateClosing();

  ngOnInit(): void {
    const { closingDetails, subTypeAttachments } = this.occurrence();
    if (this.isClosed()) {
      this.closeForm.setValue({ closingDetails });
      // Disabling also takes the control out of validation, so a stored text that is empty or
      // shorter than three characters shows no error.
      this.closeForm.disable();
      this.attachments.set(subTypeAttachments);
    }
  }

  protected async onSubmit(): Promise<void> {
    // Files go in through idOf instead of as whole objects. The text "Feito" with two files gives
    // closingDetails "Feito" and a list of two entries; without files the list is empty, not
    // absent.
    const details = { ...this.closeForm.getRawValue(), subTypeAttachments: this.attachments().map(idOf) };
    // GateClosing takes the details as an observable, which the parcel page uses to wait for an
    // upload. Here there is nothing to wait for, so of wraps them as they are. A falsy answer
    // leaves the page open with the text and files still in it.
    if (await this.closing.close(this.occurrence(), of(details), 'Esta ocorrência já foi encerrada!')) {
      await this.page.close(true);
    }
  }
}

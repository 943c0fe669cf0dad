/*
 * Lets a resident write or edit a public post from one of their units. The header button submits
 * the form, whose send event runs onSubmit; the inherited save then sends the draft, which gets
 * its record from read, and closes the page on success. The controls belong to the base classes,
 * so the template merely hands them on.
 */
import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Attachments } from '@app/components/file-picker/attachments';
import { FormFrame } from '@app/components/form/form-frame';
import { Header } from '@app/components/header/header';
import { ResidentFields } from '@app/pages/occurrence/resident-fields';
import { ResidentFormBase } from '@app/pages/occurrence/resident-form-base';

/** A post of a resident that everybody in the condo can read. */
@Component({
  selector: 'public-occurrence-page',
  imports: [Attachments, FormFrame, Header, IonButton, IonContent, ResidentFields],
  template: `
    <app-header [title]="isEditingOccurrence ? 'Editar ocorrência pública' : 'Nova ocorrência pública'">
      <ion-button end [disabled]="form.isUploading()" (click)="form.submit()">{{ isEditingOccurrence ? 'Salvar' : 'Criar' }}</ion-button>
    </app-header>
    <ion-content>
      <app-form #form [group]="occurrenceForm" (send)="onSubmit()">
        <app-resident-fields [fields]="fields" />
        <app-attachments [(files)]="attachments" [condo]="condo" />
      </app-form>
    </ion-content>
  `,
})
export class PublicOccurrencePage extends ResidentFormBase {
  /**
   * With no text for created, a new post closes the form without a toast.
   */
  onSubmit(): void {
    void this.save({
      notCreated: 'Não foi possível criar esta ocorrência.\nTente novamente.',
      notUpdated: 'Não foi possível atualizar esta ocorrência.\nTente novamente.',
    });
  }

  /**
   * The unit is added here, as buildOccurence covers just title, description and attachments.
   */
  protected read() {
    return { ...this.buildOccurence(), type: 'PUBLIC' as const, residence: this.residence.value };
  }
}

/*
 * Joins a strip of files with a button that adds to it. The list is bound both ways through this
 * component, so the parent and the `FilePickerComponent` work on the same one. Picking and
 * uploading happen in the strip; this component passes the tap down and the result up.
 */
import { Component, input, model, output, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@app/components/ion-icon';
import { Condo } from '@app/models/condo';
import { File } from '@app/models/file';
import { SeparatorComponent } from '@app/components/separator/separator.component';
import { FilePickerComponent } from './file-picker.component';

/** The files of a form: a strip of them, and the button that adds one. */
@Component({
  selector: 'app-attachments',
  imports: [FilePickerComponent, IonButton, IonIcon, SeparatorComponent],
  template: `
    <separator />
    <file-picker-component [(files)]="files" [condo]="condo()" [useFileViewer]="true" (onUploadCompleted)="uploaded.emit($event)" />
    <ion-button fill="clear" (click)="pickFile()">
      <ion-icon slot="start" name="attach" aria-hidden="true" />
      Adicione um arquivo
    </ion-button>
  `,
  styles: `
    /* The button says what the tile beside it is for; below a full strip it has a line of its own. */
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 0 var(--app-space-2);
    }
    separator {
      flex: 1 0 100%;
      margin: var(--app-space-4) 0;
    }
    file-picker-component {
      min-width: 0;
      max-width: 100%;
    }
  `,
})
export class Attachments {
  /**
   * A model and not an input, because the strip writes to it when files are added or removed.
   */
  readonly files = model.required<File[]>();
  readonly condo = input.required<Condo>();
  /** Emits the whole list after each upload, or nothing after a failure. */
  readonly uploaded = output<File[] | undefined>();

  /**
   * Stands outside any condition in the template, so it is there once the view has been created;
   * reading it earlier throws.
   */
  private readonly strip = viewChild.required(FilePickerComponent);

  /**
   * Public, so a parent can open the same choice from elsewhere.
   */
  pickFile(): void {
    this.strip().pickFile();
  }
}

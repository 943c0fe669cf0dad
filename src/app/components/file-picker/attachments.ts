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
    :host {
      display: flex;
      flex-direction: column;
    }
    ion-button {
      align-self: flex-end;
    }
  `,
})
export class Attachments {
  readonly files = model.required<File[]>();
  readonly condo = input.required<Condo>();
  /** The whole list; nothing after a failure. */
  readonly uploaded = output<File[] | undefined>();

  private readonly strip = viewChild.required(FilePickerComponent);

  pickFile(): void {
    this.strip().pickFile();
  }
}

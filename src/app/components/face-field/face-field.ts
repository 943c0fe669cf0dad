import { Component, inject, input, model, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { PhotoViewer } from '@app/components/media/photo-viewer';
import { EMPTY_PICTURE, FaceDirective } from '@app/directives/face.directive';
import { Condo } from '@app/models/condo';
import { File } from '@app/models/file';
import { FilePickerComponent } from '@app/components/file-picker/file-picker.component';
import { Sending } from '@app/components/file-picker/sending';

/** A person's picture, and the way to another one. Put it into an `app-form`, which waits for the upload. */
@Component({
  selector: 'app-face-field',
  imports: [FaceDirective, FilePickerComponent, IonButton, Sending],
  template: `
    @if (picker.isUploading()) {
      <div class="face"><app-sending /></div>
    } @else {
      <button
        type="button"
        class="face"
        [attr.aria-label]="opensPicture() ? 'Ver imagem' : 'Escolher imagem'"
        (click)="opensPicture() ? showPicture() : picker.pickFile()"
      >
        <!-- A wide logo in place of a picture is shown whole. -->
        <img alt="" [style.object-fit]="picture() ? 'cover' : 'scale-down'" [face]="picture()" [emptyPicture]="emptyPicture()" />
      </button>
    }
    <!-- The form waits for the upload: whoever has a bad line goes on without it. -->
    @if (picker.isUploading()) {
      <ion-button fill="clear" (click)="picker.cancelUploads()">Cancelar envio</ion-button>
    } @else {
      <ion-button fill="clear" (click)="picker.pickFile()">Alterar imagem</ion-button>
    }
    <file-picker-component
      #picker
      hidden
      [onlyImage]="true"
      [useSingleFile]="true"
      [faceCrop]="isPerson()"
      [condo]="condo()"
      (onUploadCompleted)="take($event)"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      margin-bottom: var(--app-space-4);
    }
    .face {
      display: grid;
      /* A row of its own height would grow with an upright picture. */
      grid-template: 100% / 100%;
      place-items: center;
      width: 128px;
      height: 128px;
      padding: 0;
      overflow: hidden;
      border-radius: 50%;
      background: var(--ion-color-light);
    }
    img {
      width: 100%;
      height: 100%;
    }
  `,
})
export class FaceField {
  readonly picture = model<File | null>(null);
  readonly emptyPicture = input(EMPTY_PICTURE);
  /** The service cuts the picture to the face. */
  readonly isPerson = input(true);
  /** Whether a tap on the picture shows it large. Otherwise it asks for another one. */
  readonly opensPicture = input(false);
  /** Where the picture belongs to the condo. */
  readonly condo = input<Condo>();
  /** An upload failed; the former picture stays unless the host takes it away. */
  readonly failed = output();

  private readonly photoViewer = inject(PhotoViewer);

  protected showPicture(): void {
    void this.photoViewer.show(this.picture()?.url || this.emptyPicture());
  }

  protected take(file?: File): void {
    if (file) {
      this.picture.set(file);
    } else {
      this.failed.emit();
    }
  }
}

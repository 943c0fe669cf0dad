import { Component, ElementRef, input, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@app/components/ion-icon';

/** Opens the system's file chooser and hands the choice to its host, which may also hide the button. */
@Component({
  selector: 'upload-button',
  imports: [IonButton, IonIcon],
  template: `
    <ion-button [style.display]="displayButton() ? null : 'none'" [disabled]="disabled()" (click)="callback()">
      @if (showIcon()) {
        <ion-icon [slot]="buttonText() ? (iconOnLeft() ? 'start' : 'end') : 'icon-only'" [name]="iconName()" />
      }
      {{ buttonText() }}
    </ion-button>
    <input #chooser type="file" accept="*, capture=camera" hidden [multiple]="multiple()" (change)="choose()" />
  `,
})
export class UploadButtonComponent {
  readonly showIcon = input(true);
  readonly iconName = input('cloud-upload');
  readonly iconOnLeft = input(false);
  readonly buttonText = input('');
  readonly displayButton = input(true);
  readonly disabled = input(false);
  readonly multiple = input(true);
  readonly btnCallback = input<(files: FileList) => void>();

  private readonly chooser = viewChild.required<ElementRef<HTMLInputElement>>('chooser');

  callback(): void {
    const chooser = this.chooser().nativeElement;
    // A browser reports no change when the same file is chosen again, as after a failed upload.
    chooser.value = '';
    chooser.dispatchEvent(new MouseEvent('click', { bubbles: true }));
  }

  protected choose(): void {
    const { files } = this.chooser().nativeElement;
    if (files?.length) {
      this.btnCallback()?.(files);
    }
  }
}

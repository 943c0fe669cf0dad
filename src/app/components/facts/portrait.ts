import { Component, inject, input } from '@angular/core';
import { PhotoViewer } from '@app/components/media/photo-viewer';
import { EMPTY_PICTURE, FaceDirective } from '@app/directives/face.directive';
import { File } from '@app/models/file';

/** Heads the card of a person or a condo: the picture, which a tap enlarges, and the name. What else is said of them stands below. */
@Component({
  selector: 'app-portrait',
  imports: [FaceDirective],
  template: `
    <button type="button" aria-label="Ver foto" [disabled]="!picture()?.url" (click)="photos.show(picture()?.url)">
      <img alt="" width="128" height="128" [face]="picture()" [emptyPicture]="emptyPicture()" />
    </button>
    @if (name()) {
      <h1>{{ name() }}</h1>
    }
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      flex-direction: column;
      gap: var(--app-space-3);
      padding: var(--app-space-5) var(--app-space-4) var(--app-space-4);
    }
    button {
      padding: 0;
      border-radius: 50%;
      background: none;
    }
    img {
      display: block;
    }
    h1 {
      margin: 0;
      font-size: var(--app-text-title);
      font-weight: 700;
      text-align: center;
    }
  `,
})
export class Portrait {
  readonly picture = input<File | null>();
  readonly emptyPicture = input(EMPTY_PICTURE);
  readonly name = input('');

  protected readonly photos = inject(PhotoViewer);
}

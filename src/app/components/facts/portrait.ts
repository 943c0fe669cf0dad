import { Component, inject, input } from '@angular/core';
import { PhotoViewer } from '@app/components/media/photo-viewer';
import { FaceDirective } from '@app/directives/face.directive';
import { File } from '@app/models/file';

/** Heads the card of a person: the face, which a tap enlarges. What the person is stands below it. */
@Component({
  selector: 'app-portrait',
  imports: [FaceDirective],
  template: `
    <button type="button" aria-label="Ver foto" [disabled]="!picture()?.url" (click)="photos.show(picture()?.url)">
      <img alt="" width="128" height="128" [face]="picture()" />
    </button>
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
  `,
})
export class Portrait {
  readonly picture = input<File | null>();

  protected readonly photos = inject(PhotoViewer);
}

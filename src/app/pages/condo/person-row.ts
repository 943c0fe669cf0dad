import { Component, inject, input, output } from '@angular/core';
import { IonIcon } from '@app/components/ion-icon';
import { PhotoViewer } from '@app/components/media/photo-viewer';
import { FaceDirective } from '@app/directives/face.directive';
import { User } from '@app/models/user';

/** A person in a list: a tap on the picture enlarges it, a tap anywhere else chooses the person where that leads on. */
@Component({
  selector: 'person-row',
  imports: [FaceDirective, IonIcon],
  template: `
    @let picture = person().picture;
    <button type="button" class="picture" aria-label="Ver foto" [disabled]="!picture?.url && !canOpen()" (click)="tapPicture()">
      <img alt="" width="44" height="44" [face]="picture" />
    </button>
    <button type="button" class="name" [disabled]="!canOpen()" (click)="open.emit()">
      <span>
        {{ person().firstName }} {{ person().lastName }}
        @if (note()) {
          <small class="muted">{{ note() }}</small>
        }
      </span>
      @if (canOpen()) {
        <ion-icon name="chevron-forward" aria-hidden="true" />
      }
    </button>
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 0 var(--app-space-3);
      padding: var(--app-space-2) var(--app-space-4);
      background: var(--ion-item-background);
    }
    button {
      padding: 0;
      background: none;
      color: inherit;
      font: inherit;
      text-align: start;
    }
    .picture {
      flex: none;
      height: 44px;
    }
    .name {
      display: flex;
      flex: 1 1 160px;
      align-items: center;
      gap: var(--app-space-2);
      min-height: var(--app-target);
    }
    .name span {
      flex: 1;
      min-width: 0;
      overflow-wrap: anywhere;
    }
    small {
      display: block;
    }
    ion-icon {
      flex: none;
      color: var(--app-muted);
    }
  `,
})
export class PersonRow {
  readonly person = input.required<User>();
  /** A second line: what the person is here. */
  readonly note = input('');
  readonly canOpen = input(false);
  readonly open = output();

  private readonly photos = inject(PhotoViewer);

  protected tapPicture(): void {
    const url = this.person().picture?.url;
    if (url) {
      void this.photos.show(url);
    } else {
      this.open.emit();
    }
  }
}

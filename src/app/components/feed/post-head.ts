/*
 * Lays out the author's picture, the name, the time and an optional button for more in one row.
 * What it shows comes from its inputs. A tap on the picture opens the viewer, a tap on the name is
 * left to `AuthorButton` with its own role check, and a tap on the options is passed to the
 * parent.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@app/components/ion-icon';
import { PhotoViewer } from '@app/components/media/photo-viewer';
import { EMPTY_PICTURE, FaceDirective } from '@app/directives/face.directive';
import { Occurrence } from '@app/models/occurrence';
import { TimeAgoPipe } from '@app/pipes/time-ago.pipe';
import { AuthorButton } from './author-button';

/** The top of a post's card: who wrote it and when, and the way to what can be done with it. */
@Component({
  selector: 'app-post-head',
  imports: [AuthorButton, FaceDirective, IonBadge, IonButton, IonIcon, TimeAgoPipe],
  template: `
    @let author = post().createdBy;
    <button type="button" class="face" aria-label="Ver imagem" (click)="showImageOnViewer(author?.picture?.url)">
      <img alt="" width="44" height="44" [face]="author?.picture" />
    </button>
    <div class="texts">
      @if (news()) {
        <ion-badge color="danger">{{ news() }}</ion-badge>
      }
      <button [author]="author" [isForStaff]="isForStaff()">{{ title() }}</button>
      <p class="muted">
        {{ post().createdAt | timeAgo: 'DD/MM/YY HH:mm' }}<span>&nbsp;∙&nbsp;<ion-icon [name]="icon()" aria-hidden="true" /></span>
      </p>
    </div>
    @if (hasAction()) {
      <ion-button fill="clear" color="medium" aria-label="Opções" (click)="action.emit()"
        ><ion-icon slot="icon-only" name="chevron-down"
      /></ion-button>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--app-space-3);
    }
    .face {
      flex: none;
      padding: 0;
      background: none;
      line-height: 0;
    }
    .texts {
      flex: 1;
      min-width: 0;
      overflow-wrap: break-word;
    }
    p {
      margin: 2px 0 0;
      font-size: var(--app-text-small);
    }
    /* Never alone on a line. */
    p span {
      white-space: nowrap;
    }
    p ion-icon {
      vertical-align: middle;
    }
    /* Beside the text: the touch that takes it away must not move what is touched. */
    ion-badge {
      float: right;
      margin-left: var(--app-space-1);
    }
    /* Its own room inside is gap enough. */
    ion-button {
      margin: 0 calc(-1 * var(--app-space-2)) 0 calc(-1 * var(--app-space-3));
    }
  `,
})
export class PostHead {
  /**
   * Its author may be missing: the template and `title` reach through `?.`, and the button with
   * the name is then disabled.
   */
  readonly post = input.required<Occurrence>();
  /** How the author signs, where that isn't the whole name. */
  readonly signature = input<string>();
  /** What stands after the author's name. */
  readonly place = input('');
  /** The name leads gatekeepers to the author's page too. */
  readonly isForStaff = input(false);
  readonly icon = input.required<string>();
  /** The word of the red badge. */
  readonly news = input('');
  /**
   * Has to be true for `action` to fire, as the options button is drawn only then.
   */
  readonly hasAction = input(false);
  readonly action = output();

  /**
   * A full name 'Ana' with the place '101A' gives 'Ana - 101A'; an empty place is filtered out, so
   * no dash is left over. An empty signature still replaces the full name, since `??` passes over
   * null and undefined only, and the place then stands alone.
   */
  protected readonly title = computed(() =>
    [this.signature() ?? this.post().createdBy?.fullName, this.place()].filter(Boolean).join(' - '),
  );

  private readonly photoViewer = inject(PhotoViewer);

  /**
   * The default steps in for an undefined url, as when there is no author or no picture; the `||`
   * below does the same for an empty string. The viewer opens either way.
   */
  protected showImageOnViewer(url = EMPTY_PICTURE): void {
    void this.photoViewer.show(url || EMPTY_PICTURE);
  }
}

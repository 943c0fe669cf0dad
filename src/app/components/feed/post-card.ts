import { Component, computed, inject, input, output, ViewEncapsulation } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { Files } from '@app/components/files/files';
import { IonIcon } from '@app/components/ion-icon';
import { PhotoViewer } from '@app/components/media/photo-viewer';
import { StatusChip } from '@app/components/status-chip/status-chip';
import { EMPTY_PICTURE, FaceDirective } from '@app/directives/face.directive';
import type { Occurrence } from '@app/models/occurrence';
import type { User } from '@app/models/user';
import { TimeAgoPipe } from '@app/pipes/time-ago.pipe';
import { AuthorButton } from './author-button';

/** Whatever somebody of the condo has written; only occurrences have all of it. */
interface Post extends Partial<
  Pick<Occurrence, 'pictures' | 'statusLabel' | 'protocolYear' | 'protocolMonth' | 'protocolSeq' | 'isVotingType'>
> {
  readonly createdBy?: User | null;
  readonly createdAt: string;
  readonly status?: string;
}

/**
 * The card of a post: who wrote it and when, its title, its text and pictures, its protocol and, with `showsStatus`, what
 * became of it. Marked with `text`, the text stands above the pictures; unmarked content comes below them, and what is
 * marked with `closing` below the status. What is marked with `foot` is the row of buttons at the lower edge. Facts are
 * a `dl`:
 *
 *     <app-post-card icon="lock-closed-outline" [post]="post" [heading]="post.title" [showsStatus]="true">
 *       <p text>{{ post.description }}</p>
 *       <dl><dt>Enviado para:</dt><dd>101A</dd></dl>
 *       <button foot postButton icon="chatbubble-outline" (click)="…">2 Mensagens</button>
 *     </app-post-card>
 */
@Component({
  selector: 'app-post-card',
  encapsulation: ViewEncapsulation.None,
  imports: [AuthorButton, FaceDirective, Files, IonBadge, IonButton, IonCard, IonIcon, StatusChip, TimeAgoPipe],
  template: `
    @let one = post();
    <ion-card [class]="edge()">
      <div class="head">
        <button type="button" class="face" aria-label="Ver imagem" (click)="showImageOnViewer(one.createdBy?.picture?.url)">
          <img alt="" width="44" height="44" [face]="one.createdBy?.picture" />
        </button>
        <div>
          @if (news()) {
            <ion-badge color="danger">{{ news() }}</ion-badge>
          }
          <button [author]="one.createdBy" [isForStaff]="isForStaff()">{{ author() }}</button>
          <p class="muted">
            {{ one.createdAt | timeAgo: 'DD/MM/YY HH:mm' }}<span>&nbsp;∙&nbsp;<ion-icon [name]="icon()" aria-hidden="true" /></span>
          </p>
        </div>
        @if (hasAction()) {
          <ion-button fill="clear" color="medium" aria-label="Opções" (click)="action.emit()"
            ><ion-icon slot="icon-only" name="chevron-down"
          /></ion-button>
        }
      </div>
      @if (heading()) {
        <h2>{{ heading() }}</h2>
      }
      <ng-content select="[text]" />
      @if (one.pictures?.length) {
        <app-files [files]="one.pictures!" />
      }
      <ng-content />
      @if (showsStatus() || hasProtocol()) {
        <p class="state">
          @if (showsStatus()) {
            <status-chip>{{ one.statusLabel }}</status-chip>
          }
          @if (hasProtocol()) {
            <span>Protocolo: {{ one.protocolYear }}{{ one.protocolMonth }}{{ one.protocolSeq }}</span>
          }
        </p>
      }
      <ng-content select="[closing]" />
      <footer><ng-content select="[foot]" /></footer>
    </ion-card>
  `,
  styleUrl: './post-card.scss',
})
export class PostCard {
  readonly post = input.required<Post>();
  readonly heading = input('');
  /** How the author signs, where that isn't the whole name. */
  readonly signature = input<string>();
  /** What stands after the author's name. */
  readonly place = input('');
  /** At the gate: there the name leads gatekeepers to the author's page too. */
  readonly isForStaff = input(false);
  readonly icon = input.required<string>();
  /** The word of the red badge. */
  readonly news = input('');
  /** Names the post's status and colours the card's edge by it. */
  readonly showsStatus = input(false);
  /** Colours the card's edge alone. */
  readonly state = input<'' | 'OPENED' | 'CLOSED'>('');
  readonly hasAction = input(false);
  readonly action = output();

  private readonly photoViewer = inject(PhotoViewer);

  protected readonly author = computed(() =>
    [this.signature() ?? this.post().createdBy?.fullName, this.place()].filter(Boolean).join(' - '),
  );
  /** Nobody asks for a poll by its number. */
  protected readonly hasProtocol = computed(() => !!this.post().protocolYear && !this.post().isVotingType?.());
  protected readonly edge = computed(() => {
    const status = this.showsStatus() ? this.post().status : this.state();
    return status && status !== 'PENDING' ? `edged ${status}` : status;
  });

  protected showImageOnViewer(url = EMPTY_PICTURE): void {
    void this.photoViewer.show(url || EMPTY_PICTURE);
  }
}

import { Component, computed, input, output, ViewEncapsulation } from '@angular/core';
import { IonCard } from '@ionic/angular/ion-card';
import { Files } from '@app/components/files/files';
import { Occurrence } from '@app/models/occurrence';
import { PostHead } from './post-head';

/**
 * The card of a post: who wrote it and when, its title, its text and pictures, its protocol and, with `showsStatus`, what
 * became of it. Marked with `text`, the text stands above the pictures; unmarked content comes below them, and what is
 * marked with `closing` below the status. What is marked with `foot` is the row of buttons at the lower edge. Facts are
 * a `dl`:
 *
 *     <app-post-card icon="lock-closed" [post]="post" [heading]="post.title" [showsStatus]="true">
 *       <p text>{{ post.description }}</p>
 *       <dl><dt>Enviado para:</dt><dd>101A</dd></dl>
 *       <button foot postButton icon="chatbubble" (click)="…">2 Mensagens</button>
 *     </app-post-card>
 *
 * A page whose posts have other colours sets `--opened`, `--closed` and `--canceled`.
 */
@Component({
  selector: 'app-post-card',
  encapsulation: ViewEncapsulation.None,
  imports: [Files, IonCard, PostHead],
  template: `
    @let one = post();
    <ion-card [class]="edge()">
      <app-post-head
        [post]="one"
        [signature]="signature()"
        [place]="place()"
        [isForStaff]="isForStaff()"
        [icon]="icon()"
        [news]="news()"
        [hasAction]="hasAction()"
        (action)="action.emit()"
      />
      @if (heading()) {
        <h2>{{ heading() }}</h2>
      }
      <ng-content select="[text]" />
      @if (one.pictures.length) {
        <app-files [files]="one.pictures" />
      }
      <ng-content />
      @if (showsStatus() || hasProtocol()) {
        <p class="state">
          @if (showsStatus()) {
            <strong>{{ one.statusLabel }}</strong>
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
  readonly post = input.required<Occurrence>();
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
  readonly state = input<'' | 'opened' | 'closed' | 'canceled'>('');
  readonly hasAction = input(false);
  readonly action = output();

  /** Nobody asks for a poll by its number. */
  protected readonly hasProtocol = computed(() => !!this.post().protocolYear && !this.post().isVotingType());
  protected readonly edge = computed(() => (this.showsStatus() ? this.post().status.toLowerCase() : this.state()));
}

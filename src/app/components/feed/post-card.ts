import { Component, input, output } from '@angular/core';
import { IonCard } from '@ionic/angular/ion-card';
import { Files } from '@app/components/files/files';
import { Occurrence } from '@app/models/occurrence';
import { PostHead } from './post-head';

/**
 * The card of a post: who wrote it and when, its title, its text and pictures. Marked with `text`, the text stands above
 * the pictures; unmarked content comes below them, and what is marked with `foot` is the row of buttons at the lower edge.
 */
@Component({
  selector: 'app-post-card',
  imports: [Files, IonCard, PostHead],
  template: `
    <ion-card [class]="state()">
      <app-post-head [post]="post()" [place]="place()" [icon]="icon()" [news]="news()" [hasAction]="hasAction()" (action)="action.emit()" />
      @if (heading()) {
        <h2>{{ heading() }}</h2>
      }
      <ng-content select="[text]" />
      <app-files [files]="post().pictures" />
      <ng-content />
      <footer><ng-content select="[foot]" /></footer>
    </ion-card>
  `,
  styleUrl: './post-card.scss',
})
export class PostCard {
  readonly post = input.required<Occurrence>();
  readonly heading = input('');
  /** What stands after the author's name. */
  readonly place = input('');
  readonly icon = input.required<string>();
  /** The word of the red badge. */
  readonly news = input('');
  /** Colours the card's edge. */
  readonly state = input<'' | 'opened' | 'closed' | 'canceled'>('');
  readonly hasAction = input(false);
  readonly action = output();
}

import { Component, ElementRef, inject, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { Feed } from '@app/services/feed';
import { NotificationBadges } from '@app/services/notification-badges';
import { DaySteps } from '@app/components/form/day-steps';
import { ListFrame } from '@app/components/list/list-frame';
import { Search } from '@app/components/search/search';

/** Frames the cards of a `Feed` inside `ion-content`. A page's own filter controls are marked with `filter`. */
@Component({
  selector: 'app-feed',
  imports: [DaySteps, IonButton, IonCard, IonProgressBar, ListFrame, ReactiveFormsModule, Search],
  templateUrl: './feed-frame.html',
  styleUrl: './feed-frame.scss',
  host: { '(ionRefresh)': 'badges()?.readAll()' },
})
export class FeedFrame {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  readonly feed = input.required<Feed<any>>();
  readonly badges = input<NotificationBadges>();
  readonly emptyText = input.required<string>();
  /** Stands below the last card of a list of several pages. */
  readonly endText = input.required<string>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** For the page's search button. */
  async toggleFilter(): Promise<void> {
    const { showFilter } = this.feed();
    if (!showFilter()) {
      await this.element.closest('ion-content')?.scrollToTop(200);
    }
    showFilter.update((isShown) => !isShown);
  }
}

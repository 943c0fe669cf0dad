/*
 * Edits the text and the two dates of a search through the controls the feed itself owns. Enter in
 * the text field applies the filter; a changed date doesn't do so here. The parent's own fields
 * are projected between the text and the dates.
 */
import { Component, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { DaySteps } from '@app/components/form/day-steps';
import { Search } from '@app/components/search/search';
import type { PostSearch } from '@app/services/post-search';

/** The filter card of a feed that has a `PostSearch`. A page's own fields stand in it. */
@Component({
  selector: 'app-post-filter',
  imports: [DaySteps, ReactiveFormsModule, Search],
  template: `
    @let search = feed().search;
    <app-search placeholder="Título ou descrição" [formControl]="search.text" (keyup.enter)="feed().applyFilter()" />
    <ng-content />
    @for (
      date of [
        { label: 'Data inicial', control: search.startDate },
        { label: 'Data final', control: search.endDate },
      ];
      track date.label
    ) {
      <app-day-steps [label]="date.label" [control]="date.control" />
    }
  `,
  styles: `
    app-search {
      margin-bottom: var(--app-space-3);
    }
  `,
})
export class PostFilter {
  /**
   * Asks for a shape, not for a feed class: whatever has these two members will do.
   */
  readonly feed = input.required<{ search: PostSearch; applyFilter(): Promise<void> }>();
}

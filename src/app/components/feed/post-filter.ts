import { Component, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { DaySteps } from '@app/components/form/day-steps';
import { Search } from '@app/components/search/search';
import { Occurrence } from '@app/models/occurrence';
import { PostFeed } from '@app/services/post-feed';

/** The filter card of a `PostFeed`. A page's own fields stand in it. */
@Component({
  selector: 'app-post-filter',
  imports: [DaySteps, ReactiveFormsModule, Search],
  template: `
    <app-search placeholder="Título ou descrição" [formControl]="feed().searchText" (keyup.enter)="feed().applyFilter()" />
    <ng-content />
    @for (
      date of [
        { label: 'Data inicial', control: feed().startDate },
        { label: 'Data final', control: feed().endDate },
      ];
      track date.label
    ) {
      <app-day-steps [label]="date.label" [control]="date.control" [max]="feed().maxDate" />
    }
  `,
  styles: `
    app-search {
      margin-bottom: var(--app-space-3);
    }
  `,
})
export class PostFilter {
  readonly feed = input.required<PostFeed<Occurrence>>();
}

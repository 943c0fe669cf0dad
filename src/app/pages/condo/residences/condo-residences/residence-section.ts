import { afterRenderEffect, ChangeDetectionStrategy, Component, computed, input, linkedSignal, output } from '@angular/core';
import { ListSection } from '@app/components/list/list-section';
import { Residence } from '@app/models/residence';
import { PagedList } from '@app/core/paged-list';
import { ResidenceRow } from './residence-row';

const ROWS_PER_FRAME = 5;

/** One of the register's lists under its heading, with a state and a way to load again of its own. */
@Component({
  selector: 'residence-section',
  imports: [ListSection, ResidenceRow],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './residence-section.html',
})
export class ResidenceSection {
  readonly list = input.required<PagedList<Residence>>();
  readonly heading = input.required<string>();
  readonly errorText = input.required<string>();
  readonly emptyText = input.required<string>();
  /** How many rows the grey bars stand for while the list loads. */
  readonly placeholders = input.required<number>();
  /** Counts the rows in the heading, and the requests in each row. */
  readonly showsRequests = input(false);
  readonly canOpen = input(false);
  readonly chosen = output<Residence>();

  private readonly drawn = linkedSignal<number, number>({
    source: () => this.list().items().length,
    computation: (length, before) => Math.min(length, Math.max(before?.value ?? 0, ROWS_PER_FRAME)),
  });
  protected readonly rows = computed(() => this.list().items().slice(0, this.drawn()));

  constructor() {
    // A whole page of rows at once would make the scrolling stumble.
    afterRenderEffect(() => {
      if (this.drawn() < this.list().items().length) {
        requestAnimationFrame(() => this.drawn.update((drawn) => drawn + ROWS_PER_FRAME));
      }
    });
  }
}

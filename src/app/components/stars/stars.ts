/*
 * Turns one number into five icons and a Portuguese label for screen readers, both computed from
 * the same input.
 */
import { Component, computed, input } from '@angular/core';
import { RowIcon } from '@app/components/record-row/row-icon';

/** Shows a mark, or the mean of several, in five stars and their halves. */
@Component({
  selector: 'app-stars',
  host: { role: 'img', '[attr.aria-label]': 'spoken()' },
  imports: [RowIcon],
  template: `
    @for (icon of icons(); track $index) {
      <row-icon [name]="icon" />
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      flex: none;
      gap: 2px;
      color: var(--app-star);
    }
  `,
})
export class Stars {
  readonly value = input<number>();

  protected readonly icons = computed(() => {
    // Counts in halves: 3.7 becomes 7, which fills the stars at 2, 4 and 6, halves the one at 8
    // and leaves 10 an outline.
    const halves = Math.round((this.value() ?? 0) * 2);
    return [2, 4, 6, 8, 10].map((full) => (halves >= full ? 'star' : halves === full - 1 ? 'star-half' : 'star-outline'));
  });
  protected readonly spoken = computed(() => {
    const value = this.value();
    // Zero reads as no mark, just like undefined.
    return value ? `${value.toLocaleString('pt-BR', { maximumFractionDigits: 1 })} de 5 estrelas` : 'Sem nota';
  });
}

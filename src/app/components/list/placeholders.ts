/*
 * Draws pulsing grey rows in place of content that is still loading. The row count becomes an
 * array with as many slots, and the template repeats one row for each: a circle spanning two
 * lines, then two bars of different width.
 */
import { Component, computed, input } from '@angular/core';

/** Stands in an `app-group` for the rows that are on their way. */
@Component({
  selector: 'app-placeholders',
  host: { role: 'status', 'aria-label': 'Carregando...' },
  template: `
    @for (_ of list(); track $index) {
      <div><i></i><i></i><i></i></div>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    div {
      display: grid;
      grid-template-columns: 44px 1fr;
      align-items: center;
      gap: var(--app-space-2) var(--app-space-3);
      padding: var(--app-space-3) var(--app-space-4);
      animation: breathe 0.8s infinite alternate;
    }
    i {
      width: 70%;
      height: 14px;
      border-radius: var(--app-radius-small);
      background: var(--ion-color-light);
    }
    i:first-child {
      grid-row: span 2;
      width: 44px;
      height: 44px;
      border-radius: 50%;
    }
    i:last-child {
      width: 45%;
    }
    @keyframes breathe {
      to {
        opacity: 0.5;
      }
    }
  `,
})
export class Placeholders {
  readonly rows = input(5);

  /**
   * The template's loop needs something to iterate: 3 yields three undefined slots, told apart by
   * index alone.
   */
  protected readonly list = computed(() => Array.from({ length: this.rows() }));
}

/*
 * Shows the title that keyTitle gives a key as a heading, computed from the input so that it
 * follows when another key is set.
 */
import { Component, computed, input } from '@angular/core';
import { CondoKey, keyTitle } from '@app/models/condo-key';

/** Names the key that a page is about. */
@Component({
  selector: 'key-heading',
  template: `<h2>Chave: {{ title() }}</h2>`,
  styles: `
    /* The label of a field stands on its upper edge. */
    :host {
      display: block;
      margin-bottom: var(--app-space-4);
    }
  `,
})
export class KeyHeading {
  readonly key = input.required<CondoKey>();
  protected readonly title = computed(() => keyTitle(this.key()));
}

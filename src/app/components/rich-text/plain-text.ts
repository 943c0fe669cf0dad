/*
 * Builds the text with its links in a detached fragment, then swaps it in after rendering, again
 * whenever the input changes.
 */
import { afterRenderEffect, Component, ElementRef, inject, input } from '@angular/core';
import { linkAddresses } from '@app/util/link-addresses';

/** Shows a text just as it was typed; the web addresses in it lead there. */
@Component({
  selector: '[plainText]',
  template: '',
  styles: `
    :host {
      overflow-wrap: anywhere;
      white-space: pre-line;
    }
    /* Above whatever makes the whole card one button. */
    :host ::ng-deep a {
      position: relative;
      z-index: 1;
    }
  `,
})
export class PlainText {
  readonly plainText = input.required<string | undefined>();

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterRenderEffect(() => {
      const text = document.createDocumentFragment();
      // A string is appended as a text node, so markup in it appears as typed characters;
      // undefined leaves the element without text.
      text.append(this.plainText() ?? '');
      linkAddresses(text);
      element.replaceChildren(text);
    });
  }
}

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
  `,
})
export class PlainText {
  readonly plainText = input.required<string>();

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterRenderEffect(() => {
      const text = document.createDocumentFragment();
      text.append(this.plainText());
      linkAddresses(text);
      element.replaceChildren(text);
    });
  }
}

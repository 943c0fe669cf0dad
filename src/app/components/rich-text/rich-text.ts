import { afterRenderEffect, Component, ElementRef, inject, input, ViewEncapsulation } from '@angular/core';
import { File } from '@app/models/file';
import { cleanHtml } from '@app/util/clean-html';
import { linkAddresses } from '@app/util/link-addresses';

/** Shows a text with its formatting and pictures, and nothing else that came along with it. */
@Component({
  selector: '[richText]',
  host: { class: 'rich-text' },
  encapsulation: ViewEncapsulation.None,
  template: '',
  styleUrl: './rich-text.scss',
})
export class RichText {
  readonly richText = input.required<string>();
  /** Web addresses that were typed as plain text lead there too. */
  readonly links = input(false);

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterRenderEffect(() => {
      const text = cleanHtml(this.richText());
      text.querySelectorAll('img').forEach((picture) => {
        picture.loading = 'lazy';
        picture.alt ||= 'Imagem';
        picture.addEventListener('error', () => (picture.src = File.NO_IMAGE), { once: true });
      });
      if (this.links()) {
        linkAddresses(text);
      }
      element.replaceChildren(text);
    });
  }
}

import { afterRenderEffect, Component, ElementRef, inject, input, ViewEncapsulation } from '@angular/core';
import { cleanHtml } from '../../util/clean-html';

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

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterRenderEffect(() => {
      const text = cleanHtml(this.richText());
      text.querySelectorAll('img').forEach((picture) => (picture.loading = 'lazy'));
      element.replaceChildren(text);
    });
  }
}

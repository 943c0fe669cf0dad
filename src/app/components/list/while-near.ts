import { NgTemplateOutlet } from '@angular/common';
import { afterNextRender, Component, contentChild, DestroyRef, ElementRef, inject, signal, TemplateRef } from '@angular/core';
import { watchNear } from '@app/util/watch-near';

/**
 * Holds a card, given as the template `#card`, only while it is near the visible part of the page; its place stays open. So a
 * list scrolls as lightly with hundreds of cards as with ten.
 */
@Component({
  selector: 'app-while-near',
  imports: [NgTemplateOutlet],
  host: { '[style.height.px]': 'place()' },
  template: `
    @if (place() === undefined) {
      <ng-container [ngTemplateOutlet]="card()" />
    }
  `,
  styles: `
    :host {
      /* The card's margins belong to its place. */
      display: flow-root;
    }
  `,
})
export class WhileNear {
  /** By its name: a query for any template would find those inside the card too and keep them for ever. */
  protected readonly card = contentChild.required<TemplateRef<unknown>>('card');
  /** The height of the card that is away. */
  protected readonly place = signal<number | undefined>(undefined);

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const end = watchNear(element, ({ isIntersecting, boundingClientRect: { height } }) => {
        // Nothing has a height on a page that lies below another one.
        if (isIntersecting || height) {
          this.place.set(isIntersecting ? undefined : height);
        }
      });
      destroyRef.onDestroy(end);
    });
  }
}

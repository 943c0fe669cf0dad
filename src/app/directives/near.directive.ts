import { afterRenderEffect, Directive, ElementRef, inject, input, output } from '@angular/core';
import { watchNear } from '@app/util/watch-near';

/**
 * Tells when the element comes near the visible part of the page. It looks again whenever `near` changes: a page of
 * a list that leaves its end in sight calls for the next one.
 */
@Directive({ selector: '[near]' })
export class NearDirective {
  readonly near = input.required<unknown>();
  readonly reached = output<void>();

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterRenderEffect((onCleanup) => {
      this.near();
      onCleanup(watchNear(element, ({ isIntersecting }) => isIntersecting && this.reached.emit()));
    });
  }
}

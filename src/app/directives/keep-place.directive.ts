import { afterNextRender, DestroyRef, Directive, ElementRef, inject, signal } from '@angular/core';

/**
 * Stands on the block inside `ion-content` that holds a list with its newest entry at the lower end. What is in sight
 * stays there while entries come or grow above or below it; at the end the list stays at its end.
 */
@Directive({ selector: '[keepPlace]' })
export class KeepPlaceDirective {
  readonly scroller = signal<HTMLElement | undefined>(undefined);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** The last entry in sight when the place was noted, and how far it lay below the lower edge. At the end of the list there is none. */
  private last?: Element;
  private below = 0;
  /** How far the list could scroll then. */
  private room = 0;

  constructor() {
    const destroyRef = inject(DestroyRef);
    afterNextRender(async () => {
      const scroller = await this.element.closest('ion-content')?.getScrollElement();
      if (!scroller || destroyRef.destroyed) {
        return;
      }
      const note = () => this.note(scroller);
      scroller.addEventListener('scroll', note, { passive: true });
      // Whatever grows, be it the list, a picture in it or the keyboard under it.
      const sizes = new ResizeObserver(() => this.keep());
      sizes.observe(scroller);
      sizes.observe(this.element);
      destroyRef.onDestroy(() => {
        scroller.removeEventListener('scroll', note);
        sizes.disconnect();
      });
      this.scroller.set(scroller);
    });
  }

  /** Goes to the newest entry, also to one that is yet to be drawn. */
  toEnd(): void {
    this.last = undefined;
    this.keep();
  }

  private note(scroller: HTMLElement): void {
    const room = scroller.scrollHeight - scroller.clientHeight;
    // Entries that have just come or gone move it by themselves: `keep` follows, and goes by what was before.
    if (room === this.room) {
      this.last = room - scroller.scrollTop < 1 ? undefined : (this.element.lastElementChild ?? undefined);
      this.below = this.last ? depth(this.last, scroller) : 0;
    }
  }

  private keep(): void {
    const scroller = this.scroller();
    if (scroller) {
      this.room = scroller.scrollHeight - scroller.clientHeight;
      scroller.scrollTop = this.last?.isConnected ? scroller.scrollTop + depth(this.last, scroller) - this.below : this.room;
    }
  }
}

/** How far the element's lower edge lies below that of the visible part. */
function depth(element: Element, scroller: HTMLElement): number {
  return element.getBoundingClientRect().bottom - scroller.getBoundingClientRect().bottom;
}

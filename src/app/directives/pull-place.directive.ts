import { Directive, ElementRef, inject, OnDestroy, OnInit } from '@angular/core';

/**
 * Moves the hint of a pull to its place above the list. The framework expects it right below the content: in a frame,
 * iPhones showed it behind the first row.
 */
@Directive({
  selector: 'ion-refresher',
  // Its spinners have no names. Screen readers are told by the list itself.
  host: { 'aria-hidden': 'true' },
})
export class PullPlaceDirective implements OnInit, OnDestroy {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    this.move();
  }

  /** A frame that depends on a condition only now stands in the page. */
  ngOnInit(): void {
    this.move();
  }

  ngOnDestroy(): void {
    this.element.remove();
  }

  private move(): void {
    const content = this.element.closest('ion-content');
    if (content !== this.element.parentElement) {
      content?.append(this.element);
    }
  }
}

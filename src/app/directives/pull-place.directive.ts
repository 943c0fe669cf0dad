import { Directive, ElementRef, inject, OnDestroy } from '@angular/core';

/**
 * The framework shows what tells of a pull only right below the content. Within a frame iPhones had it behind the first
 * row, and an empty gap above: from there it moves to its place.
 */
@Directive({
  selector: 'ion-refresher',
  // Its spinners have no names. Screen readers are told by the list itself.
  host: { 'aria-hidden': 'true' },
})
export class PullPlaceDirective implements OnDestroy {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    this.element.closest('ion-content')?.append(this.element);
  }

  ngOnDestroy(): void {
    this.element.remove();
  }
}

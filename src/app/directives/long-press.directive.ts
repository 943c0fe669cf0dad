import { Directive, ElementRef, inject, input, OnDestroy } from '@angular/core';

const HOLD = 500;
const TOLERANCE = 10;

/** Calls back when its element is held, by finger or mouse; letting go afterwards is no tap. Without a callback a slow tap is a tap. */
@Directive({
  selector: '[longPress]',
  host: {
    '[style.user-select]': '"none"',
    '[style.-webkit-touch-callout]': '"none"',
    '(pointerdown)': 'press($event)',
    '(pointermove)': 'move($event)',
    '(pointerup)': 'release()',
    '(pointercancel)': 'release()',
    '(pointerleave)': 'release()',
    '(contextmenu)': '$event.preventDefault()',
  },
})
export class LongPressDirective<T> implements OnDestroy {
  readonly pressCallback = input<(pressed: T) => void>();
  readonly pressObjPressed = input<T>();

  private start?: PointerEvent;
  private timer?: ReturnType<typeof setTimeout>;
  private pressed = false;

  constructor() {
    // Before the element's own tap handlers, which letting go must not reach.
    inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.addEventListener('click', (event) => this.swallow(event), { capture: true });
  }

  ngOnDestroy(): void {
    this.release();
  }

  protected press(event: PointerEvent): void {
    this.release();
    this.pressed = false;
    this.start = event;
    const callback = this.pressCallback();
    if (callback && event.button === 0) {
      this.timer = setTimeout(() => {
        this.pressed = true;
        callback(this.pressObjPressed() as T);
      }, HOLD);
    }
  }

  protected move(event: PointerEvent): void {
    if (this.start && Math.hypot(event.clientX - this.start.clientX, event.clientY - this.start.clientY) > TOLERANCE) {
      this.release();
    }
  }

  protected release(): void {
    clearTimeout(this.timer);
  }

  private swallow(event: Event): void {
    if (this.pressed) {
      this.pressed = false;
      event.preventDefault();
      event.stopImmediatePropagation();
    }
  }
}

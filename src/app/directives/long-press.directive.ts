import { booleanAttribute, Directive, ElementRef, inject, input, OnDestroy, signal } from '@angular/core';

const HOLD = 500;
const TOLERANCE = 10;

/** Calls back when its element is held, by finger or mouse; letting go afterwards is no tap. Without a callback a slow tap is a tap. */
@Directive({
  selector: '[longPress]',
  host: {
    '[class.held]': 'isHeld()',
    '[style.user-select]': '"none"',
    '[style.-webkit-touch-callout]': '"none"',
    '(pointerdown)': 'press($event)',
    '(pointermove)': 'move($event)',
    '(pointerup)': 'lift($event)',
    '(pointercancel)': 'release()',
    '(pointerleave)': 'release()',
    '(contextmenu)': '$event.preventDefault()',
  },
})
export class LongPressDirective<T> implements OnDestroy {
  readonly pressCallback = input<(pressed: T) => void>();
  readonly pressObjPressed = input<T>();
  /** The finger may move as long as it stays on the element: for what nobody holds by scrolling. */
  readonly maySlip = input(false, { transform: booleanAttribute });
  /** Until it counts. */
  protected readonly isHeld = signal(false);

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private start?: PointerEvent;
  private timer?: ReturnType<typeof setTimeout>;
  private hold?: () => void;

  ngOnDestroy(): void {
    this.release();
  }

  protected press(event: PointerEvent): void {
    this.release();
    this.start = event;
    const callback = this.pressCallback();
    if (callback && event.button === 0) {
      this.hold = () => {
        this.release();
        swallowRelease();
        callback(this.pressObjPressed() as T);
      };
      this.timer = setTimeout(this.hold, HOLD);
      this.isHeld.set(true);
    }
  }

  protected move({ clientX: x, clientY: y }: PointerEvent): void {
    if (this.start && (this.maySlip() ? !this.isOn(x, y) : Math.hypot(x - this.start.clientX, y - this.start.clientY) > TOLERANCE)) {
      this.release();
    }
  }

  /** A finger is heard of by the element that it has touched, wherever it goes. */
  private isOn(x: number, y: number): boolean {
    const { left, right, top, bottom } = this.element.getBoundingClientRect();
    return x >= left && x <= right && y >= top && y <= bottom;
  }

  protected lift({ timeStamp }: PointerEvent): void {
    // A busy phone may report the end of the touch before its own timer.
    if (this.start && timeStamp - this.start.timeStamp >= HOLD) {
      this.hold?.();
    }
    this.release();
  }

  protected release(): void {
    clearTimeout(this.timer);
    this.hold = undefined;
    this.isHeld.set(false);
  }
}

/** Ignores the tap at the end of the press: by then the finger may be over whatever has opened beneath it. */
function swallowRelease(): void {
  const heard = new AbortController();
  const options = { capture: true, signal: heard.signal };
  const swallow = (event: Event) => {
    event.preventDefault();
    event.stopImmediatePropagation();
    heard.abort();
  };
  addEventListener('click', swallow, options);
  addEventListener('pointerdown', () => heard.abort(), options);
  addEventListener('keydown', () => heard.abort(), options);
}

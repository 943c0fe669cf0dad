import { inject, Injectable, Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { fromEvent, interval, map, merge } from 'rxjs';

@Injectable({ providedIn: 'root' })
class Clock {
  /** A phone that slept has missed its minutes. */
  readonly now = toSignal(merge(interval(60_000), fromEvent(document, 'visibilitychange')).pipe(map(() => Date.now())), {
    initialValue: Date.now(),
  });
}

/** The time, to the minute, for what a page says of it: at a gate, one stands open all day. */
export const injectNow = (): Signal<number> => inject(Clock).now;

import { computed, effect, inject, Injectable, Signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { FormControl } from '@angular/forms';
import { interval, map, merge } from 'rxjs';
import { woken } from '@app/device/connection';
import { DAY } from '@app/util/dates';
import dayjs from '@app/util/dayjs';

@Injectable({ providedIn: 'root' })
class Clock {
  /** A phone that slept has missed its minutes. */
  readonly now = toSignal(merge(interval(60_000), woken).pipe(map(() => Date.now())), { initialValue: Date.now() });
}

/** The time, to the minute, for what a page says of it: at a gate, one stands open all day. */
export const injectNow = (): Signal<number> => inject(Clock).now;

/** The present day as forms hold it, also on a page that has stood open since yesterday. */
export function injectToday(): Signal<string> {
  const now = injectNow();
  return computed(() => dayjs(now()).format(DAY));
}

/** Where searches begin: early in January, what is still open from December is found. */
export const aYearAgo = (): string => dayjs().subtract(1, 'year').format(DAY);

/** Calls back when a page stands open into another day. */
export function onNewDay(react: (today: string, former: string) => void): void {
  const present = injectToday();
  let shown = present();
  effect(() => {
    const today = present();
    if (today !== shown) {
      const former = shown;
      shown = today;
      untracked(() => react(today, former));
    }
  });
}

/** Days that stand at today go on with it, until somebody picks others. */
export function followToday(...days: FormControl<string>[]): void {
  onNewDay((today, former) => days.filter(({ value }) => value === former).forEach((day) => day.setValue(today)));
}

import { computed, effect, inject, Injectable, Signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { FormControl } from '@angular/forms';
import { interval, map, merge } from 'rxjs';
import { woken } from '@app/device/connection';
import { DAY } from '@app/util/dates';
import dayjs from '@app/util/dayjs';

@Injectable({ providedIn: 'root' })
class Clock {
  /** The time in milliseconds. It is also renewed when the phone wakes up, because timers sleep with it. */
  readonly now = toSignal(merge(interval(60_000), woken).pipe(map(() => Date.now())), { initialValue: Date.now() });
}

/** The time to the minute, for pages that stand open all day. */
export const injectNow = (): Signal<number> => inject(Clock).now;

/** Today as forms hold it. It goes on at midnight. */
export function injectToday(): Signal<string> {
  const now = injectNow();
  return computed(() => dayjs(now()).format(DAY));
}

/** Where the lists of open work begin: early in January, December's is still there. */
export const aYearAgo = (): string => dayjs().subtract(1, 'year').format(DAY);

/** The day on which searches begin. */
export const newYearsDay = (): string => dayjs().startOf('year').format(DAY);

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

/** Moves fields that show today on at midnight, unless somebody has picked another day. */
export function followToday(...days: FormControl<string>[]): void {
  onNewDay((today, former) => days.filter(({ value }) => value === former).forEach((day) => day.setValue(today)));
}

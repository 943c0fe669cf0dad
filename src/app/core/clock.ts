import { computed, effect, inject, Injectable, Signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { FormControl } from '@angular/forms';
import { filter, fromEvent, interval, map, merge, Observable } from 'rxjs';
import { DAY } from '@app/util/dates';
import dayjs from '@app/util/dayjs';

/** A phone that slept has missed its minutes. */
const minutes = (): Observable<unknown> => merge(interval(60_000), fromEvent(document, 'visibilitychange'));

@Injectable({ providedIn: 'root' })
class Clock {
  readonly now = toSignal(minutes().pipe(map(() => Date.now())), { initialValue: Date.now() });
}

/** The time, to the minute, for what a page says of it: at a gate, one stands open all day. */
export const injectNow = (): Signal<number> => inject(Clock).now;

/** The present day as forms hold it, also on a page that has stood open since yesterday. */
export function injectToday(): Signal<string> {
  const now = injectNow();
  return computed(() => dayjs(now()).format(DAY));
}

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

/** Tells when somebody looks at the phone again after at least so many milliseconds. */
export function returnsAfter(absence: number): Observable<unknown> {
  let seen = Date.now();
  return minutes().pipe(
    filter(() => {
      const wasAway = !document.hidden && Date.now() - seen > absence;
      seen = document.hidden ? seen : Date.now();
      return wasAway;
    }),
  );
}

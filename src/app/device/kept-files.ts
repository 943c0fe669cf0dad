import { isPlatform } from '@ionic/core/components';
import { debounceTime, fromEvent, merge, startWith, take } from 'rxjs';

/** Milliseconds without a tap or a letter, after which nobody waits for the app. */
const REST = 5000;

/**
 * Keeps the app's files in the browser, as a phone has them already: pages open at once and without a line. A browser
 * that once failed to get a page's file doesn't even ask for it again. Fetching them all takes the processor for seconds,
 * so it begins when the person rests.
 */
export function keepFiles(): void {
  if (!isPlatform('hybrid')) {
    const uses = ['pointerdown', 'input'].map((event) => fromEvent(document, event, { capture: true }));
    merge(...uses)
      .pipe(startWith(undefined), debounceTime(REST), take(1))
      .subscribe(() => navigator.serviceWorker?.register('worker.js').catch(() => undefined));
  }
}

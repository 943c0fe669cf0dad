import { isPlatform } from '@ionic/core/components';

/**
 * Keeps the app's files in the browser, as a phone has them already: pages open at once and without a line. A browser
 * that once failed to get a page's file doesn't even ask for it again.
 */
export function keepFiles(): void {
  if (!isPlatform('hybrid')) {
    navigator.serviceWorker?.register('worker.js').catch(() => undefined);
  }
}

import { Page } from '@playwright/test';
import type Axe from 'axe-core';

declare const axe: typeof Axe;

declare global {
  interface Window {
    /** The pages and overlays that have been looked at. */
    looked: Set<string>;
  }
}

/**
 * Looks at each page and overlay that a test comes by, once it stands, for what keeps people from using it: too little
 * contrast, fields and buttons without a name. What it finds is an error on the console.
 */
export async function watchAccessibility(page: Page): Promise<void> {
  await page.addInitScript({ path: 'node_modules/axe-core/axe.min.js' });
  await page.addInitScript(() => {
    const seen = new Set<string>();
    window.looked = new Set();
    let last = Promise.resolve();
    const look = async () => {
      const onTop = [
        ...document.querySelectorAll('ion-nav > .ion-page:not(.ion-page-hidden), ion-modal, ion-alert, ion-action-sheet, ion-popover'),
      ].at(-1);
      const name = onTop?.querySelector('.ion-page')?.localName ?? onTop?.localName ?? '';
      if (!onTop || seen.has(name)) return;
      seen.add(name);
      const { violations } = await axe.run(
        // The colour of the comments says whether they are open.
        { include: onTop, exclude: '[postButton][style]' },
        {
          // Fingers scroll.
          rules: { 'scrollable-region-focusable': { enabled: false } },
          resultTypes: ['violations'],
          runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa'],
        },
      );
      // What fades out meanwhile had little contrast too: the next of its kind is looked at instead.
      if (!onTop.isConnected || (onTop as { presented?: boolean }).presented === false) {
        seen.delete(name);
        return;
      }
      for (const { impact, help, nodes } of violations) {
        if (impact === 'serious' || impact === 'critical') {
          console.error(`${name}: ${help}\n${nodes.map(({ html, failureSummary }) => `${html}\n${failureSummary}`).join('\n')}`);
        }
      }
      window.looked.add(name);
    };
    // Content that fades in has little contrast, and a page that is gone by then has nothing to show.
    const lookSoon = () => setTimeout(() => (last = last.then(look).catch(() => undefined)), 500);
    for (const kind of ['Nav', 'Modal', 'Alert', 'ActionSheet', 'Popover']) {
      document.addEventListener(kind === 'Nav' ? 'ionNavDidChange' : `ion${kind}DidPresent`, lookSoon);
    }
  });
}

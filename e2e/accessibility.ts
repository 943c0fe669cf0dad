import { Page, test } from '@playwright/test';
import type Axe from 'axe-core';
import { existsSync, mkdirSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';

declare const axe: typeof Axe;

declare global {
  interface Window {
    isLookedAt(name: string): Promise<boolean>;
    noteLookedAt(name: string): Promise<void>;
  }
}

/**
 * The pages and overlays that were checked in this run, each with its kind of phone: "ios page-dashboard". The check
 * takes long, so each is checked once. The workers tell each other by empty files, which go with the next run.
 */
const note = (name: string) => join(test.info().project.outputDir, `looked at ${name}`);
export const isLookedAt = (name: string): boolean => existsSync(note(name));

/**
 * Looks at each page and overlay that a test comes by, once it stands, for what keeps people from using it: too little
 * contrast, fields and buttons without a name. What it finds is an error on the console.
 */
export async function watchAccessibility(page: Page): Promise<void> {
  await page.addInitScript({ path: 'node_modules/axe-core/axe.min.js' });
  await page.exposeFunction('isLookedAt', isLookedAt);
  await page.exposeFunction('noteLookedAt', (name: string) => {
    mkdirSync(dirname(note(name)), { recursive: true });
    writeFileSync(note(name), '');
  });
  await page.addInitScript(() => {
    const OPTIONS: Axe.RunOptions = {
      // Fingers scroll.
      rules: { 'scrollable-region-focusable': { enabled: false } },
      resultTypes: ['violations'],
      runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa'],
    };
    let last = Promise.resolve();
    const look = async () => {
      const onTop = [
        ...document.querySelectorAll('ion-nav > .ion-page:not(.ion-page-hidden), ion-modal, ion-alert, ion-action-sheet, ion-popover'),
      ].at(-1);
      if (!onTop) return;
      const name = `${document.documentElement.getAttribute('mode')} ${(onTop.querySelector('.ion-page') ?? onTop).localName}`;
      if (await window.isLookedAt(name)) return;
      let { violations } = await axe.run({ include: onTop }, OPTIONS);
      if (violations.length) {
        // What has just come into the page has no name until it has drawn itself, nor has what is taken off it meanwhile.
        await new Promise((resolve) => setTimeout(resolve, 500));
        ({ violations } = await axe.run({ include: onTop }, OPTIONS));
      }
      // An element that faded out during the check had little contrast too: the next one of its kind is checked instead.
      const fades = onTop.getAnimations({ subtree: true }).some(({ effect }) => effect?.getComputedTiming().endTime !== Infinity);
      if (fades || !onTop.isConnected || (onTop as { presented?: boolean }).presented === false) return;
      for (const { impact, help, nodes } of violations) {
        if (impact === 'serious' || impact === 'critical') {
          console.error(`${name}: ${help}\n${nodes.map(({ html, failureSummary }) => `${html}\n${failureSummary}`).join('\n')}`);
        }
      }
      await window.noteLookedAt(name);
    };
    // Content that fades in has little contrast, and a page that has closed shows nothing.
    const lookSoon = () => setTimeout(() => (last = last.then(look).catch(() => undefined)), 500);
    for (const kind of ['Nav', 'Modal', 'Alert', 'ActionSheet', 'Popover']) {
      // The changes of pages don't bubble.
      document.addEventListener(kind === 'Nav' ? 'ionNavDidChange' : `ion${kind}DidPresent`, lookSoon, { capture: true });
    }
  });
}

import { defineConfig } from '@playwright/test';
import { CHROMIUM_ARGS } from './scripts/lib/chromium.mjs';

/** For a few tests run by hand: a wrong locator fails soon. When all run at once, what takes seconds may take minutes. */
const isQuick = !!process.env['E2E_QUICK'];

/** The browser tests. `npm test` builds what they need and names the browser. */
export default defineConfig({
  testDir: 'e2e',
  testMatch: '**/*.spec.ts',
  outputDir: '.cache/e2e',
  fullyParallel: true,
  // A test has up to three phones: with a worker for each core, they would wait for one another.
  workers: '75%',
  forbidOnly: !!process.env['CI'],
  timeout: isQuick ? 60_000 : 300_000,
  // The app itself waits ten seconds for an answer.
  expect: isQuick ? { timeout: 20_000, toPass: { timeout: 10_000 } } : { timeout: 40_000 },
  reporter: process.env['E2E_REPORT'] ? [['line'], ['json', { outputFile: process.env['E2E_REPORT'] }]] : 'line',
  use: {
    actionTimeout: isQuick ? 10_000 : 0,
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    locale: 'pt-BR',
    timezoneId: 'America/Sao_Paulo',
    screenshot: 'only-on-failure',
    launchOptions: {
      executablePath: process.env['CHROMIUM'] || undefined,
      args: CHROMIUM_ARGS,
    },
  },
});

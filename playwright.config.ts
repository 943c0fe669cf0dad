import { defineConfig } from '@playwright/test';

/** For a few tests run by hand: a wrong locator fails soon. When all run at once, what takes seconds may take minutes. */
const isQuick = !!process.env['E2E_QUICK'];

/**
 * Beside each phone, Chromium keeps pages with the suggestions of its address bar ready. Nobody sees them, and they take the
 * processor for as long as the app does. The switch replaces Playwright's own, so it also names what that turns off.
 */
const TURNED_OFF = [
  'WebUIOmniboxPopup',
  'WebUIOmniboxAimPopup',
  'AimEnabled',
  'AvoidCorsURLLoaderRestartOnRedirect',
  'AvoidUnnecessaryBeforeUnloadCheckSync',
  'DestroyProfileOnBrowserClose',
  'HttpsFirstBalancedModeAutoEnable',
  'HttpsUpgrades',
  'LensOverlay',
  'MediaRouter',
  'NetworkTimeServiceQuerying',
  'OptimizationHints',
  'PaintHolding',
  'PreconnectToSearch',
  'SuppressFullscreenFromUnfocusedView',
  'TcpPortRandomizationWin',
  'ThirdPartyStoragePartitioning',
];

/** The browser tests. `npm test` builds what they need and names the browser. */
export default defineConfig({
  testDir: 'e2e',
  testMatch: '**/*.spec.ts',
  outputDir: '.cache/e2e',
  fullyParallel: true,
  // A test has up to three phones: with a worker for each core, they would wait for one another.
  workers: '75%',
  forbidOnly: !!process.env['CI'],
  retries: process.env['CI'] ? 2 : 0,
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
      args: [
        '--disable-background-networking',
        '--disable-component-update',
        '--disable-sync',
        '--disable-quic',
        `--disable-features=${TURNED_OFF.join()}`,
      ],
    },
  },
});

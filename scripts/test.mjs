/**
 * Every check and test of the project. The last line sums them up: N passed, N failed.
 * `npm test -- format lint types unit service e2e` runs only the named ones, `npm test -- e2e keys` only the browser
 * tests in files with "keys" in their name.
 */
import { mkdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { build } from './lib/build.mjs';
import { findChromium } from './lib/chromium.mjs';
import { bin, install, root, run } from './lib/run.mjs';

/**
 * Each runner writes its JSON report here, and the counts are read back from it.
 */
const reports = join(root, '.cache/reports');

/** A check counts as one test. */
const check = (name, command, args) => ({
  name,
  // The exit code alone decides, and the tool's output is kept only for a failure.
  run: async () => {
    const { code, output } = await run(bin(command), args, { quiet: true });
    return { passed: code ? 0 : 1, failed: code ? 1 : 0, output: code ? output : '' };
  },
});

const vitestResult = (code, output, file) => {
  const { numPassedTests, numFailedTests, numFailedTestSuites } = readReport(file) ?? {
    numPassedTests: 0,
    numFailedTests: 0,
    numFailedTestSuites: 1,
  };
  // A file that breaks before its tests start has no failed tests but a non-zero exit code. So 0
  // failed tests with code 1 and 2 failed suites gives 2, and with 0 failed suites still gives 1.
  const failed = numFailedTests || (code ? numFailedTestSuites || 1 : 0);
  return { passed: numPassedTests, failed, output: failed ? output : '' };
};

function readReport(file) {
  try {
    return JSON.parse(readFileSync(file, 'utf8'));
  } catch {
    // A missing file and broken JSON look the same to the callers, which put their own failing
    // counts in place of undefined.
    return undefined;
  }
}

const suites = {
  format: check('Format', 'prettier', ['--check', '.', '--log-level=warn']),
  lint: check('Lint', 'eslint', ['.', '--max-warnings=0']),
  types: check('Types', 'tsc', ['-p', 'tsconfig.node.json']),
  unit: {
    name: 'App',
    run: async () => {
      const file = join(reports, 'unit.json');
      const { code, output } = await run(
        bin('ng'),
        ['test', '--watch=false', '--reporters=default', '--reporters=json', `--output-file=${file}`],
        { quiet: true },
      );
      return vitestResult(code, output, file);
    },
  },
  service: {
    name: 'Service',
    run: async () => {
      const file = join(reports, 'service.json');
      const { code, output } = await run(bin('vitest'), ['run', '--reporter=default', '--reporter=json', `--outputFile=${file}`], {
        quiet: true,
      });
      return vitestResult(code, output, file);
    },
  },
  e2e: {
    name: 'Browser',
    run: async () => {
      const chromium = findChromium();
      if (chromium === undefined) {
        return { passed: 0, failed: 1, output: 'No Chromium found, and none could be installed. Name one in CHROMIUM.' };
      }
      await build({ checked: true });
      // Only this test runs the app as people get it.
      if (!files.length || files.some((name) => 'delivered.spec.ts'.includes(name))) {
        await build();
      }
      const file = join(reports, 'e2e.json');
      const env = { CHROMIUM: chromium, E2E_REPORT: file, E2E_QUICK: files.length ? 'yes' : '' };
      // Playwright reads these arguments as patterns: "keys" becomes e2e/.*keys. With no names the
      // list is empty and the whole browser suite runs.
      const { code, output } = await run(bin('playwright'), ['test', ...files.map((name) => `e2e/.*${name}`)], { quiet: true, env });
      const { stats } = readReport(file) ?? { stats: { expected: 0, unexpected: 1 } };
      return { passed: stats.expected, failed: stats.unexpected || (code ? 1 : 0), output: code ? output : '' };
    },
  },
};

const words = process.argv.slice(2);
/**
 * Words that name no suite filter the browser tests. They choose no suite themselves, so "keys"
 * without "e2e" runs nothing and ends with exit code 1.
 */
const files = words.filter((name) => !(name in suites));

install();
// Old reports must go first, or a runner that crashes before writing would be credited with the
// counts of an earlier run.
rmSync(reports, { recursive: true, force: true });
mkdirSync(reports, { recursive: true });

const total = { passed: 0, failed: 0 };
/**
 * Suites that run side by side print in the order in which they finish, each with its own time.
 */
const report = ({ name }, { passed, failed, output }, started) => {
  total.passed += passed;
  total.failed += failed;
  console.log(`${failed ? '✗' : '✓'} ${name}: ${passed} passed, ${failed} failed (${Math.round((Date.now() - started) / 1000)} s)`);
  if (output) {
    console.log(output);
  }
};

// What needs little goes side by side; the browser tests then have the machine to themselves.
const chosen = Object.keys(suites).filter((key) => !words.length || words.includes(key));
await Promise.all(
  chosen
    .filter((key) => key !== 'e2e')
    .map(async (key) => {
      const started = Date.now();
      report(suites[key], await suites[key].run(), started);
    }),
);
if (chosen.includes('e2e')) {
  const started = Date.now();
  report(suites.e2e, await suites.e2e.run(), started);
}

console.log(`${total.passed} passed, ${total.failed} failed`);
// A run in which nothing passed counts as a failure too.
process.exit(total.failed || !total.passed ? 1 : 0);

import { defineConfig } from 'vitest/config';

/** The tests of the service and the scripts; the app's run through Angular's test builder. */
export default defineConfig({
  test: {
    include: ['service/**/*.spec.ts', 'scripts/**/*.spec.mjs'],
    environment: 'node',
    // What passes takes moments; on a machine that is busy with other things, more.
    testTimeout: 60_000,
    hookTimeout: 60_000,
  },
});

import { defineConfig } from 'vitest/config';

/** The service's own tests; the app's run through Angular's test builder. */
export default defineConfig({
  test: { include: ['service/**/*.spec.ts'], environment: 'node' },
});

import { defineConfig } from 'vitest/config';

import './scripts/time-zone.ts';

// The store server and the scripts; the application's own tests run through `ng test`.
export default defineConfig({
  test: {
    include: ['store-server/**/*.test.ts', 'scripts/**/*.test.ts'],
    environment: 'node',
    // A busy machine must not fail a test that starts a server.
    testTimeout: 60_000,
  },
});

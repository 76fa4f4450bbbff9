import { defineConfig } from 'vitest/config';

import './scripts/time-zone.ts';

// The store server and the scripts; the application's own tests run through `ng test`.
export default defineConfig({
  test: {
    include: ['store-server/**/*.test.ts', 'scripts/**/*.test.ts'],
    environment: 'node',
    // Each test has a store of its own; loading the code anew for every file takes longer than the tests.
    isolate: false,
    // A busy machine must not fail a test that starts a server.
    testTimeout: 60_000,
  },
});

/*
 * Builds the hosted and gallery versions, one test each, five minutes apiece.
 */
import { test } from '@playwright/test';

import { buildApp } from '../../scripts/build.ts';

for (const name of ['hosted', 'gallery'] as const) {
  test(`the ${name} version can be built`, () => {
    test.setTimeout(300_000);
    buildApp(name);
  });
}

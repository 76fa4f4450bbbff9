/*
 * Builds the gallery as a test, with five minutes allowed.
 */
import { test } from '@playwright/test';

import { buildApp } from '../../scripts/build.ts';

test('the gallery can be built', () => {
  test.setTimeout(300_000);
  buildApp('gallery');
});

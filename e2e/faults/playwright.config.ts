import { defineConfig } from '@playwright/test';

import shared from '../../playwright.config';

/** Apart from the journeys, since it takes about an hour. */
export default defineConfig(shared, {
  testDir: '.',
  testIgnore: [],
  outputDir: '../../test-results/faults',
  // What fails at times is broken here.
  retries: 0,
  timeout: 900_000,
});

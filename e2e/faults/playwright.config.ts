import { defineConfig } from '@playwright/test';

import shared from '../../playwright.config';

/** Separate from the other browser tests, as a run takes about an hour. */
export default defineConfig(shared, {
  testDir: '.',
  testIgnore: [],
  outputDir: '../../test-results/faults',
  // Here, an intermittent failure is a real one.
  retries: 0,
  timeout: 900_000,
});

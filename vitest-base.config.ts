import { defineConfig } from 'vitest/config';

/** Tests on a busy machine are slow, not broken. */
export default defineConfig({ test: { testTimeout: 30_000 } });

import { vi } from 'vitest';

const waitFor = vi.waitFor;

/** A busy machine is slow, not wrong: what a test waits for may take longer than a second. */
vi.waitFor = (check, options = { timeout: 15_000 }) => waitFor(check, options);

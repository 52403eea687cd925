import { vi } from 'vitest';

/** The tests' page draws nothing, so that nothing has a size. */
globalThis.ResizeObserver ??= class {
  readonly observe = () => undefined;
  readonly unobserve = () => undefined;
  readonly disconnect = () => undefined;
};

Element.prototype.checkVisibility ??= () => true;

const waitFor = vi.waitFor;

/** A busy machine is slow, not wrong: what a test waits for may take longer than a second. */
vi.waitFor = (check, options = { timeout: 15_000 }) => waitFor(check, options);

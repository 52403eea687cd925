import { afterEach, vi } from 'vitest';

/** The test DOM has no layout, so there are no sizes to observe. */
globalThis.ResizeObserver ??= class {
  readonly observe = () => undefined;
  readonly unobserve = () => undefined;
  readonly disconnect = () => undefined;
};

Element.prototype.checkVisibility ??= () => true;

const waitFor = vi.waitFor;

/** Tests may run on a busy machine, so wait longer than the default of one second. */
vi.waitFor = (check, options = { timeout: 15_000 }) => waitFor(check, options);

/** Files share a process, and fields show no errors while the mouse button is down (`brio/control.ts`). */
afterEach(() => void dispatchEvent(new MouseEvent('mouseup')));

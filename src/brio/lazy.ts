const retried = new Map<string, Promise<any>>();
let tries = 0;

/**
 * Loads code for later: `lazy(import('./panel'))`. The browser remembers for ever that a file has not arrived, so each
 * new try asks for it under another address.
 */
export function lazy<T>(module: Promise<T>): Promise<T> {
  return module.catch((failure) => {
    const address = /dynamically imported module: ([^?\s]+)/.exec(`${failure}`)?.[1];
    if (!address) throw failure;
    const held = retried.get(address);
    if (held) return held;
    const again: Promise<T> = import(/* @vite-ignore */ `${address}?try=${++tries}`);
    retried.set(address, again);
    again.catch(() => retried.delete(address));
    return again;
  });
}

import { environment } from '@env';
import { browserTime } from '@brio/now';

const KEY_PREFIX = 'openCharge-';
/** `localStorage` may be full, so `sessionStorage` is the fallback. */
const storages = () => [localStorage, sessionStorage];
/** The last resort if both are full, lost when the tab is reloaded. */
const pageCharges = new Map<string, number>();

function storeExpiry(key: string): void {
  const expiry = browserTime() + environment.LONGEST_REQUEST;
  for (const storage of storages())
    try {
      return storage.setItem(key, `${expiry}`);
    } catch {
      // Try the next storage.
    }
  pageCharges.set(key, expiry);
}

function removeExpired(): void {
  for (const storage of storages())
    for (const key of Object.keys(storage).filter((name) => name.startsWith(KEY_PREFIX))) {
      const remaining = Number(storage.getItem(key)) - browserTime();
      if (remaining > 0 && remaining <= environment.LONGEST_REQUEST) continue;
      storage.removeItem(key);
      // The clock has been set back, maybe by days, so the time starts again.
      if (remaining > 0) storeExpiry(key);
    }
}

/**
 * How long the back end may not know yet whether a card was charged, even if the page is left, reloaded or opened in another tab.
 * `payment` is the ID of a payment link or of a request.
 */
export const openCharge = {
  begin: (payment: number | string): void => storeExpiry(`${KEY_PREFIX}${payment}`),
  /** Milliseconds left. Not positive if no charge is open. */
  remainingTime: (payment: number | string): number => {
    removeExpired();
    const key = `${KEY_PREFIX}${payment}`;
    const expiries = storages().map((storage) => Number(storage.getItem(key)));
    return Math.max(...expiries, pageCharges.get(key) ?? 0) - browserTime();
  },
};

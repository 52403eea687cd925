import { environment } from '@env';
import { browserTime } from '@brio/now';

const NAME = 'openCharge-';
/** `localStorage` may be full, so `sessionStorage` is the fallback. */
const storages = () => [localStorage, sessionStorage];
/** The last resort if both are full, lost when the tab is reloaded. */
const ofPage = new Map<string, number>();

function start(key: string): void {
  const end = browserTime() + environment.LONGEST_REQUEST;
  for (const storage of storages())
    try {
      return storage.setItem(key, `${end}`);
    } catch {
      // Try the next storage.
    }
  ofPage.set(key, end);
}

/** Removes expired entries. */
function tidy(): void {
  for (const storage of storages())
    for (const key of Object.keys(storage).filter((one) => one.startsWith(NAME))) {
      const left = Number(storage.getItem(key)) - browserTime();
      if (left > 0 && left <= environment.LONGEST_REQUEST) continue;
      storage.removeItem(key);
      // The clock has been set back, maybe by days, so the time starts again.
      if (left > 0) start(key);
    }
}

/**
 * How long a card charge with an unknown outcome may still be running, even if its page is left, reloaded or opened in another
 * tab. `payment` is the ID of a payment link or of a request.
 */
export const openCharge = {
  begin: (payment: number | string): void => start(`${NAME}${payment}`),
  /** Milliseconds left. Not positive if no charge is open. */
  left: (payment: number | string): number => {
    tidy();
    const key = `${NAME}${payment}`;
    const ends = storages().map((storage) => Number(storage.getItem(key)));
    return Math.max(...ends, ofPage.get(key) ?? 0) - browserTime();
  },
};

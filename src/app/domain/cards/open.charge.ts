import { environment } from '@env';
import { browserTime } from '@brio/now';

const NAME = 'openCharge-';
/** The address may have no room left; its tab has some of its own. */
const storages = () => [localStorage, sessionStorage];
/** What neither had room for, until the page is left. */
const ofPage = new Map<string, number>();

function start(key: string): void {
  const end = browserTime() + environment.LONGEST_REQUEST;
  for (const storage of storages())
    try {
      return storage.setItem(key, `${end}`);
    } catch {
      // The next one may take it.
    }
  ofPage.set(key, end);
}

/** Takes away those that are over. */
function tidy(): void {
  for (const storage of storages())
    for (const key of Object.keys(storage).filter((one) => one.startsWith(NAME))) {
      const left = Number(storage.getItem(key)) - browserTime();
      if (left > 0 && left <= environment.LONGEST_REQUEST) continue;
      storage.removeItem(key);
      // The clock was set back meanwhile, maybe by days.
      if (left > 0) start(key);
    }
}

/**
 * Until when a charge may be under way whose end nobody knows: it goes on while its page is left, loaded anew, or opened in
 * another tab. The payment is a link or a request, by its id.
 */
export const openCharge = {
  begin: (payment: number | string): void => start(`${NAME}${payment}`),
  /** In milliseconds from now. */
  left: (payment: number | string): number => {
    tidy();
    const key = `${NAME}${payment}`;
    const ends = storages().map((storage) => Number(storage.getItem(key)));
    return Math.max(...ends, ofPage.get(key) ?? 0) - browserTime();
  },
};

import { environment } from '@env';
import { browserTime } from '@brio/now';

const NAME = 'openCharge-';
const start = (key: string) => localStorage.setItem(key, `${browserTime() + environment.LONGEST_REQUEST}`);
const leftOf = (key: string) => Number(localStorage.getItem(key)) - browserTime();

/** Takes away those that are over. */
function tidy(): void {
  for (const key of Object.keys(localStorage).filter((one) => one.startsWith(NAME))) {
    if (leftOf(key) <= 0) localStorage.removeItem(key);
    // The clock was set back meanwhile, maybe by days.
    else if (leftOf(key) > environment.LONGEST_REQUEST) start(key);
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
    return leftOf(`${NAME}${payment}`);
  },
};

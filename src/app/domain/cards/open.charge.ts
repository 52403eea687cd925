import { environment } from '@env';
import { browserTime } from '@brio/now';

const keyOf = (payment: number | string) => `openCharge-${payment}`;

/**
 * Until when a charge may be under way whose end nobody knows: it goes on while its page is left or loaded anew. The payment
 * is a link or a request, by its id.
 */
export const openCharge = {
  begin: (payment: number | string): void =>
    sessionStorage.setItem(keyOf(payment), `${browserTime() + environment.LONGEST_REQUEST}`),
  /** In milliseconds from now. */
  left: (payment: number | string): number => Number(sessionStorage.getItem(keyOf(payment))) - browserTime(),
};

import { acquiredResponse, outcomeOf } from '@app/domain/cards/acquired.response';
import type { AcquirerResponse } from '@app/domain/cards/show-hosted-payment-page.component';
import type { PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { LinkStatusForDisplay } from './link.outcome';

/**
 * The status on the final screen, or `undefined` if the link didn't load. A paid link without a card payment was settled by hand.
 */
export function shownStatus(
  status?: string,
  link?: PaymentLinkDetails,
  response?: AcquirerResponse,
): LinkStatusForDisplay | undefined {
  const { ACTIVE, PAID, MARKED_AS_PAID } = LinkStatusForDisplay;
  if (status === PAID) return link?.transaction?.updatedAt || isApproved(response) ? PAID : MARKED_AS_PAID;
  return Object.values(LinkStatusForDisplay).find((known) => known === status && known !== ACTIVE);
}

export const isApproved = (response?: AcquirerResponse) => !!response && outcomeOf(response.code) === 'charged';

/** Why a payment failed: our text for the acquirer's code, or else `errorMsg`. */
export function failureText(response?: AcquirerResponse, errorMsg = ''): string {
  return acquiredResponse[response?.code ?? ''] || errorMsg;
}

import { acquiredResponse, outcomeOf } from '@app/domain/cards/acquired.response';
import type { AcquirerResponse } from '@app/domain/cards/show-hosted-payment-page.component';
import type { PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { LinkStatusForDisplay } from './link.outcome';

/** What the final screen shows; nothing when the link did not load. A link without a card payment was settled by hand. */
export function shownStatus(
  status?: string,
  link?: PaymentLinkDetails,
  response?: AcquirerResponse,
): LinkStatusForDisplay | undefined {
  const { ACTIVE, PAID, MARKED_AS_PAID } = LinkStatusForDisplay;
  if (status === PAID) return link?.transaction?.updatedAt || isApproved(response) ? PAID : MARKED_AS_PAID;
  return Object.values(LinkStatusForDisplay).find((one) => one === status && one !== ACTIVE);
}

export const isApproved = (response?: AcquirerResponse) => !!response && outcomeOf(response.code) === 'charged';

/** Why a payment failed: in the words for the acquirer's code, else in those of the page. */
export function failureText(response?: AcquirerResponse, errorMsg = ''): string {
  return acquiredResponse[response?.code ?? ''] || errorMsg;
}

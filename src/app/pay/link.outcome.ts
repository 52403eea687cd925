import type { AcquirerResponse } from '@app/domain/cards/show-hosted-payment-page.component';
import type { PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { moneyText } from '@app/core/format/amount';
import { lazy } from '@brio/lazy';

/** What the page tells apart. The first four are states of the link itself. */
export enum LinkStatusForDisplay {
  ACTIVE = 'active',
  CANCELLED = 'cancelled',
  EXPIRED = 'expired',
  PAID = 'paid',
  DOES_NOT_EXIST = 'does not exist',
  FAILED = 'failed',
  MARKED_AS_PAID = 'marked as paid',
}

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

export const isApproved = (response?: AcquirerResponse) => response?.code === '1';

/** Why a payment failed: in the words for the acquirer's code, else in those of the page. */
export async function failureText(response?: AcquirerResponse, errorMsg = ''): Promise<string> {
  const load = () => lazy(import('@app/domain/cards/acquired.response')).catch(() => undefined);
  return (response?.code && (await load())?.acquiredResponse[response.code]) || errorMsg;
}

/** The amount as the payer reads it: "£ 3,975.00". */
export function priceOf(link?: PaymentLinkDetails): string {
  return moneyText(link?.wallet?.currency?.currencySymbol, link?.amount);
}

/** Who asks for the money. */
export function companyOf(link?: PaymentLinkDetails): string {
  return link?.userRecord?.company?.companyName ?? '';
}

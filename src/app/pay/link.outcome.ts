import type { PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { moneyText } from '@app/core/format/amount';

/** What the page tells apart. The first four are states of the link itself. */
export enum LinkStatusForDisplay {
  ACTIVE = 'active',
  CANCELLED = 'cancelled',
  EXPIRED = 'expired',
  PAID = 'paid',
  DOES_NOT_EXIST = 'does not exist',
  FAILED = 'failed',
  /** The card may have been charged for it just now. */
  UNKNOWN = 'not known yet',
  MARKED_AS_PAID = 'marked as paid',
}

/** The amount as the payer reads it: "£ 3,975.00". */
export function priceOf(link?: PaymentLinkDetails): string {
  return moneyText(link?.wallet?.currency?.currencySymbol, link?.amount);
}

/** Who asks for the money. */
export function companyOf(link?: PaymentLinkDetails): string {
  return link?.userRecord?.company?.companyName ?? '';
}

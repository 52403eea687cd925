import { EPaymentLinkStatus, type PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { moneyText } from '@app/core/format/amount';

/** The states that the page distinguishes. The first four are statuses of the link itself. */
export enum LinkStatusForDisplay {
  ACTIVE = 'active',
  CANCELLED = 'cancelled',
  EXPIRED = 'expired',
  PAID = 'paid',
  DOES_NOT_EXIST = 'does not exist',
  FAILED = 'failed',
  /** The card may have been charged just now. */
  UNKNOWN = 'not known yet',
  MARKED_AS_PAID = 'marked as paid',
  /** The link has a status that isn't known here. */
  UNPAYABLE = 'unpayable',
}

/** The status of a link that has loaded. */
export function statusOf({ status }: PaymentLinkDetails): EPaymentLinkStatus | LinkStatusForDisplay {
  return Object.values(EPaymentLinkStatus).includes(status) ? status : LinkStatusForDisplay.UNPAYABLE;
}

/** The amount as the payer sees it: "£ 3,975.00". */
export function priceOf(link?: PaymentLinkDetails): string {
  return moneyText(link?.wallet?.currency?.currencySymbol, link?.amount);
}

/** The name of the company that requests the payment. */
export function companyNameOf(link?: PaymentLinkDetails): string {
  return link?.userRecord?.company?.companyName ?? '';
}

import type { ParamMap } from '@angular/router';

import { EPaymentLinkStatus, type PaymentLinkDetails } from '@app/domain/payment-links/payment.link';

/** The fields that have the same names in the URL of a preview and in the record. */
const fields = [
  'customerName',
  'customerEmail',
  'walletId',
  'amount',
  'paymentPurposeId',
  'invoiceDocumentLink',
  'invoiceReferenceId',
  'dueDate',
  'expiryDate',
  'paymentFrequency',
] as const;

/** The payment link that a client is about to create, as described by the preview's URL. */
export function previewOf(query: ParamMap): PaymentLinkDetails {
  const paramOf = (name: string) => query.get(name) ?? undefined;
  return {
    ...Object.fromEntries(fields.map((name) => [name, paramOf(name)])),
    paymentReminder: query.getAll('paymentReminder').join(','),
    status: EPaymentLinkStatus.ACTIVE,
    wallet: { currency: { currencyName: paramOf('currencyName'), currencySymbol: paramOf('currencySymbol') } },
    userRecord: { company: { companyName: paramOf('companyName') } },
  } as unknown as PaymentLinkDetails;
}

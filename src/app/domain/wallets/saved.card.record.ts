/** A payment card that the company has saved with the card acquirer. */
export interface SavedCard {
  id: number | string;
  currencyId?: number;
  /** The payment with which the acquirer stored the card. */
  cardTransactionId?: string;
  /** Masked. */
  cardNumber?: string;
  billingStreet?: string;
  billingCity?: string;
  billingZipCode?: string;
  billingCountryCodeIso2?: string;
  billingPhone?: string;
  billingEmail?: string;
}

/** A payment card that the company has saved with the card acquirer. */
export interface SavedCard {
  id: number | string;
  currencyId?: number;
  /** The payment with which the acquirer stored the card. */
  cardTransactionId?: string;
  /** The masked card number. */
  cardNumber?: string;
  billingStreet?: string;
  billingCity?: string;
  billingZipCode?: string;
  billingCountryCodeIso2?: string;
  billingPhone?: string;
  billingEmail?: string;
}

/** The card's billing address, with the acquirer's field names. */
export interface CardBillingDetails {
  billing_street: string;
  billing_city: string;
  billing_zipcode: string;
  billing_country_code_iso2: string;
  billing_phone: string;
  billing_email: string;
}

/** A payment for which the acquirer opens its card page. */
export interface CardPageRequest {
  amount: string;
  reference?: string;
  currencyId?: number;
  /** One of `EAcquiredSubscriptionType`. */
  subscriptionType?: string;
  billing?: CardBillingDetails;
  type: string;
  /** The `cardTransactionId` of the saved card that pays. */
  originalTransactionId?: string;
}

export interface CardChange {
  billing: CardBillingDetails;
  originalTransactionId?: string;
  /** Reference of the request that the card will pay. */
  merchantOrderId?: string;
}

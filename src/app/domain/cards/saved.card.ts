/** The kind of card payment asked of the card acquirer. */
export enum EAcquiredSubscriptionType {
  /** A new card's first payment. */
  INIT = 'INIT',
  /** A saved card. */
  REUSE = 'REUSE',
  REBILL = 'REBILL',
  /** A saved card whose billing address is being changed. */
  UPDATE_BILLING = 'UPDATE_BILLING',
}

/** No page asks for this yet. */
export enum EAcquiredRequestTypes {
  AUTH_ONLY = 'AUTH_ONLY',
  AUTH_CAPTURE = 'AUTH_CAPTURE',
  CREDIT = 'CREDIT',
  BENEFICIARY_NEW = 'BENEFICIARY_NEW',
  VOID = 'VOID',
  CAPTURE = 'CAPTURE',
  REFUND = 'REFUND',
  ACCOUNT_UPDATER = 'ACCOUNT_UPDATER',
  SUBSCRIPTION_MANAGE = 'SUBSCRIPTION_MANAGE',
  PAY_OUT = 'PAYOUT',
}

/** The type of card payment requested from the card acquirer. */
export enum EAcquiredSubscriptionType {
  /** The first payment with a new card. */
  INIT = 'INIT',
  /** A payment with a saved card. */
  REUSE = 'REUSE',
  REBILL = 'REBILL',
  /** A payment with a saved card whose billing address is being changed. */
  UPDATE_BILLING = 'UPDATE_BILLING',
}

/** Not used by any page yet. */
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

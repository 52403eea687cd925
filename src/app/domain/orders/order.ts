/** A conversion between two of the client's own wallets. */
export interface ConversionPayment {
  sourceWalletId: number;
  sourceAmount: number;
  targetWalletId?: number;
  targetAmount: number;
  purposeId: number;
  /** Token of the booked order, where it has one. */
  lfxToken?: string;
  customPaymentReference?: string | null;
}

/** A conversion whose proceeds go to a bank account. */
export interface ConversionPayout extends Omit<ConversionPayment, 'targetWalletId'> {
  targetAccountId: number;
  /** Token of the usage reserved for this payment. */
  usageToken?: string;
  supportingDocS3Key?: string | null;
}

export interface Order {
  id: number;
  reference?: string;
  paymentPurposeId?: number;
  transactionState?: string;
  updatedAt?: string;
  [field: string]: any;
}

export interface OrderAnswer {
  order: Order;
  lfx_token?: string;
}

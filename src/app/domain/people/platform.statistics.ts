export interface CountedOrders {
  exchangeNowOrderCount?: { transactionState: string; count: number }[];
  exchangeLaterOrderCount?: { exchangeLaterStatus: string; count: number }[];
}

export interface PlatformStatistics extends CountedOrders {
  waitingRequests?: number;
  waitingUsers?: number;
  /** Amounts that clients have sold, by currency. */
  orderSummary?: { currencyFromId: number | string; amount: number | string }[];
}

/** Strings, even those that are a number of days. */
export enum EDateRange {
  TODAY = '0',
  THIS_WEEK = '7',
  THIS_MONTH = '30',
  ALL = 'all',
  CUSTOM = 'custom',
}

export enum EUserType {
  NEW_USER = 'new_user',
  EXISTING_USER = 'existing_user',
}

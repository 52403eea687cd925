/**
 * Describes the figures and filters of a dashboard: order counts by state, which the platform's
 * statistics extend with waiting work and amounts per currency, and the choices of date range and
 * user type.
 */
export interface CountedOrders {
  exchangeNowOrderCount?: { transactionState: string; count: number }[];
  exchangeLaterOrderCount?: { exchangeLaterStatus: string; count: number }[];
}

export interface PlatformStatistics extends CountedOrders {
  waitingRequests?: number;
  waitingUsers?: number;
  /** What clients have sold. */
  orderSummary?: { currencyFromId: number | string; amount: number | string }[];
}

/** Texts, also where they count days. */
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

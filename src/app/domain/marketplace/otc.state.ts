export type OtcDealStatus =
  | 'awaitingClientResponse'
  | 'clientAccepted'
  | 'clientRejected'
  | 'expired'
  | 'inwardSettlementDone'
  | 'outwardSettlementDone'
  | 'settled';

interface OtcAmount {
  amount: number;
  /** Its code. */
  currency: string;
}

interface SettlementTime {
  date: string;
  /** The choice that has set the date, such as "T+1". */
  hint?: string;
}

/** A conversion that the treasury desk has negotiated with a client. */
export interface OtcDeal {
  id: number | string;
  referenceId: string;
  status: OtcDealStatus;
  companyId: number | string;
  /** What the client sells. */
  sellAmount: OtcAmount;
  buyAmount: OtcAmount;
  sellToBuyFxRate: number;
  /** From its creation. */
  expirationPeriodMins: number;
  /** When the client pays, and when the client is paid. */
  inwardSettlementTime?: SettlementTime;
  outwardSettlementTime?: SettlementTime;
  pnl?: { tradeAmount?: OtcAmount; marketAmount?: OtcAmount; comments?: string };
  isPnlRecorded?: boolean;
  /** The platform's account that it goes through. */
  lumraAccountId?: string;
  comments?: string;
  createdAt: string;
  modifiedAt: string;
}

/** The shown page of over-the-counter deals. */
export interface OtcState {
  totalCount: number;
  items: OtcDeal[];
  skip: number;
  limit: number;
}

/** Where the deals list reads its page. */
export const OTC_FEATURE = 'OTC FEATURE';

export const initialOtcState: OtcState = { totalCount: 0, items: [], skip: 0, limit: 10 };

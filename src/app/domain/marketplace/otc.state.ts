export type OtcDealStatus =
  | 'awaitingClientResponse'
  | 'clientAccepted'
  | 'clientRejected'
  | 'expired'
  | 'inwardSettlementDone'
  | 'outwardSettlementDone'
  | 'settled';

export interface OtcAmount {
  amount: number;
  /** Its code. */
  currency: string;
}

export interface SettlementTime {
  date: string;
  /** The choice that has set the date, such as "T+1". */
  hint?: string;
}

/** What was done to a deal. */
export interface OtcLog {
  at: string;
  text: string;
  by?: string;
}

/** What a deal brings, beside the market. */
export interface DealPnl {
  tradeAmount: OtcAmount;
  marketAmount: OtcAmount;
  comments: string;
}

/** A conversion that the treasury desk has negotiated with a client. */
export interface OtcDeal {
  id: number | string;
  referenceId: string;
  status: OtcDealStatus;
  companyId: number | string;
  /** Looked up for lists of all clients: the back end of the deals does not know them. */
  companyName?: string;
  companyReference?: string;
  /** What the client sells. */
  sellAmount: OtcAmount;
  buyAmount: OtcAmount;
  /** What is sold for one unit of what is bought. */
  sellToBuyFxRate: number;
  /** From its creation. */
  expirationPeriodMins: number;
  /** When the client pays, and when the client is paid. */
  inwardSettlementTime?: SettlementTime;
  outwardSettlementTime?: SettlementTime;
  pnl?: Partial<DealPnl>;
  isPnlRecorded?: boolean;
  /** The platform's account that it goes through. */
  lumraAccountId?: string;
  comments?: string;
  logs?: OtcLog[];
  createdAt: string;
  modifiedAt: string;
}

/** A deal as the desk writes it. */
export type NewDeal = Omit<
  OtcDeal,
  | 'id'
  | 'referenceId'
  | 'status'
  | 'companyName'
  | 'companyReference'
  | 'isPnlRecorded'
  | 'logs'
  | 'createdAt'
  | 'modifiedAt'
>;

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

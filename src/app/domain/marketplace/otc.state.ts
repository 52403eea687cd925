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
  /** Currency code. */
  currency: string;
}

export interface SettlementTime {
  date: string;
  /** The option that set the date, such as "T+1". */
  hint?: string;
}

/** An entry in the history of a deal. */
export interface OtcLog {
  at: string;
  text: string;
  by?: string;
}

/** The profit or loss of a deal, compared with the market. */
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
  /** Looked up for lists of all clients, as the back end for deals doesn't know them. */
  companyName?: string;
  companyReference?: string;
  /** What the client sells. */
  sellAmount: OtcAmount;
  buyAmount: OtcAmount;
  /** How much is sold for one unit bought. */
  sellToBuyFxRate: number;
  /** Counted from `createdAt`. */
  expirationPeriodMins: number;
  /** When the client pays, and when the client is paid. */
  inwardSettlementTime?: SettlementTime;
  outwardSettlementTime?: SettlementTime;
  pnl?: Partial<DealPnl>;
  isPnlRecorded?: boolean;
  /** The platform's account that the deal goes through. */
  lumraAccountId?: string;
  comments?: string;
  logs?: OtcLog[];
  createdAt: string;
  modifiedAt: string;
}

/** A deal as the treasury desk enters it. */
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

/** The current page of over-the-counter deals. */
export interface OtcState {
  totalCount: number;
  items: OtcDeal[];
  skip: number;
  limit: number;
}

/** The store slice that the list of deals reads. */
export const OTC_FEATURE = 'OTC FEATURE';

export const initialOtcState: OtcState = { totalCount: 0, items: [], skip: 0, limit: 10 };

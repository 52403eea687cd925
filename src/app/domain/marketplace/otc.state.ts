export interface OtcDeal {
  id: number | string;
  [field: string]: any;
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

import { type Amount, multiply, subtract } from '@app/core/format/amount';
import { divide } from '@app/core/format/quotient';
import { readDate } from '@app/core/format/read.date';
import type { OtcDeal, OtcDealStatus } from '@app/domain/marketplace/otc.state';
import { now } from '@brio/now';

/** Inward, the client pays the platform. Outward, the platform pays the client. */
export type Side = 'inward' | 'outward';

const paidStatuses: Record<Side, OtcDealStatus[]> = {
  inward: ['inwardSettlementDone', 'settled'],
  outward: ['outwardSettlementDone', 'settled'],
};
const openStatuses: Record<Side, OtcDealStatus[]> = {
  inward: ['clientAccepted', 'outwardSettlementDone'],
  outward: ['clientAccepted', 'inwardSettlementDone'],
};

export const isPaid = ({ status }: OtcDeal, side: Side) => paidStatuses[side].includes(status);
export const awaitsSettlement = ({ status }: OtcDeal, side: Side) => openStatuses[side].includes(status);
const isOngoingOrSettled = {
  awaitingClientResponse: true,
  clientAccepted: true,
  inwardSettlementDone: true,
  outwardSettlementDone: true,
  settled: true,
  clientRejected: false,
  expired: false,
} satisfies Record<OtcDealStatus, boolean>;
/** Whether the deal has ended without being settled. */
export const hasFallenThrough = ({ status }: OtcDeal) => !isOngoingOrSettled[status];
/** Whether the deal has been accepted. */
export const isAccepted = ({ status }: OtcDeal) => [...openStatuses.inward, ...paidStatuses.inward].includes(status);
/** Whether the deal is still open and neither side has paid. */
export const isCancellable = ({ status }: OtcDeal) => ['awaitingClientResponse', 'clientAccepted'].includes(status);
/** Profit and loss is recorded once, and not for deals that ended without being settled. */
export const isPnlMissing = (deal: OtcDeal) => !deal.isPnlRecorded && !hasFallenThrough(deal);

/** "Due" payments are still to come; "Not Paid" ones are overdue. */
export function settlementDateStatus(date: string | undefined, isSideSettled: boolean): 'Paid' | 'Due' | 'Not Paid' {
  if (isSideSettled) return 'Paid';
  return readDate(date).getTime() > now() ? 'Due' : 'Not Paid';
}

/** Filters the list of deals. Empty fields are ignored. */
export interface DealFilter {
  status: 'all' | OtcDealStatus | OtcDealStatus[];
  sellCurrency: string | null;
  buyCurrency: string | null;
  isPnlRecorded: boolean | null;
  referenceId: string | null;
  companyId: string | null;
  inwardStartDate: string | null;
  inwardEndDate: string | null;
  outwardStartDate: string | null;
  outwardEndDate: string | null;
}

const anyDate = { inwardStartDate: null, inwardEndDate: null, outwardStartDate: null, outwardEndDate: null };

export const noFilter: DealFilter = {
  status: 'all',
  sellCurrency: null,
  buyCurrency: null,
  isPnlRecorded: null,
  referenceId: null,
  companyId: null,
  ...anyDate,
};

export type SettlementChoice = 'all' | 'paid' | 'due' | 'notPaid';

const DAY = 24 * 60 * 60 * 1000;

/** Returns the filter for one side's payment status. It replaces any earlier choice, for either side. */
export function settlementFilter(side: Side, choice: SettlementChoice): Partial<DealFilter> {
  if (choice === 'all') return { status: 'all', ...anyDate };
  if (choice === 'paid') return { status: paidStatuses[side], ...anyDate };
  const bound = choice === 'due' ? 'StartDate' : 'EndDate';
  return { status: openStatuses[side], ...anyDate, [`${side}${bound}`]: new Date(now()).toISOString() };
}

export function queryOf({ status, ...others }: DealFilter): object {
  const conditions = Object.entries(others).filter(([, value]) => value !== null && value !== '');
  return { ...(status !== 'all' && { status }), ...Object.fromEntries(conditions) };
}

export interface DisplayRate {
  rate: number;
  /** Whether the rate is the amount sold per unit bought, because the usual rate has too many zeros. */
  isInverse: boolean;
}

/** Returns `null` while an amount is missing. */
export function displayRate(sold: Amount, bought: Amount): DisplayRate | null {
  if (!sold || !bought) return null;
  const isInverse = subtract(bought, multiply(sold, 0.05)) <= 0;
  return { rate: isInverse ? divide(sold, bought, 8) : divide(bought, sold, 8), isInverse };
}

/** Whether a deal is more than 10% away from the market rate. */
export function isFarFromMarket(sold: Amount, bought: Amount, marketRate: Amount): boolean {
  const expected = multiply(sold, marketRate);
  return multiply(Math.abs(subtract(bought, expected)), 10) > expected;
}

/** Returns the next three working days, including `today` if it is one. All dates are at midnight UTC. */
export function tenors(today: string): { name: string; date: string }[] {
  const start = Date.parse(today);
  const days = Array.from({ length: 7 }, (_, offset) => new Date(start + offset * DAY));
  const workingDays = days.filter((day) => ![0, 6].includes(day.getUTCDay()));
  return [0, 1, 2].map((count) => ({ name: `T+${count}`, date: workingDays[count].toISOString() }));
}

/** The day of a settlement, the same in every time zone, as it's stored as midnight UTC. */
export const settlementDay = (date: string | undefined): string | undefined => date?.slice(0, 10);

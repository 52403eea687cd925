import { type Amount, multiply, subtract } from '@app/core/format/amount';
import { divide } from '@app/core/format/quotient';
import { readDate } from '@app/core/format/read.date';
import type { OtcDeal, OtcDealStatus } from '@app/domain/marketplace/otc.state';
import { now } from '@brio/now';

/** Inward, the client pays the platform. Outward, the platform pays the client. */
export type Side = 'inward' | 'outward';

const paid: Record<Side, OtcDealStatus[]> = {
  inward: ['inwardSettlementDone', 'settled'],
  outward: ['outwardSettlementDone', 'settled'],
};
const open: Record<Side, OtcDealStatus[]> = {
  inward: ['clientAccepted', 'outwardSettlementDone'],
  outward: ['clientAccepted', 'inwardSettlementDone'],
};

export const isPaid = ({ status }: OtcDeal, side: Side) => paid[side].includes(status);
export const isOpen = ({ status }: OtcDeal, side: Side) => open[side].includes(status);
const isOn = {
  awaitingClientResponse: true,
  clientAccepted: true,
  inwardSettlementDone: true,
  outwardSettlementDone: true,
  settled: true,
  clientRejected: false,
  expired: false,
} satisfies Record<OtcDealStatus, boolean>;
/** Whether the deal has ended without being settled. */
export const isOff = ({ status }: OtcDeal) => !isOn[status];
/** Whether the deal has been accepted. */
export const isAccepted = ({ status }: OtcDeal) => [...open.inward, ...paid.inward].includes(status);
/** Whether the deal is still open and neither side has paid. */
export const isCancellable = ({ status }: OtcDeal) => ['awaitingClientResponse', 'clientAccepted'].includes(status);
/** Profit and loss is recorded once, and not for deals that ended without being settled. */
export const isPnlMissing = (deal: OtcDeal) => !deal.isPnlRecorded && !isOff(deal);

/** "Due" payments are still to come; "Not Paid" ones are overdue. */
export function settlementDateStatus(date: string | undefined, done: boolean): 'Paid' | 'Due' | 'Not Paid' {
  if (done) return 'Paid';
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

const unbounded = { inwardStartDate: null, inwardEndDate: null, outwardStartDate: null, outwardEndDate: null };

export const everyDeal: DealFilter = {
  status: 'all',
  sellCurrency: null,
  buyCurrency: null,
  isPnlRecorded: null,
  referenceId: null,
  companyId: null,
  ...unbounded,
};

export type SettlementChoice = 'all' | 'paid' | 'due' | 'notPaid';

const DAY = 24 * 60 * 60 * 1000;

/** Returns the filter for one side's payment status. It replaces any earlier choice, for either side. */
export function settlementFilter(side: Side, choice: SettlementChoice): Partial<DealFilter> {
  if (choice === 'all') return { status: 'all', ...unbounded };
  if (choice === 'paid') return { status: paid[side], ...unbounded };
  const bound = choice === 'due' ? 'StartDate' : 'EndDate';
  return { status: open[side], ...unbounded, [`${side}${bound}`]: new Date(now()).toISOString() };
}

export function queryOf({ status, ...others }: DealFilter): object {
  const given = Object.entries(others).filter(([, value]) => value !== null && value !== '');
  return { ...(status !== 'all' && { status }), ...Object.fromEntries(given) };
}

export interface ShownRate {
  rate: number;
  /** Whether the rate is the amount sold per unit bought, because the usual rate has too many zeros. */
  isInverse: boolean;
}

/** Returns `null` while an amount is missing. */
export function shownRate(sold: Amount, bought: Amount): ShownRate | null {
  if (!sold || !bought) return null;
  const isInverse = subtract(bought, multiply(sold, 0.05)) <= 0;
  return { rate: isInverse ? divide(sold, bought, 8) : divide(bought, sold, 8), isInverse };
}

/** Whether a deal is more than 10% away from the market rate. */
export function isFarOff(sold: Amount, bought: Amount, marketRate: Amount): boolean {
  const expected = multiply(sold, marketRate);
  return multiply(Math.abs(subtract(bought, expected)), 10) > expected;
}

/** Returns the next three working days, including `today` if it is one. All dates are at midnight UTC. */
export function tenors(today: string): { name: string; date: string }[] {
  const start = Date.parse(today);
  const days = Array.from({ length: 7 }, (_, offset) => new Date(start + offset * DAY));
  const working = days.filter((day) => ![0, 6].includes(day.getUTCDay()));
  return [0, 1, 2].map((count) => ({ name: `T+${count}`, date: working[count].toISOString() }));
}

/** The day of a settlement, the same in every time zone, as it's stored as midnight UTC. */
export const settlementDay = (date: string | undefined): string | undefined => date?.slice(0, 10);

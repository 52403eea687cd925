import { type Amount, multiply, subtract } from '@app/core/format/amount';
import { divide } from '@app/core/format/quotient';
import { readDate } from '@app/core/format/read.date';
import type { OtcDeal, OtcDealStatus } from '@app/domain/marketplace/otc.state';
import { now } from '@brio/now';

/** The client pays the platform, and the platform pays the client. */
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
/** Nothing comes of it any more. */
export const isOff = ({ status }: OtcDeal) => !isOn[status];
/** The client has agreed to it. */
export const isAccepted = ({ status }: OtcDeal) => [...open.inward, ...paid.inward].includes(status);
/** Nobody has paid yet. */
export const isCancellable = ({ status }: OtcDeal) => ['awaitingClientResponse', 'clientAccepted'].includes(status);
/** The profit of a deal is recorded once, and only of one that was not refused. */
export const isPnlMissing = (deal: OtcDeal) => !deal.isPnlRecorded && !isOff(deal);

/** "Due" is still to come; what should have been paid by now is "Not Paid". */
export function settlementDateStatus(date: string | undefined, done: boolean): 'Paid' | 'Due' | 'Not Paid' {
  if (done) return 'Paid';
  return readDate(date).getTime() > now() ? 'Due' : 'Not Paid';
}

/** Narrows the list of deals. What is empty does not narrow it. */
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

/** Finds the deals whose side is marked with the choice. Nothing of an earlier choice stays behind. */
export function settlementFilter(side: Side, choice: SettlementChoice): Partial<DealFilter> {
  if (choice === 'all') return { status: 'all', ...unbounded };
  if (choice === 'paid') return { status: paid[side], ...unbounded };
  const bound = choice === 'due' ? 'StartDate' : 'EndDate';
  return { status: open[side], ...unbounded, [`${side}${bound}`]: new Date(now()).toISOString() };
}

/** The filter as the back end is asked. */
export function queryOf({ status, ...others }: DealFilter): object {
  const given = Object.entries(others).filter(([, value]) => value !== null && value !== '');
  return { ...(status !== 'all' && { status }), ...Object.fromEntries(given) };
}

export interface ShownRate {
  rate: number;
  /** What is sold for one unit of what is bought, where the other way round has too many zeros. */
  isInverse: boolean;
}

/** Nothing while an amount is missing. */
export function shownRate(sold: Amount, bought: Amount): ShownRate | null {
  if (!sold || !bought) return null;
  const isInverse = subtract(bought, multiply(sold, 0.05)) <= 0;
  return { rate: isInverse ? divide(sold, bought, 8) : divide(bought, sold, 8), isInverse };
}

/** Whether a deal lies more than a tenth away from the market. */
export function isFarOff(sold: Amount, bought: Amount, marketRate: Amount): boolean {
  const expected = multiply(sold, marketRate);
  return multiply(Math.abs(subtract(bought, expected)), 10) > expected;
}

/** The first working day from today on, and the two after it, at midnight UTC. `today` is midnight UTC as well. */
export function tenors(today: string): { name: string; date: string }[] {
  const start = Date.parse(today);
  const days = Array.from({ length: 7 }, (_, offset) => new Date(start + offset * DAY));
  const working = days.filter((day) => ![0, 6].includes(day.getUTCDay()));
  return [0, 1, 2].map((count) => ({ name: `T+${count}`, date: working[count].toISOString() }));
}

/** The day of a settlement, which is stored as midnight UTC, in every time zone. */
export const settlementDay = (date: string | undefined): string | undefined => date?.slice(0, 10);

import { now } from '@brio/now';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { type Moment, readDate } from '@app/core/format/read.date';
import type { Order } from '@app/domain/orders/order';
import { tradeEnd } from './turn.rules';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

export interface TimeLeft {
  expiredIn: string;
  /** Whether an hour or less is left. */
  expireInMin: boolean;
}

/** How long an order still accepts bids, in hours or minutes; with `inDays`, also in days. */
export function timeLeft(expiry: Moment, inDays = false): TimeLeft {
  const remaining = Math.max(0, readDate(expiry).getTime() - now()) || 0;
  if (inDays && remaining > DAY) return { expiredIn: `${Math.ceil(remaining / DAY)}d`, expireInMin: false };
  if (remaining > HOUR) return { expiredIn: `${Math.ceil(remaining / HOUR)} hrs`, expireInMin: false };
  return { expiredIn: `${Math.ceil(remaining / MINUTE)} mins`, expireInMin: true };
}

/** The time left as a detail row, or when the trade expired. Empty if the trade ended in another way. */
export function timeRows(trade: Order): { key: string; value: string }[] {
  const end = tradeEnd(trade);
  if (end === 'expired') return [{ key: 'Expired', value: new FormatTimePipe().transform(trade.expiry, 'day') }];
  return end ? [] : [{ key: 'Time left', value: timeLeft(trade.expiry).expiredIn }];
}

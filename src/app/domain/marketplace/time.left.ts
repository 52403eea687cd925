import { now } from '@brio/now';
import { type Moment, readDate } from '@app/core/format/read.date';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

export interface TimeLeft {
  expiredIn: string;
  /** It ends soon. */
  expireInMin: boolean;
}

/** How long an order still takes bids, in hours or minutes; in days too where `inDays` allows them. */
export function timeLeft(expiry: Moment, inDays = false): TimeLeft {
  const left = Math.max(0, readDate(expiry).getTime() - now()) || 0;
  if (inDays && left > DAY) return { expiredIn: `${Math.ceil(left / DAY)}d`, expireInMin: false };
  if (left > HOUR) return { expiredIn: `${Math.ceil(left / HOUR)} hrs`, expireInMin: false };
  return { expiredIn: `${Math.ceil(left / MINUTE)} mins`, expireInMin: true };
}

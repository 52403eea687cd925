import { readDate } from '@app/core/format/read.date';
import { divide } from '@app/core/format/quotient';
import { now } from '@brio/now';
import type { OtcDeal } from './otc.state';

const MINUTE = 60_000;

/** Turns "awaitingClientResponse" into "awaiting Client Response". */
export const breakString = (text: string) => text.replace(/([a-z])([A-Z])/g, '$1 $2');

/** Whole minutes until a deal can no longer be accepted. */
export function minutesLeft({ createdAt, expirationPeriodMins }: OtcDeal): number {
  const remaining = readDate(createdAt).getTime() + expirationPeriodMins * MINUTE - now();
  return Math.round(remaining / MINUTE);
}

/** Only an unanswered deal can expire. */
export function dealExpired(deal: OtcDeal): string {
  if (deal.status !== 'awaitingClientResponse') return '-';
  const minutes = minutesLeft(deal);
  return minutes > 0 ? `Expires in ${minutes} Mins` : 'Expired';
}

/** What the client gets for one unit sold. The deal's own `sellToBuyFxRate` is the inverse. */
export function dealRate({ sellAmount, buyAmount }: OtcDeal): number {
  return divide(buyAmount.amount, sellAmount.amount);
}

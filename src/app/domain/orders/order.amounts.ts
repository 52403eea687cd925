import { type Amount, add, amountText, fixed, readAmount, round } from '@app/core/format/amount';
import { divide } from '@app/core/format/quotient';
import type { Order } from './order';

/** What is converted. Once an order has its recipient, its `amountFrom` is what the client pays: with the plan's fee. */
export function fxAmount({ amountFrom, overageFee }: { amountFrom?: Amount; overageFee?: Amount }): number {
  return round(readAmount(amountFrom) - (readAmount(overageFee) || 0));
}

export interface ListedTerms {
  from: number;
  to: number;
  /** Units bought for one sold. */
  rate: number;
}

/** By what accepted bids a trade was sold, at their terms; those that fell through only where there are no others. */
function agreedTerms({ offersDestined, offersSourced }: Partial<Order>): ListedTerms | undefined {
  const all = [
    ...(offersDestined ?? [])
      .filter(({ internalOrderForOwnerId }) => !!internalOrderForOwnerId)
      .map(({ state, amount, amountTo, rate }) => ({
        state,
        from: readAmount(amountTo),
        to: readAmount(amount),
        rate,
      })),
    ...(offersSourced ?? [])
      .filter(({ internalOrderForBidderId }) => !!internalOrderForBidderId)
      .map(({ state, amount, amountTo, rate }) => ({
        state,
        from: readAmount(amount),
        to: readAmount(amountTo),
        rate: divide(1, rate),
      })),
  ];
  const standing = all.filter(({ state }) => state !== 'rejected');
  const parts = standing.length ? standing : all;
  if (parts.length < 2) return parts[0];
  const [from, to] = (['from', 'to'] as const).map((side) => parts.reduce((sum, one) => add(sum, one[side]), 0));
  return { from, to, rate: divide(to, from) };
}

/**
 * What an order's line in a list stands for. Of a trade that is sold in part, that is the rest: each part has its own
 * line. One that is sold is told as it was agreed, which need not be as it was posted.
 */
export function listedTerms(order: Partial<Order>): ListedTerms {
  const { exchangeLaterStatus, pendingExchangeLaterAmountFrom, pendingExchangeLaterAmountTo, isInternal } = order;
  const [from, to] = [readAmount(pendingExchangeLaterAmountFrom), readAmount(pendingExchangeLaterAmountTo)];
  const rate = readAmount(order.rate);
  if (exchangeLaterStatus && exchangeLaterStatus !== 'complete' && from > 0 && to > 0) return { from, to, rate };
  const { from: sold, to: bought, rate: agreed } = (!isInternal && agreedTerms(order)) || {};
  return { from: sold ?? fxAmount(order), to: bought ?? readAmount(order.amountTo), rate: agreed ?? rate };
}

/** What leaves a wallet: the amount, and the plan's fee for it, unless that is billed later. */
export function totalDue(amount: Amount, fee: Amount, isFeeDue = true): string {
  return fixed(readAmount(amount) + ((isFeeDue && readAmount(fee)) || 0));
}

/** Why what is available in a wallet can't pay an amount, or not with its fee; nothing where it can. */
export function shortageOf(available: Amount, amount: Amount, total: Amount): string {
  const sum = amountText(available);
  if (readAmount(amount) > readAmount(available)) return `This wallet has ${sum} available.`;
  return readAmount(total) > readAmount(available) ? `With the fee, this is more than the ${sum} available.` : '';
}

import { type Amount, add, amountText, fixed, readAmount, round } from '@app/core/format/amount';
import { divide } from '@app/core/format/quotient';
import type { Order } from './order';

/** The amount that is converted. Once an order has a recipient, its `amountFrom` also includes the plan's fee. */
export function fxAmount({ amountFrom, overageFee }: { amountFrom?: Amount; overageFee?: Amount }): number {
  return round(readAmount(amountFrom) - (readAmount(overageFee) || 0));
}

export interface ListedTerms {
  from: number;
  to: number;
  /** Units bought per unit sold. */
  rate: number;
}

/** The total of a trade's accepted bids: those on it, and its own on others. Rejected bids only count if there are no others. */
function agreedTerms({ offersDestined, offersSourced }: Partial<Order>): ListedTerms | undefined {
  const agreedBids = [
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
  const notRejected = agreedBids.filter(({ state }) => state !== 'rejected');
  const parts = notRejected.length ? notRejected : agreedBids;
  if (parts.length < 2) return parts[0];
  const [from, to] = (['from', 'to'] as const).map((side) => parts.reduce((sum, part) => add(sum, part[side]), 0));
  return { from, to, rate: divide(to, from) };
}

/**
 * The terms that a list shows for an order. For a partly sold trade, these are what is left, as each sold part has its own row. A
 * sold trade shows the agreed terms, which can differ from the posted ones.
 */
export function listedTerms(order: Partial<Order>): ListedTerms {
  const { exchangeLaterStatus, pendingExchangeLaterAmountFrom, pendingExchangeLaterAmountTo, isInternal } = order;
  const [from, to] = [readAmount(pendingExchangeLaterAmountFrom), readAmount(pendingExchangeLaterAmountTo)];
  const rate = readAmount(order.rate);
  if (exchangeLaterStatus && exchangeLaterStatus !== 'complete' && from > 0 && to > 0) return { from, to, rate };
  const { from: sold, to: bought, rate: agreed } = (!isInternal && agreedTerms(order)) || {};
  return { from: sold ?? fxAmount(order), to: bought ?? readAmount(order.amountTo), rate: agreed ?? rate };
}

/** What leaves a wallet: the amount plus the plan's fee, unless the fee is billed later. */
export function totalDue(amount: Amount, fee: Amount, isFeeDue = true): string {
  return fixed(readAmount(amount) + ((isFeeDue && readAmount(fee)) || 0));
}

/** Why the available balance doesn't cover an amount, or the amount with its fee; empty if it does. */
export function shortageText(available: Amount, amount: Amount, total: Amount): string {
  const availableText = amountText(available);
  if (readAmount(amount) > readAmount(available)) return `This wallet has ${availableText} available.`;
  return readAmount(total) > readAmount(available)
    ? `With the fee, this is more than the ${availableText} available.`
    : '';
}

import { type Amount, amountText, fixed, readAmount, round } from '@app/core/format/amount';
import type { Order } from './order';

/** What is converted. Once an order has its recipient, its `amountFrom` is what the client pays: with the plan's fee. */
export function fxAmount({ amountFrom, overageFee }: { amountFrom?: Amount; overageFee?: Amount }): number {
  return round(readAmount(amountFrom) - (readAmount(overageFee) || 0));
}

/** What an order's line in a list stands for. Of a trade that is sold in part, that is the rest: each part has its own line. */
export function listedAmounts(order: Partial<Order>): { from: number; to: number } {
  const { exchangeLaterStatus, pendingExchangeLaterAmountFrom, pendingExchangeLaterAmountTo } = order;
  const [from, to] = [readAmount(pendingExchangeLaterAmountFrom), readAmount(pendingExchangeLaterAmountTo)];
  const isRest = !!exchangeLaterStatus && exchangeLaterStatus !== 'complete' && from > 0 && to > 0;
  return isRest ? { from, to } : { from: fxAmount(order), to: readAmount(order.amountTo) };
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

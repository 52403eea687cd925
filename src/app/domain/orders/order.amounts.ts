import { type Amount, fixed, readAmount, round } from '@app/core/format/amount';

/** What is converted. Once an order has its recipient, its `amountFrom` is what the client pays: with the plan's fee. */
export function fxAmount({ amountFrom, overageFee }: { amountFrom?: Amount; overageFee?: Amount }): number {
  return round(readAmount(amountFrom) - (readAmount(overageFee) || 0));
}

/** What leaves a wallet: the amount, and the plan's fee for it, unless that is billed later. */
export function totalDue(amount: Amount, fee: Amount, isFeeDue = true): string {
  return fixed(readAmount(amount) + ((isFeeDue && readAmount(fee)) || 0));
}

/** Why a wallet can't pay an amount, or not with its fee; nothing where it can. */
export function shortageOf(balance: Amount, amount: Amount, total: Amount): string {
  if (readAmount(amount) > readAmount(balance)) return 'This wallet does not hold so much.';
  return readAmount(total) > readAmount(balance) ? 'With the fee, this takes more than the wallet holds.' : '';
}

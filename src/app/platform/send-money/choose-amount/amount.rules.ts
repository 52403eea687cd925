import { type Currency, decimalsOf } from '@app/domain/currencies/currency';
import { type Amount, amountText, fixed, multiply, readAmount } from '@app/core/format/amount';
import { divide } from '@app/core/format/quotient';

/** What the recipient gets for an amount, with the decimals of `currency`. Empty without an amount or a rate. */
export function receivedAmount(amount: Amount, rate: Amount, currency?: Currency): string {
  const result = multiply(readAmount(amount), readAmount(rate));
  return result > 0 ? fixed(result, decimalsOf(currency)) : '';
}

/** The amount to send so that the given one arrives. */
export function sentAmount(amount: Amount, rate: Amount, currency?: Currency): string {
  const result = divide(amount, rate);
  return result > 0 ? fixed(result, decimalsOf(currency)) : '';
}

interface PaymentDraft {
  amountFrom: Amount;
  amountTo: Amount;
  currencyFrom?: Currency;
  currencyTo?: Currency;
  /** Balance of the paying wallet; `undefined` if the client pays by bank transfer. */
  balance?: Amount;
  /** Whether money is paid without conversion, which skips the limits. Transfers between own wallets don't set this. */
  isSameCurrency?: boolean;
}

interface Warnings {
  /** Errors for the sent amount and for the received one. */
  ccy1Error: string;
  ccy2Error: string;
  insufficientFunds: boolean;
}

export function checkForWarnings(draft: PaymentDraft): Warnings {
  const { currencyFrom, currencyTo, balance, isSameCurrency } = draft;
  const [from, to] = [readAmount(draft.amountFrom), readAmount(draft.amountTo)];
  const insufficientFunds = balance !== undefined && from > readAmount(balance);
  const toWarnings = (ccy1Error: string, ccy2Error = '') => ({ ccy1Error, ccy2Error, insufficientFunds });
  const limits = isSameCurrency ? [] : limitsOf(currencyFrom, currencyTo);
  const brokenLimit = limits.find(({ isFrom, isBrokenBy }) => isBrokenBy(isFrom ? from : to));
  const [fromError, toError] = unsupportedErrors(currencyFrom, currencyTo);
  if (!brokenLimit) return toWarnings(fromError, toError);
  return brokenLimit.isFrom ? toWarnings(brokenLimit.text, toError) : toWarnings(fromError, brokenLimit.text);
}

function unsupportedErrors(from?: Currency, to?: Currency): [string, string] {
  if (from?.isPayinEnabled === false) return [`We don't support payments from ${from.currencyName}`, ''];
  return ['', to?.isPayoutEnabled === false ? `We don't support payments to ${to.currencyName}` : ''];
}

/** Limits in the order in which they are reported. A missing limit is never broken; a maximum or daily limit of 0 means none. */
function limitsOf(from?: Currency, to?: Currency) {
  const sides = [
    { isFrom: true, currency: from },
    { isFrom: false, currency: to },
  ];
  return [
    ...sides.map(({ isFrom, currency }) => ({
      isFrom,
      isBrokenBy: (amount: number) => amount < readAmount(currency?.minimumTransactionAmount),
      text: `Minimum transaction amount is ${amountText(currency?.minimumTransactionAmount, currency?.currencyName)}`,
    })),
    ...sides.map(({ isFrom, currency }) => ({
      isFrom,
      isBrokenBy: (amount: number) => amount > (readAmount(currency?.maximumTransactionAmount) || Infinity),
      text: `Maximum transaction amount is ${amountText(currency?.maximumTransactionAmount, currency?.currencyName)}`,
    })),
    ...sides.map(({ isFrom, currency }) => ({
      isFrom,
      isBrokenBy: (amount: number) => amount > (readAmount(currency?.dailyLimit) || Infinity),
      text: `Maximum transaction amount is ${amountText(currency?.dailyLimit, currency?.currencyName)} per day`,
    })),
  ];
}

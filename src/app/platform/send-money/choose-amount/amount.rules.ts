import { type Currency, decimalsOf } from '@app/domain/currencies/currency';
import { type Amount, amountText, fixed, multiply, readAmount } from '@app/core/format/amount';

/** What the recipient gets for an amount, as its currency is written; nothing while there is no amount or no rate. */
export function bought(amount: Amount, rate: Amount, currency?: Currency): string {
  const result = multiply(readAmount(amount), readAmount(rate));
  return result > 0 ? fixed(result, decimalsOf(currency)) : '';
}

/** What has to be sent for an amount to arrive. */
export function sold(amount: Amount, rate: Amount, currency?: Currency): string {
  const result = readAmount(amount) / readAmount(rate);
  return result > 0 && Number.isFinite(result) ? fixed(result, decimalsOf(currency)) : '';
}

interface Check {
  amountFrom: Amount;
  amountTo: Amount;
  currencyFrom?: Currency;
  currencyTo?: Currency;
  /** Of the wallet that pays; absent when the client pays by bank transfer. */
  balance?: Amount;
  /** Nothing is converted, so that the limits of conversions do not count. */
  isSameCurrency?: boolean;
}

interface Warnings {
  /** Under the amount that is sent, and under the one that arrives. */
  ccy1Error: string;
  ccy2Error: string;
  insufficientFunds: boolean;
}

export function checkForWarnings(check: Check): Warnings {
  const { currencyFrom, currencyTo, balance, isSameCurrency } = check;
  const [from, to] = [readAmount(check.amountFrom), readAmount(check.amountTo)];
  const insufficientFunds = balance !== undefined && from > readAmount(balance);
  const warn = (ccy1Error: string, ccy2Error = '') => ({ ccy1Error, ccy2Error, insufficientFunds });
  const limits = isSameCurrency ? [] : limitsOf(currencyFrom, currencyTo);
  const broken = limits.find(({ isFrom, breaks }) => breaks(isFrom ? from : to));
  const closed = closedSide(currencyFrom, currencyTo);
  if (!broken) return warn(...closed);
  return broken.isFrom ? warn(broken.text, closed[1]) : warn(closed[0], broken.text);
}

function closedSide(from?: Currency, to?: Currency): [string, string] {
  if (from?.isPayinEnabled === false) return [`We don't support payments from ${from.currencyName}`, ''];
  return ['', to?.isPayoutEnabled === false ? `We don't support payments to ${to.currencyName}` : ''];
}

/** In the order in which they are told. A limit that a currency doesn't set is never broken; a largest amount of 0 is none. */
function limitsOf(from?: Currency, to?: Currency) {
  const sides = [
    { isFrom: true, currency: from },
    { isFrom: false, currency: to },
  ];
  return [
    ...sides.map(({ isFrom, currency }) => ({
      isFrom,
      breaks: (amount: number) => amount < readAmount(currency?.minimumTransactionAmount),
      text: `Minimum transaction amount is ${amountText(currency?.minimumTransactionAmount, currency?.currencyName)}`,
    })),
    ...sides.map(({ isFrom, currency }) => ({
      isFrom,
      breaks: (amount: number) => amount > (readAmount(currency?.maximumTransactionAmount) || Infinity),
      text: `Maximum transaction amount is ${amountText(currency?.maximumTransactionAmount, currency?.currencyName)}`,
    })),
    ...sides.map(({ isFrom, currency }) => ({
      isFrom,
      breaks: (amount: number) => !!currency?.dailyLimit && amount > readAmount(currency.dailyLimit),
      text: `Maximum transaction amount is ${amountText(currency?.dailyLimit, currency?.currencyName)} per day`,
    })),
  ];
}

/*
 * Checks the conversion in both directions and the warnings about limits, unsupported currencies
 * and funds. The warning cases change one valid GBP to EUR draft at a time.
 */
import type { Currency } from '@app/domain/currencies/currency';
import { checkForWarnings, receivedAmount, sentAmount } from './amount.rules';

/**
 * Limits come as numbers and as strings, so both forms are read.
 */
const gbp = {
  id: 1,
  currencyName: 'GBP',
  minimumTransactionAmount: 50,
  maximumTransactionAmount: '250000',
  dailyLimit: 300_000,
} as Currency;
/**
 * Has no daily limit, which must never count as broken.
 */
const eur = { id: 2, currencyName: 'EUR', minimumTransactionAmount: 70, maximumTransactionAmount: 100_000 } as Currency;

describe('the amounts of a conversion', () => {
  it.each([
    ['1,000', 1.25, '1250.00'],
    ['1000', 0.1, '100.00'],
    ['', 1.25, ''],
    ['12', undefined, ''],
    ['abc', 1.25, ''],
  ])('%s at %s buys %s', (amount, rate, expected) => expect(receivedAmount(amount, rate)).toBe(expected));

  // The last case is a tie: 135.17 / 0.56 is exactly 241.375, which has to round up to 241.38.
  it.each([
    ['100', 1.25, '80.00'],
    ['100', 0, ''],
    ['135.17', 0.56, '241.38'],
  ])('%s at %s costs %s', (amount, rate, expected) => expect(sentAmount(amount, rate)).toBe(expected));

  // In the first case both minimums are broken, 40 < 50 and 46 < 70, but just the sender's is
  // reported.
  it.each([
    [40, 46, {}, 'Minimum transaction amount is 50.00 GBP', ''],
    [55, 64, {}, '', 'Minimum transaction amount is 70.00 EUR'],
    [260_000, 90_000, {}, 'Maximum transaction amount is 250,000.00 GBP', ''],
    [120_000, 140_000, {}, '', 'Maximum transaction amount is 100,000.00 EUR'],
    [260_000, 90_000, { currencyFrom: { ...gbp, maximumTransactionAmount: '0' } }, '', ''],
    [1000, 1164, { currencyFrom: { ...gbp, dailyLimit: '0' } }, '', ''],
    [1000, 1164, { currencyFrom: { ...gbp, isPayinEnabled: false } }, "We don't support payments from GBP", ''],
    [40, 40, { isSameCurrency: true }, '', ''],
  ])('%s to %s: %o', (amountFrom, amountTo, changes, ccy1Error, ccy2Error) => {
    // `changes` comes last so that it can replace a currency.
    const draft = { amountFrom, amountTo, currencyFrom: gbp, currencyTo: eur, balance: '500000', ...changes };
    expect(checkForWarnings(draft)).toEqual({ ccy1Error, ccy2Error, insufficientFunds: false });
  });

  it('need sufficient funds only if a wallet pays', () => {
    const amounts = { amountFrom: '100.01', amountTo: '100.01', isSameCurrency: true };
    expect(checkForWarnings({ ...amounts, balance: '100.00' }).insufficientFunds).toBe(true);
    expect(checkForWarnings(amounts).insufficientFunds).toBe(false);
  });
});

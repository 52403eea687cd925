import { rowsOf, statements } from './flutterwave/statements';
import { payoutOf } from './manual-webhooks/webhook';
import { typedAmount } from './typed.amount';

describe('Partners', () => {
  it.each([
    ['1,250.50', 1250.5],
    ['-5', 0],
    ['−5', 0],
    ['abc', 0],
    ['', 0],
  ])('read the amount "%s" as %d', (text, amount) => {
    expect(typedAmount(text)).toBe(amount);
  });

  it('take what was paid out from the side that the found order names', () => {
    const [GBP, EUR] = ['GBP', 'EUR'].map((currencyName) => ({ currencyName }));
    const amounts = { amount: 100, currency: GBP, amountTo: 116, currencyTo: EUR };
    const accounts = { account: { id: 1, accountNumber: 'A' }, depositAccount: { id: 2, accountNumber: 'D' } };
    const paid = (reference: string) => {
      const { amount, currency, receiver } = payoutOf({ reference, ...amounts, ...accounts });
      return [amount, currency, receiver.accountNumber];
    };
    expect(paid('EN20391')).toEqual([116, 'EUR', 'D']);
    expect(paid('WR-7410')).toEqual([100, 'GBP', 'A']);
  });

  it('write statements with the days that were picked, and with 24 hours', () => {
    const [transactions, transfers] = statements;
    const day = new Date(2026, 2, 5, 23, 30);
    expect(transactions.period(day, day)).toEqual({ from: '2026-03-05', to: '2026-03-05' });
    const [row] = rowsOf(transfers, [
      { date_created: new Date(2026, 2, 5, 15, 4, 5).getTime(), fullname: 'Calder,Iris', currency: 'NGN' },
    ]);
    expect(row).toContain('Thu - Mar 05 2026 15:04:05');
    expect(row).toContain('Calder Iris');
    expect(row).toContain('NGN Wallet');
  });
});

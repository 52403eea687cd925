import type { PaymentApproval } from '@app/domain/people/operator.records';
import { endOfToday } from '@app/core/format/date.utils';
import { sumsOf } from './manual-payments.component';
import { queryOf } from './payout.queue';
import { queueObstacleOf } from './queued.payouts';

const opened = new Date(2026, 2, 10, 9, 30);
const start = { filter: 'pending', days: { from: null, to: null }, searchQuery: '' };

it('requests the last four days up to the end of today, so that new payouts appear', () => {
  expect(queryOf('manual', start, opened)).toEqual({
    listAll: false,
    filter: 'pending',
    vendor: '["Manual"]',
    dateFrom: new Date(2026, 2, 6, 9, 30).getTime(),
    dateTo: endOfToday(),
  });
});

it('requests whole days and every status, and sends the search of the automatic queue even if it is empty', () => {
  const days = { from: new Date(2026, 2, 3, 15), to: new Date(2026, 2, 5, 15) };
  expect(queryOf('auto', { ...start, filter: 'all', days }, opened)).toEqual({
    listAll: false,
    searchQuery: '',
    vendor: '["Clearbank","Banking Circle","CAB","emq"]',
    dateFrom: new Date(2026, 2, 3).getTime(),
    dateTo: new Date(2026, 2, 5, 23, 59, 59, 999).getTime(),
  });
});

it('adds up payouts by currency, to the penny', () => {
  const payout = (amount: number, currencyName: string) => ({ amount, currency: { currencyName } as never });
  expect(sumsOf([payout(0.1, 'GBP'), payout(1_000, 'EUR'), payout(0.2, 'GBP')])).toBe('0.30 GBP and 1,000.00 EUR');
});

it.each([
  ['pending', undefined],
  ['completed', undefined],
  ['suspended', 'We can’t tell yet where the money for this payout is.'],
])('a payout in the state "%s" stays in its queue because: %s', (status, reason) => {
  expect(queueObstacleOf({ status } as PaymentApproval)).toBe(reason);
});

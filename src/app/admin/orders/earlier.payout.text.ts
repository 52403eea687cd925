import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import type { MoneyLocation } from '@app/domain/orders/money.location';

/** For example "This was paid out on 24 Dec 2026."; empty if it was never paid out. */
export function earlierPayoutText({ payouts }: Pick<MoneyLocation, 'payouts'>): string {
  if (!payouts) return 'We could not check whether this has already been paid out.';
  if (!payouts.length) return '';
  const days = payouts.flatMap(({ at }) => (at ? new FormatDatePipe().transform(at) : []));
  return ['This was paid out', [...new Set(days)].join(' and on ')].filter(Boolean).join(' on ') + '.';
}

/** What the operator should check before money is paid out again or refunded; empty if it was never paid out. */
export function earlierPayoutWarning(money: Pick<MoneyLocation, 'payouts'>): string {
  const payoutText = earlierPayoutText(money);
  return payoutText && `${payoutText} Make sure that the money ${money.payouts ? 'has come back' : 'is here'}.`;
}

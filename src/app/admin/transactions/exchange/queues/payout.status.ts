/*
 * Gives a payout's status its display name and badge classes; a status without an entry at run
 * time gets the "light" badge.
 */
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import type { PaymentApproval } from '@app/domain/people/operator.records';

/**
 * `satisfies` turns a status that lacks a badge into a compile error.
 */
const badgeKinds = {
  pending: 'warning',
  completed: 'success',
  processing: 'primary',
  rejected: 'error',
  downloaded: 'primary',
} satisfies Record<PaymentApproval['status'], string>;
const enumFormatter = new EnumFormatterPipe();

export const payoutStatus = ({ status }: Pick<PaymentApproval, 'status'>) => ({
  name: enumFormatter.transform(status),
  badge: `br-badge br-badge-${badgeKinds[status] ?? 'light'}`,
});

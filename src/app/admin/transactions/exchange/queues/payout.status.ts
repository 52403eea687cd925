import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import type { PaymentApproval } from '@app/domain/people/operator.records';

const kinds = {
  pending: 'warning',
  completed: 'success',
  processing: 'primary',
  rejected: 'error',
  downloaded: 'primary',
} satisfies Record<PaymentApproval['status'], string>;
const words = new EnumFormatterPipe();

export const payoutStatus = ({ status }: Pick<PaymentApproval, 'status'>) => ({
  name: words.transform(status),
  badge: `br-badge br-badge-${kinds[status] ?? 'light'}`,
});

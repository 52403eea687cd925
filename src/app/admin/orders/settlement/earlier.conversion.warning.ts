import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import type { Order } from '@app/domain/orders/order';
import { VENDOR_CONVERTED } from './escrow.methods';

/** Warning that a vendor has already converted the money, which resetting the order's rates doesn't undo. */
export function earlierConversionWarning({ audits, executedRate }: Order): string {
  const conversion = executedRate ? undefined : audits?.findLast(({ subType }) => subType === VENDOR_CONVERTED);
  if (!conversion) return '';
  const day = conversion.createdAt ? ` on ${new FormatDatePipe().transform(conversion.createdAt)}` : '';
  return `This money was already converted by a vendor${day}. A new quote would convert it a second time.`;
}

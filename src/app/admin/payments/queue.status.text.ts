import { partnerName } from '@app/domain/banks/partners';
import { isBeingPaid } from '@app/domain/orders/queued.payout';
import { approvalVendors } from '@app/domain/payouts/payout.modes';
import type { PaymentApproval } from '@app/domain/people/operator.records';

/** Whether an operator makes the payout by hand, instead of a partner. */
export const isByHand = ({ vendor }: Pick<PaymentApproval, 'vendor'>): boolean =>
  !vendor || vendor === approvalVendors['manual'];

/** What a queued payout is waiting for, such as "waits for its approval". Partners take theirs without one. */
export function queueStatusText(payout: Partial<PaymentApproval>): string {
  const { vendor, status } = payout;
  if (!vendor || !status) return 'waits in its queue';
  if (isByHand(payout)) return isBeingPaid(payout) ? 'was approved, and has yet to be paid by hand' : 'awaits approval';
  const partner = partnerName(vendor);
  return isBeingPaid(payout)
    ? `is on its way through ${partner}`
    : `waits for ${partner}, which picks it up automatically`;
}

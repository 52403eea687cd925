export type PaymentApprovalStatus = 'pending' | 'processing' | 'completed' | 'rejected' | 'downloaded';

const standings = {
  pending: 'waiting',
  processing: 'approved',
  downloaded: 'approved',
  completed: 'over',
  rejected: 'over',
} satisfies Record<PaymentApprovalStatus, string>;
interface Queued {
  status?: PaymentApprovalStatus;
}

/** Whether a payout may still go out from its queue. Nobody can rule that out for a status without a name. */
export const isOnItsWay = ({ status }: Queued): boolean => !status || standings[status] !== 'over';

/** Whether somebody has let it go, and its bank has yet to pay it. */
export const isApproved = ({ status }: Queued): boolean => !!status && standings[status] === 'approved';

/** An answer tells of the last payout: one that is over, or that was refused, keeps nothing back. */
export const onlyOnItsWay = <T extends { paymentApproval?: { status?: PaymentApprovalStatus } | null }>(
  answer: T,
): T =>
  answer.paymentApproval && !isOnItsWay(answer.paymentApproval) ? { ...answer, paymentApproval: undefined } : answer;

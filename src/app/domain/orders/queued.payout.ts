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

/** Whether a queued payout may still go out. An unknown status doesn't rule it out. */
export const isOnItsWay = ({ status }: Queued): boolean => !status || standings[status] !== 'over';

/** Whether a queued payout has been approved, but not yet paid by its bank. */
export const isApproved = ({ status }: Queued): boolean => !!status && standings[status] === 'approved';

/** Removes a payout that is completed or rejected: the back end reports the last one, but it no longer blocks anything. */
export const onlyOnItsWay = <T extends { paymentApproval?: { status?: PaymentApprovalStatus } | null }>(
  answer: T,
): T =>
  answer.paymentApproval && !isOnItsWay(answer.paymentApproval) ? { ...answer, paymentApproval: undefined } : answer;

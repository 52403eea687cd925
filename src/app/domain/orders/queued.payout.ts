export type PaymentApprovalStatus = 'pending' | 'processing' | 'completed' | 'rejected' | 'downloaded';

const stages = {
  pending: 'waiting',
  processing: 'approved',
  downloaded: 'approved',
  completed: 'over',
  rejected: 'over',
} satisfies Record<PaymentApprovalStatus, string>;
interface QueuedPayout {
  status?: PaymentApprovalStatus;
}

/** Whether a queued payout may still go out. An unknown status doesn't rule it out. */
export const mayStillGoOut = ({ status }: QueuedPayout): boolean => !status || stages[status] !== 'over';

/** Whether a queued payout has been approved, but not yet paid by its bank. */
export const isBeingPaid = ({ status }: QueuedPayout): boolean => !!status && stages[status] === 'approved';

/** Removes a payout that is completed or rejected: the back end reports the last one, but it no longer blocks anything. */
export const withoutFinishedPayout = <T extends { paymentApproval?: { status?: PaymentApprovalStatus } | null }>(
  response: T,
): T =>
  response.paymentApproval && !mayStillGoOut(response.paymentApproval)
    ? { ...response, paymentApproval: undefined }
    : response;

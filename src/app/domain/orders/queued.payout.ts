export type PaymentApprovalStatus = 'pending' | 'processing' | 'completed' | 'rejected' | 'downloaded';

const toCome = {
  pending: true,
  processing: true,
  downloaded: true,
  completed: false,
  rejected: false,
} satisfies Record<PaymentApprovalStatus, boolean>;

/** Whether a payout may still go out from its queue. Nobody can rule that out for a status without a name. */
export const isOnItsWay = ({ status }: { status?: PaymentApprovalStatus }): boolean =>
  !status || (toCome[status] ?? true);

/** An answer tells of the last payout: one that is over, or that was refused, keeps nothing back. */
export const onlyOnItsWay = <T extends { paymentApproval?: { status?: PaymentApprovalStatus } | null }>(
  answer: T,
): T =>
  answer.paymentApproval && !isOnItsWay(answer.paymentApproval) ? { ...answer, paymentApproval: undefined } : answer;

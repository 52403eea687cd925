import { EPaymentLinkStatus as Status, type PaymentLinkDetails } from '@app/domain/payment-links/payment.link';

export interface Stage {
  label: string;
  description?: string;
  date?: string;
  state: 'complete' | 'pending' | 'cancelled';
}

const ends = {
  [Status.ACTIVE]: '',
  [Status.PAID]: '',
  [Status.CANCELLED]: 'Payment cancelled',
  [Status.EXPIRED]: 'Payment expired',
} satisfies Record<Status, string>;

/**
 * The stages of a link, from its creation to the money in the wallet. Links that end without a card payment have fewer. The
 * classic interface shows one more stage.
 */
export function stagesOf(link: PaymentLinkDetails, isClassic = false): Stage[] {
  const { status, createdAt, updatedAt } = link;
  const paidAt = link.transaction?.updatedAt;
  const isByHand = status === Status.PAID && !link.transactionId;
  const end = isByHand ? 'Payment link marked as paid' : ends[status];
  const made: Stage = { label: 'Payment link generated', date: createdAt, state: 'complete' };
  const waiting: Stage = { label: 'Payment pending', date: createdAt, state: paidAt || end ? 'complete' : 'pending' };
  if (end) return [made, waiting, { label: end, date: updatedAt, state: isByHand ? 'complete' : 'cancelled' }];
  if (isClassic && !paidAt) waiting.description = 'Payer has not made the payment yet';

  const isOpen = status === Status.ACTIVE;
  if (!paidAt && !isOpen && !isClassic) return [made, waiting];
  const stage = (label: string, description?: string): Stage => ({
    label,
    description,
    date: paidAt,
    state: paidAt && (isClassic || !isOpen) ? 'complete' : 'pending',
  });
  const processed = 'We have processed the payment and it should';
  return [
    made,
    waiting,
    stage('Payment being processed', 'Payer has made the payment'),
    ...(isClassic
      ? [stage('Payment processed', `${processed} reach you soon`), stage('Payment deposited')]
      : [stage('Payment deposited', `${processed} be in your wallet`)]),
  ];
}

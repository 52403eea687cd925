/*
 * Derives the history of a link from its status, its transaction and its own dates. Links with an
 * end label return early with three stages; the others continue to processing and deposit, which
 * share the transaction's date.
 */
import { EPaymentLinkStatus as Status, type PaymentLinkDetails } from '@app/domain/payment-links/payment.link';

export interface Stage {
  label: string;
  description?: string;
  date?: string;
  state: 'complete' | 'pending' | 'cancelled';
}

/**
 * An empty label means that the status alone doesn't end the history early. `satisfies` demands an
 * entry for every status.
 */
const endLabels = {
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
  // Without a transaction id there was no card payment, so the history ends here, but as complete
  // and not as cancelled.
  const isMarkedAsPaid = status === Status.PAID && !link.transactionId;
  const endLabel = isMarkedAsPaid ? 'Payment link marked as paid' : endLabels[status];
  const created: Stage = { label: 'Payment link generated', date: createdAt, state: 'complete' };
  const awaitingPayment: Stage = {
    label: 'Payment pending',
    date: createdAt,
    state: paidAt || endLabel ? 'complete' : 'pending',
  };
  if (endLabel)
    return [
      created,
      awaitingPayment,
      { label: endLabel, date: updatedAt, state: isMarkedAsPaid ? 'complete' : 'cancelled' },
    ];
  if (isClassic && !paidAt) awaitingPayment.description = 'Payer has not made the payment yet';

  const isOpen = status === Status.ACTIVE;
  // A paid link whose transaction has no date yet stops after two stages.
  if (!paidAt && !isOpen && !isClassic) return [created, awaitingPayment];
  // Outside the classic interface, these stages stay pending while the link is active, even if a
  // payment date exists.
  const stage = (label: string, description?: string): Stage => ({
    label,
    description,
    date: paidAt,
    state: paidAt && (isClassic || !isOpen) ? 'complete' : 'pending',
  });
  const processedText = 'We have processed the payment and it should';
  return [
    created,
    awaitingPayment,
    stage('Payment being processed', 'Payer has made the payment'),
    ...(isClassic
      ? [stage('Payment processed', `${processedText} reach you soon`), stage('Payment deposited')]
      : [stage('Payment deposited', `${processedText} be in your wallet`)]),
  ];
}

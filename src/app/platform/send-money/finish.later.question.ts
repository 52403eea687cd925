import type { Order } from '@app/domain/orders/order';
import type { LeaveQuestion } from '@brio/unsaved';

/** Tells clients who leave that their booked payment is kept. Otherwise they might think it's lost and pay again. */
export const finishLaterQuestion = ({ reference }: Order, hasRecipient: boolean): LeaveQuestion => ({
  heading: 'Finish this payment later?',
  text: `Order ${reference} stays under Transactions until you finish it.${hasRecipient ? '' : ' It has no recipient yet.'}`,
  confirmLabel: 'Finish later',
  cancelLabel: 'Keep editing',
});

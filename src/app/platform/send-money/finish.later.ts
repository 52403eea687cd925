import type { Order } from '@app/domain/orders/order';
import type { LeaveQuestion } from '@brio/unsaved';

/** A booked payment stays when the panel is left: taken for lost, it would be paid again. */
export const finishLater = ({ reference }: Order, hasRecipient: boolean): LeaveQuestion => ({
  heading: 'Finish this payment later?',
  text: `Order ${reference} stays under Transactions until you finish it.${hasRecipient ? '' : ' It has no recipient yet.'}`,
  verb: 'Finish later',
  cancelLabel: 'Keep editing',
});

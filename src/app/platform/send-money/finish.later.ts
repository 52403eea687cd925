import type { Order } from '@app/domain/orders/order';
import type { LeaveQuestion } from '@brio/unsaved';

/** What is booked stays when the panel is left: whoever takes it for lost pays again. */
export const finishLater = ({ reference }: Order, hasRecipient: boolean): LeaveQuestion => ({
  heading: 'Finish this payment later?',
  text: `Order ${reference} waits under Transactions until you finish it.${hasRecipient ? '' : ' The recipient is not saved yet.'}`,
  verb: 'Finish later',
  wayOut: 'Keep editing',
});

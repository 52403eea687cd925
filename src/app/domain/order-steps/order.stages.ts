import type { Order } from '@app/domain/orders/order';
import { isPaidOut } from '@app/domain/orders/order.rules';
import type { BrioStep } from '@brio/stepper.component';

type Progress = Partial<Pick<Order, 'status' | 'transactionState'>> | { status?: ''; transactionState?: undefined };

/** How many stages an order has behind it: booked, recipient added, paid in, paid out. */
export function orderStage(order: Progress): number {
  if (order.status === '') return 0;
  if (isPaidOut(order as Order)) return 4;
  return ['order_placed', 'recipient_added', 'deposit_recorded'].indexOf(`${order.status}`) + 1;
}

/** The steps of a client's own order. The last one of a refunded order brought its money back. */
export function orderSteps(order: Progress, isPartlyRefunded = false): BrioStep[] {
  const isRefunded = order.transactionState === 'refunded';
  if (isPartlyRefunded) return stepsOf(['Exchange', 'Recipient', 'Payment', 'Partly refunded'], 3);
  const titles = ['Exchange', 'Recipient', 'Payment', isRefunded ? 'Refunded' : 'Transfer'];
  return stepsOf(titles, isRefunded ? titles.length : orderStage(order));
}

/** How far an order has come that settles one side of a trade. Its recipient is known from the start. */
export function internalOrderStage(order: Progress): number {
  if (isPaidOut(order as Order) || order.transactionState === 'refunded') return 3;
  return ['recipient_added', 'deposit_recorded'].indexOf(`${order.status}`) + 1;
}

/** The steps of an order, with the one after its last stage as the step to take. */
export function stepsOf(titles: readonly string[], stage: number): BrioStep[] {
  return titles.map((title, index) => ({
    id: title,
    title,
    completed: index < stage,
    active: index === stage,
  }));
}

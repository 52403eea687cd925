import type { Order } from '@app/domain/orders/order';
import { isPaidOut } from '@app/domain/orders/order.rules';
import type { BrioStep } from '@brio/stepper.component';

type Progress = Partial<Pick<Order, 'status' | 'transactionState'>> | { status?: ''; transactionState?: undefined };

/** The number of stages that an order has completed: booked, recipient added, paid in, paid out. */
export function orderStage(order: Progress): number {
  if (order.status === '') return 0;
  if (isPaidOut(order as Order)) return 4;
  return ['order_placed', 'recipient_added', 'deposit_recorded'].indexOf(`${order.status}`) + 1;
}

/** The steps of a client's own order. If it was refunded, that's the last step. */
export function orderSteps(order: Progress, isPartlyRefunded = false): BrioStep[] {
  const isRefunded = order.transactionState === 'refunded';
  if (isPartlyRefunded) return stepsOf(['Exchange', 'Recipient', 'Payment', 'Partly refunded'], 3);
  const titles = ['Exchange', 'Recipient', 'Payment', isRefunded ? 'Refunded' : 'Transfer'];
  return stepsOf(titles, isRefunded ? titles.length : orderStage(order));
}

/** The number of completed stages of an order that settles one side of a trade. Its recipient is known from the start. */
export function internalOrderStage(order: Progress): number {
  if (isPaidOut(order as Order) || order.transactionState === 'refunded') return 3;
  return ['recipient_added', 'deposit_recorded'].indexOf(`${order.status}`) + 1;
}

/** The steps of an order. The one after the last completed stage is active. */
export function stepsOf(titles: readonly string[], stage: number): BrioStep[] {
  return titles.map((title, index) => ({
    id: title,
    title,
    completed: index < stage,
    active: index === stage,
  }));
}

/*
 * Works out how far an order or wallet request has come and draws it as a stepper, with a progress
 * bar unless it's inline. Lookup tables turn a state into a step index, `trackerOf` adds the
 * titles and any refund, and the component marks each step as completed or active. An order takes
 * precedence if both inputs are set.
 */
import { Component, booleanAttribute, computed, input } from '@angular/core';

import type { ExchangeLaterStatus, Order, TransactionState } from '@app/domain/orders/order';
import { outcomeOf } from '@app/domain/history/outcome';
import { refundOf } from '@app/domain/orders/refund';
import { refundOfRequest } from '@app/domain/wallets/refunds';
import type { TransferRequest, TransferState } from '@app/domain/wallets/transfer.request';
import { BrioProgressBarComponent } from '@brio/progress-bar.component';
import { BrioStepperComponent } from '@brio/stepper.component';

type TrackedOrder = Pick<Order, 'isLiveRate' | 'transactionState' | 'exchangeLaterStatus'> & Partial<Order>;
type TrackedRequest = Pick<TransferRequest, 'state'> & Partial<TransferRequest>;

const stepTitles = {
  atPlatformRate: ['Inward Pending', 'Inward Complete', 'Outward Complete'],
  atOwnRate: ['Order Pending', 'Order Processing', 'Order Complete'],
  request: ['Requested', 'Completed'],
};

/**
 * Values are indexes into the titles, counted from 0. `satisfies` makes the compiler reject the
 * table if a status has no step.
 */
const stepByExchangeStatus = {
  pending: 0,
  partial: 1,
  partial_complete: 1,
  incomplete: 1,
  complete: 2,
} satisfies Record<ExchangeLaterStatus, number>;
const stepByTransactionState = {
  ...stepByExchangeStatus,
  order_placed: 0,
  inward_remittance_pending: 0,
  inward_remittance_disputed: 0,
  cancelled: 0,
  expired: 0,
  // A disputed payout puts the order back to this step: it's paid out again once the money is here.
  inward_remittance_confirmed: 1,
  outward_remittance_disputed: 1,
  outward_remittance_complete: 2,
  wallet_transfer_completed: 2,
  completed: 2,
  refunded: 2,
} satisfies Record<TransactionState, number>;
const stepByRequestState = { requested: 0, disputed: 0, completed: 1, refunded: 1 } satisfies Record<
  TransferState,
  number
>;

/**
 * At the order's own rate, the exchange status decides and the transaction state is the fallback.
 * A complete trade goes back from step 2 to step 1 until its outcome is labelled "Completed".
 */
function stepOf(order?: TrackedOrder | null, request?: TrackedRequest | null): number | undefined {
  if (!order) return request ? stepByRequestState[request.state] : 0;
  if (order.isLiveRate) return stepByTransactionState[order.transactionState!];
  // Orders that settle a trade have no `exchangeLaterStatus` of their own.
  const step = stepByExchangeStatus[order.exchangeLaterStatus!] ?? stepByTransactionState[order.transactionState!];
  // A trade that is sold may still have to be paid for, or paid out.
  return step === stepByExchangeStatus.complete && outcomeOf(order as Order).label !== 'Completed'
    ? stepByExchangeStatus.partial
    : step;
}

export function trackerOf(order?: TrackedOrder | null, request?: TrackedRequest | null) {
  const titles = stepTitles[order ? (order.isLiveRate ? 'atPlatformRate' : 'atOwnRate') : 'request'];
  const isRefunded = (order ? order.transactionState : request?.state) === 'refunded';
  const refund = order ? refundOf(order) : request && refundOfRequest(request);
  const refundTitle = refund?.remaining ? 'Partly refunded' : 'Refunded';
  // A refunded order ends at index 2 and a refunded request at index 1, whatever the tables say. A
  // state without a step counts as 0.
  const step = isRefunded ? titles.length - 1 : (stepOf(order, request) ?? 0);
  // A refund replaces the last step.
  return {
    titles: isRefunded ? titles.with(-1, refundTitle) : titles,
    step,
    isOpen: !!refund?.remaining,
    progress: Math.min((step * 100) / 3, 100),
  };
}

/** The progress of an order or wallet request, either in one row or as a block with a progress bar. */
@Component({
  selector: 'app-order-tracker',
  imports: [BrioProgressBarComponent, BrioStepperComponent],
  host: { class: 'block' },
  template: `
    @if (!isInline()) {
      <br-progress-bar class="mb-4" label="Progress" [value]="tracker().progress" />
    }
    <br-stepper [vertical]="!isInline()" [steps]="statusTracker()" />
  `,
})
export class OrderTrackerComponent {
  readonly order = input<TrackedOrder | null>();
  readonly request = input<TrackedRequest | null>();
  readonly isInline = input(false, { transform: booleanAttribute });

  protected readonly tracker = computed(() => trackerOf(this.order(), this.request()));
  protected readonly statusTracker = computed(() => {
    const { titles, step, isOpen } = this.tracker();
    // At the last step, everything is completed and nothing is active, unless part of a refund
    // remains: then that step stays active. At step 1 of three, the first is completed, the second
    // active and the third neither.
    const isFinished = step === titles.length - 1 && !isOpen;
    return titles.map((title, index) => ({
      id: index,
      index,
      title,
      completed: index < step || isFinished,
      active: index === step && !isFinished,
    }));
  });
}

import { Component, booleanAttribute, computed, input } from '@angular/core';

import type { Order } from '@app/domain/orders/order';
import { refundOf } from '@app/domain/orders/refund';
import { refundOfRequest } from '@app/domain/wallets/refunds';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { BrioProgressBarComponent } from '@brio/progress-bar.component';
import { BrioStepperComponent } from '@brio/stepper.component';

type Tracked = Pick<Order, 'isLiveRate' | 'transactionState' | 'exchangeLaterStatus'> & Partial<Order>;
type TrackedRequest = Pick<TransferRequest, 'state'> & Partial<TransferRequest>;

/** At the platform's rate, at the client's own, and for a request of a wallet: the steps, and where a state stands. */
const tracks: Record<'now' | 'later' | 'request', { titles: string[]; steps: Record<string, number> }> = {
  now: {
    titles: ['Inward Pending', 'Inward Complete', 'Outward Complete'],
    steps: {
      inward_remittance_confirmed: 1,
      // The money is still here.
      outward_remittance_disputed: 1,
      ...{ outward_remittance_complete: 2, wallet_transfer_completed: 2, completed: 2 },
    },
  },
  later: {
    titles: ['Order Pending', 'Order Processing', 'Order Complete'],
    steps: { partial: 1, partial_complete: 1, incomplete: 1, complete: 2 },
  },
  request: { titles: ['Requested', 'Completed'], steps: { completed: 1 } },
};

export function trackerOf(order?: Tracked | null, request?: TrackedRequest | null) {
  const kind = order ? (order.isLiveRate ? 'now' : 'later') : 'request';
  const state = { now: order?.transactionState, later: order?.exchangeLaterStatus, request: request?.state }[kind];
  const { titles, steps } = tracks[kind];
  const isRefunded = (order ? order.transactionState : request?.state) === 'refunded';
  const refund = order ? refundOf(order) : request && refundOfRequest(request);
  const end = refund?.left ? 'Partly refunded' : 'Refunded';
  const step = isRefunded ? titles.length - 1 : (steps[state ?? ''] ?? 0);
  // A refund is another end.
  return {
    titles: isRefunded ? titles.with(-1, end) : titles,
    step,
    isOpen: !!refund?.left,
    progress: Math.min((step * 100) / 3, 100),
  };
}

/** How far an order or a wallet request has come: in one row, or as a block with its progress. */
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
  readonly order = input<Tracked | null>();
  readonly request = input<TrackedRequest | null>();
  readonly isInline = input(false, { transform: booleanAttribute });

  protected readonly tracker = computed(() => trackerOf(this.order(), this.request()));
  protected readonly statusTracker = computed(() => {
    const { titles, step, isOpen } = this.tracker();
    const isOver = step === titles.length - 1 && !isOpen;
    return titles.map((title, index) => ({
      ...{ id: index, index, title },
      completed: index < step || isOver,
      active: index === step && !isOver,
    }));
  });
}

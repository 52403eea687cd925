/*
 * Shows how far the money of an order has moved, as two rows of progress, and offers a receipt
 * once the order counts as paid out. Both rows are computed from the `order` input; the outward
 * one also takes in the closing transaction and the movements of a stopped order. An effect
 * fetches that transaction when a paid-out order arrives, and the receipt button passes on its
 * `userRecordId`.
 */
import { Component, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { type Order, type OrderTransaction, recipientAccountOf } from '@app/domain/orders/order';
import { isPaidOut } from '@app/domain/orders/order.rules';
import { OrderService } from '@app/domain/orders/order.service';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { BrioButtonComponent } from '@brio/button.component';
import { deletableRecipientOf, withDeletionWarning } from './deletion.warning';
import { stoppedOrderMovements } from './stopped.order.movements';
import { orderReceipts } from './order.receipts';
import { TransferProgressComponent } from './transfer-progress.component';
import { inwardProgress, outwardProgress } from './transfer.progress';

/** Where the money of a paid order is, with a receipt once the transfer is complete. */
@Component({
  selector: 'app-order-completion-status',
  imports: [BrioButtonComponent, TransferProgressComponent],
  host: { class: 'flex flex-col gap-4' },
  template: `
    <app-transfer-progress [rows]="rows()" />
    @if (isComplete()) {
      <br-button
        class="w-fit"
        variant="secondary"
        icon="download"
        label="Download receipt"
        [busy]="receipts.busy()"
        (onClick)="receipts.open(order().reference, closingTransaction()?.order?.userRecordId)"
      />
    }
  `,
})
export class OrderCompletionStatusComponent {
  readonly order = input.required<Order>();

  private readonly orders = inject(OrderService);
  protected readonly receipts = orderReceipts();
  /** The transaction that paid the order out. */
  protected readonly closingTransaction = signal<OrderTransaction | null>(null);
  /**
   * Receives the signal and not its value: a required input throws if it's read before the parent
   * has set it, and fields are initialised earlier than that.
   */
  private readonly movements = stoppedOrderMovements(this.order);
  protected readonly isComplete = computed(() => isPaidOut(this.order()));
  private readonly outward = withDeletionWarning(
    () => outwardProgress(this.order(), this.closingTransaction() ?? {}, this.movements()),
    () => deletableRecipientOf(this.order()),
  );
  protected readonly rows = computed(() => [
    { title: 'From you to Lumra', ...inwardProgress(this.order()) },
    { title: `To ${destinationOf(this.order())}`, ...this.outward() },
  ]);

  constructor() {
    // Runs again for a new `order` value, even one with the same id. The old transaction is
    // cleared first, so that details of the previous order don't stay while the new ones load.
    effect(() => {
      const { id } = this.order();
      this.closingTransaction.set(null);
      // `untracked` keeps signals read during the loading from becoming dependencies of this
      // effect.
      if (this.isComplete()) untracked(() => void this.loadClosingTransaction(id));
    });
  }

  /** Only adds the date and the owner of the receipt, so the page works without it. */
  private async loadClosingTransaction(id: Order['id']): Promise<void> {
    // A failed request becomes `undefined` here and `null` below, instead of an unhandled
    // rejection.
    const response = await firstValueFrom(this.orders.getClosingTransaction(id)).catch(() => undefined);
    // The order may have changed during the request: an answer for order 3 is dropped if order 4
    // is shown by now.
    if (this.order().id === id) this.closingTransaction.set(response?.transaction ?? null);
  }
}

/**
 * A wallet takes precedence over an account. An account titled A at bank B gives "A (B)", and
 * without a bank name the brackets are left out.
 */
function destinationOf(order: Order): string {
  if (order.deliverToWallet) return 'your wallet';
  const account = recipientAccountOf(order);
  const bank = account?.bankName ? ` (${account.bankName})` : '';
  return account ? AccountUtils.getTitle(account) + bank : 'the recipient';
}

/*
 * Turns a payment, given as an order or as a bare transfer request, into progress rows with the
 * actions that fit it. An order gets a row for the money coming in and one for the money going
 * out; a request only has the latter. While the payment awaits approval, a notice takes the place
 * of the rows and of the receipt button. The rows are computed from signals, so details that
 * arrive later, such as the closing transaction, show up by themselves.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, computed, inject, input, output, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import type { MayNeedApproval } from '@app/domain/wallets/wallet';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import type { Order, OrderTransaction } from '@app/domain/orders/order';
import { AwaitsApprovalComponent } from '@app/domain/payments/awaits-approval.component';
import { OrderService } from '@app/domain/orders/order.service';
import { BrioArrivalDirective } from '@brio/arrival.directive';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { SendStep } from '@app/platform/send-money/send.types';
import { TransferProgressComponent } from '@app/domain/order-steps/transfer-progress.component';
import { inwardProgress, outwardProgress, payoutProgress } from '@app/domain/order-steps/transfer.progress';
import { deletableRecipientOf, withDeletionWarning } from '@app/domain/order-steps/deletion.warning';
import { stoppedOrderMovements } from '@app/domain/order-steps/stopped.order.movements';
import { orderReceipts } from '@app/domain/order-steps/order.receipts';

/** Shows the progress of a payment. */
@Component({
  selector: 'v-confirmation',
  imports: [
    AwaitsApprovalComponent,
    BrioArrivalDirective,
    BrioButtonComponent,
    BrioIconComponent,
    TransferProgressComponent,
  ],
  template: `
    @if (isAwaitingApproval()) {
      <app-awaits-approval [request]="payment()?.clientRequest" />
    }
    @if (sentTo(); as name) {
      <h3 brArrival class="mb-4 flex items-center gap-2 text-lg font-bold">
        <br-icon name="check_circle-fill" class="text-success" />Your payment was sent to {{ name }}
      </h3>
    }
    @if (payment()?.customPaymentReference; as reference) {
      <p class="mb-4 text-ink-soft">
        Payment reference <b class="wrap-anywhere text-ink">{{ reference }}</b>
      </p>
    }
    <app-transfer-progress [rows]="rows()" />
    <ng-template #footer>
      @if (!isAwaitingApproval() && payment()?.reference) {
        <br-button
          variant="secondary"
          icon="download"
          label="Download receipt"
          [busy]="downloading()"
          (onClick)="downloadReceipt()"
        />
      }
      @if (isReopened()) {
        <br-button variant="secondary" icon="refresh" label="Refresh" (onClick)="closeModal()" />
      } @else {
        <br-button [variant]="panel ? 'secondary' : 'primary'" label="New transfer" (onClick)="closeModal()" />
      }
      @if (panel) {
        <br-button label="Done" (onClick)="panel.close()" />
      }
    </ng-template>
  `,
})
export class ConfirmationComponent extends SendStep implements OnInit {
  /**
   * Takes precedence over `request` wherever both are set.
   */
  readonly order = input<Order & MayNeedApproval>();
  readonly request = input<Partial<TransferRequest> & MayNeedApproval>();
  /** Name of the recipient, if the money has just been sent. */
  readonly sentTo = input('');
  /** Whether an existing payment is shown. "Refresh" then reloads it. */
  readonly isReopened = input(false);
  /**
   * Emitted by "Refresh" as well as by "New transfer". The parent has to know from the context
   * which of the two is meant.
   */
  readonly onForceReload = output<void>();

  /** `null` on a page, where there's nothing to close. */
  protected readonly panel = inject(DialogRef, { optional: true });
  private readonly orders = inject(OrderService);
  private readonly receipts = orderReceipts();

  /**
   * The receipt helper's own state, which shows the download button as busy while a receipt is
   * being opened.
   */
  protected readonly downloading = this.receipts.busy;
  /**
   * Stays null until loaded, and for orders that aren't complete. The outward row is built without
   * it until then.
   */
  protected readonly closingTransaction = signal<OrderTransaction | null>(null);
  /**
   * Gets the input signal itself and not its value, as the input isn't set yet when fields are
   * initialised. `order` has to stay declared above this line.
   */
  private readonly movements = stoppedOrderMovements(this.order);
  /**
   * A request without an order counts as going to the recipient.
   */
  protected readonly outwardTransferDestination = computed(() =>
    this.order()?.deliverToWallet ? 'wallet' : 'recipient',
  );
  protected readonly payment = computed(() => this.order() ?? this.request());
  /**
   * A pending `clientRequest` on the payment is what marks it as waiting for a colleague's
   * approval.
   */
  protected readonly isAwaitingApproval = computed(() => !!this.payment()?.clientRequest);
  /**
   * The first function builds the progress of the outgoing money, the second names the recipient
   * to check for a deletion warning. Returning undefined from the second leaves nothing to check.
   */
  private readonly outwardTransfer = withDeletionWarning(
    () => {
      // An order has its own states, closing transaction and movements to show; a plain request
      // only has the payout. With neither, there is no outward progress and `rows` leaves the row
      // out.
      const [order, request] = [this.order(), this.request()];
      if (order) return outwardProgress(order, this.closingTransaction(), this.movements());
      return request && payoutProgress(request);
    },
    // The recipient of a payment that was just sent still exists, so only reopened payments are checked.
    () =>
      this.isReopened() ? deletableRecipientOf(this.order() ?? { depositAccount: this.request()?.account }) : undefined,
  );
  /**
   * The order of the rows follows the money: first from the client to the platform, then on to the
   * wallet or recipient. A direct payout from a request starts with the second row.
   */
  protected readonly rows = computed(() => {
    if (this.isAwaitingApproval()) return [];
    const [order, outwardTransfer] = [this.order(), this.outwardTransfer()];
    const title = this.outwardTransferDestination() === 'wallet' ? 'To your wallet' : 'To the recipient';
    return [
      ...(order ? [{ title: 'From you to Lumra', ...inwardProgress(order) }] : []),
      ...(outwardTransfer ? [{ title, ...outwardTransfer }] : []),
    ];
  });

  ngOnInit(): void {
    // Done here and not in the constructor, because inputs have no values there yet. Only a
    // completed order is asked for its closing transaction, and the rows are shown without waiting
    // for it.
    if (this.order()?.transactionState === 'outward_remittance_complete') void this.loadClosingTransaction();
  }

  /**
   * Closes nothing itself. It asks the parent to start over or to reload the payment.
   */
  protected closeModal(): void {
    this.onForceReload.emit();
  }

  protected downloadReceipt(): Promise<void> {
    // The download button is only shown for a payment with a reference, so the defaults merely
    // cover the type.
    const { reference = '', userRecordId } = this.payment() ?? {};
    return this.receipts.open(reference, userRecordId);
  }

  /** Only adds the date, so a failure is ignored. */
  private async loadClosingTransaction(): Promise<void> {
    // The order is certain to be set, as `ngOnInit` has just read its state before calling this.
    const response = await firstValueFrom(this.orders.getClosingTransaction(this.order()!.id)).catch(() => undefined);
    this.closingTransaction.set(response?.transaction ?? null);
  }
}

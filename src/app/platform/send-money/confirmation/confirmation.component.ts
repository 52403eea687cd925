import { Component, OnInit, computed, inject, input, output, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import type { ApprovalAnswer } from '@app/domain/wallets/wallet';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import type { Order, OrderTransaction } from '@app/domain/orders/order';
import { SanitizeHtmlPipe } from '@app/core/format/sanitize-html.pipe';
import { AwaitsApprovalComponent } from '@app/domain/payments/awaits-approval.component';
import { OrderService } from '@app/domain/orders/order.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { TransactionHistoryService } from '@app/domain/history/transaction-history.service';
import { messageOf } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { SendStep } from '@app/platform/send-money/send.types';
import { inwardProgress, outwardProgress, payoutProgress } from './transfer.progress';

const marks = {
  progress: { icon: 'schedule', tone: 'bg-info-soft text-info', name: 'On its way' },
  disputed: { icon: 'error', tone: 'bg-error-soft text-error', name: 'Disputed' },
  done: { icon: 'check', tone: 'bg-success-soft text-success', name: 'Done' },
} as const;

/** How far the money has come. */
@Component({
  selector: 'v-confirmation',
  imports: [AwaitsApprovalComponent, BrioButtonComponent, BrioIconComponent, SanitizeHtmlPipe],
  template: `
    @if (isWaiting()) {
      <app-awaits-approval />
    }
    @if (sentTo(); as name) {
      <h3 class="mb-4 flex items-center gap-2 text-lg font-bold">
        <br-icon name="check_circle-fill" class="text-success" />Your payment was sent to {{ name }}
      </h3>
    }
    <ol class="rounded-lg border border-line empty:hidden">
      @for (row of rows(); track row.title) {
        @let mark = marks[row.mark];
        <li class="flex gap-4 border-b border-line p-4 last:border-0">
          <span class="grid size-9 shrink-0 place-items-center rounded-full" [class]="mark.tone">
            <br-icon [name]="mark.icon" />
          </span>
          <div class="min-w-0">
            <h3 class="font-bold">
              {{ row.title }}<span class="sr-only">, {{ mark.name }}</span>
            </h3>
            <p class="mt-0.5 text-ink-soft" [innerHTML]="row.text | sanitizeHtml"></p>
          </div>
        </li>
      }
    </ol>
    <ng-template #footer>
      @if (!isWaiting() && result()?.reference) {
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
        <br-button label="New transfer" (onClick)="closeModal()" />
      }
    </ng-template>
  `,
})
export class ConfirmationComponent extends SendStep implements OnInit {
  readonly order = input<Order & ApprovalAnswer>();
  readonly request = input<Partial<TransferRequest> & ApprovalAnswer>();
  /** Who gets it, where it has just been sent. */
  readonly sentTo = input('');
  /** That starting again reads the same payment anew. */
  readonly isReopened = input(false);
  readonly onForceReload = output<void>();

  private readonly orders = inject(OrderService);
  private readonly history = inject(TransactionHistoryService);
  private readonly toaster = inject(ToasterService);
  private readonly receipt = oneAtATime();

  protected readonly downloading = this.receipt.busy;
  protected readonly marks = marks;
  protected readonly closingTransaction = signal<OrderTransaction | null>(null);
  protected readonly outwardTransferDestination = computed(() =>
    this.order()?.deliverToWallet ? 'wallet' : 'recipient',
  );
  protected readonly result = computed(() => this.order() ?? this.request());
  /** Colleagues have yet to approve it. */
  protected readonly isWaiting = computed(() => !!this.result()?.clientRequest);
  protected readonly rows = computed(() => {
    if (this.isWaiting()) return [];
    const [order, request] = [this.order(), this.request()];
    const title = this.outwardTransferDestination() === 'wallet' ? 'To your wallet' : 'To the recipient';
    if (order)
      return [
        { title: 'From you to Lumra', ...inwardProgress(order) },
        { title, ...outwardProgress(order, this.closingTransaction()) },
      ];
    const payout = request && payoutProgress(request);
    return payout ? [{ title, ...payout }] : [];
  });

  ngOnInit(): void {
    if (this.order()?.transactionState === 'outward_remittance_complete') void this.loadClosingTransaction();
  }

  protected closeModal(): void {
    this.onForceReload.emit();
  }

  protected downloadReceipt(): Promise<void> {
    return this.receipt.run(async () => {
      const { reference = '', userRecordId = null } = this.result() ?? {};
      try {
        const { response } = await this.history.getTransactionDetails(reference, userRecordId, reference);
        if (response.link) window.open(response.link, '_blank', 'noopener');
        else this.toaster.error('There is no receipt for this payment yet.');
      } catch (failure) {
        const text = 'Some error occurred while downloading proof of accounts. Please try again.';
        this.toaster.error(messageOf(failure, text));
      }
    });
  }

  /** It adds only the day, so the text can do without it. */
  private async loadClosingTransaction(): Promise<void> {
    const answer = await firstValueFrom(this.orders.getClosingTransaction(this.order()!.id)).catch(() => undefined);
    this.closingTransaction.set(answer?.transaction ?? null);
  }
}

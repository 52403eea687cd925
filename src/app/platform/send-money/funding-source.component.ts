import { Component, computed, input, output, viewChild } from '@angular/core';

import { BankTransferComponent } from '@app/domain/order-steps/bank-transfer.component';
import { orderFunding } from '@app/domain/order-steps/order.funding';
import type { Order, OrderTransfer } from '@app/domain/orders/order';
import type { UsageClaim } from '@app/domain/wallets/wallet';
import { SendStep, mayPay } from '@app/platform/send-money/send.types';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';

/** Where a client who pays an order by bank transfer sends the money. */
@Component({
  selector: 'v-funding-source',
  imports: [BankTransferComponent, BrioBannerComponent, BrioButtonComponent],
  template: `
    @if (mayPay) {
      <app-bank-transfer [order]="order()" (sent)="submitTransaction($event)" />
    } @else {
      <br-banner text="This order waits for a bank transfer. Only colleagues who may send money can go on with it." />
    }
    <ng-template #footer>
      @if (mayPay) {
        <br-button
          type="submit"
          form="order-transfer"
          label="I have sent the money"
          [busy]="busy()"
          [disabled]="!hasAccount()"
        />
      }
    </ng-template>
  `,
})
export class FundingSourceComponent extends SendStep {
  readonly order = input.required<Order>();
  readonly claimResponse = input<UsageClaim>();
  readonly onUpdateOrder = output<Order>();
  /** Someone else was quicker: the order as it is by now. */
  readonly changed = output<Order | undefined>();

  private readonly funding = orderFunding();
  private readonly transfer = viewChild(BankTransferComponent);
  protected readonly mayPay = mayPay();

  override readonly busy = this.funding.busy;
  protected readonly hasAccount = computed(() => !!this.transfer()?.account());

  protected async submitTransaction(transfer: OrderTransfer): Promise<void> {
    if (this.busy()) return;
    const order = await this.funding.record(
      this.order(),
      { ...transfer, paymentMode: 'bank_transfer' },
      (now) => this.changed.emit(now),
      this.claimResponse(),
    );
    if (order) this.onUpdateOrder.emit(order);
  }
}

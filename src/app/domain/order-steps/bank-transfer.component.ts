import { Component, computed, input, output, viewChild } from '@angular/core';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';

import { amountText } from '@app/core/format/amount';
import type { Order } from '@app/domain/orders/order';
import { PayerAccountComponent, payerFields } from '@app/domain/payments/receiving-account/payer-account.component';
import { ReceivingAccountComponent } from '@app/domain/payments/receiving-account/receiving-account.component';
import { DetailLinesComponent } from '@app/domain/wallets/detail-lines.component';
import type { Recipient } from '@app/domain/wallets/recipient';
import { SsiBankMessageComponent } from '@app/domain/wallets/ssi-bank-message.component';
import { accountText, linesOf } from './collection.account';

/** What a client tells of a transfer that is on its way. */
export interface BankTransfer {
  accountToID: Recipient['id'];
  accountFrom: object;
  transaction: { transactionID: string; isInitiatedFromWallet: false };
  incoming_capability: string;
}

/**
 * Where the money for an order goes, and from which account it comes. The button that submits stands outside, with the
 * form "order-transfer".
 */
@Component({
  selector: 'app-bank-transfer',
  imports: [
    DetailLinesComponent,
    PayerAccountComponent,
    ReactiveFormsModule,
    ReceivingAccountComponent,
    SsiBankMessageComponent,
  ],
  host: { class: 'block' },
  template: `
    <v-receiving-account fundType="exchange" [currencyId]="order().currencyFrom.id" [amount]="order().amountFrom">
      <p class="text-ink-soft">
        Transfer <b class="text-ink">{{ amount() }}</b> from your bank to this account, with the reference
        <b class="whitespace-nowrap text-ink">{{ order().reference }}</b>. Then tell us here that you have sent it.
      </p>
      <app-detail-lines [lines]="lines()" [allText]="copyAccountDetails()" />
      <v-ssi-bank-message />
      <form id="order-transfer" [formGroup]="accountForm" (ngSubmit)="submit()">
        <v-payer-account />
      </form>
    </v-receiving-account>
  `,
})
export class BankTransferComponent {
  readonly order = input.required<Order>();
  readonly sent = output<BankTransfer>();

  private readonly receiving = viewChild(ReceivingAccountComponent);
  /** Where the money goes; nothing while no account takes it. */
  readonly account = computed(() => this.receiving()?.account());
  protected readonly lines = computed(() => linesOf(this.account() ?? {}));
  protected readonly amount = computed(() => {
    const { amountFrom, currencyFrom } = this.order();
    return amountText(amountFrom, currencyFrom.currencyName);
  });
  protected readonly accountForm = new FormGroup(payerFields());

  protected copyAccountDetails(): string {
    return accountText(this.account() ?? {});
  }

  protected submit(): void {
    this.accountForm.markAllAsTouched();
    const account = this.account();
    if (this.accountForm.invalid || !account) return;
    const { transactionID, ...payer } = this.accountForm.getRawValue();
    const { currencyFromId, currencyFrom } = this.order();
    this.sent.emit({
      accountToID: account.id,
      accountFrom: { ...payer, currency: currencyFromId ?? currencyFrom.id, isSelfAccount: true },
      transaction: { transactionID, isInitiatedFromWallet: false },
      incoming_capability: this.receiving()!.incoming_capability(),
    });
  }
}

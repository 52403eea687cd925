import { Component, computed, input, output, viewChild } from '@angular/core';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';

import type { Order, OrderTransfer } from '@app/domain/orders/order';
import { PayerAccountComponent, payerFields } from '@app/domain/payments/receiving-account/payer-account.component';
import { ReceivingAccountComponent } from '@app/domain/payments/receiving-account/receiving-account.component';
import { DetailLinesComponent } from '@app/domain/wallets/detail-lines.component';
import { SsiBankMessageComponent } from '@app/domain/wallets/ssi-bank-message.component';
import { accountText, linesOf } from './collection.account';

const nothingTyped = { representativeName: '', accountNumber: '', bankName: '', transactionID: '' };
let formCount = 0;

/**
 * Where to send the money for an order, and the account that it comes from. The submit button is outside and refers to the form
 * by `formId`, which is unique because several orders can be paid side by side.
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
    <v-receiving-account
      fundType="exchange"
      [currency]="order().currencyFrom"
      [amount]="order().amountFrom"
      [reference]="order().reference"
    >
      <app-detail-lines [lines]="lines()" [allText]="copyAccountDetails()" />
      <v-ssi-bank-message />
      <form [id]="formId" [formGroup]="accountForm" (ngSubmit)="submit()">
        <v-payer-account />
      </form>
    </v-receiving-account>
  `,
})
export class BankTransferComponent {
  readonly order = input.required<Order>();
  readonly sent = output<OrderTransfer>();
  readonly formId = `order-transfer-${++formCount}`;

  private readonly receivingAccount = viewChild(ReceivingAccountComponent);
  /** The receiving account; `undefined` while there's none for this money. */
  readonly account = computed(() => this.receivingAccount()?.account());
  readonly isLoading = computed(() => !!this.receivingAccount()?.isLoading());
  protected readonly lines = computed(() => linesOf(this.account() ?? {}));
  protected readonly accountForm = new FormGroup(payerFields());

  protected copyAccountDetails(): string {
    return accountText(this.account() ?? {});
  }

  /** Payments from a balance name the receiving account too, but nothing that was typed for a bank transfer. */
  transferDetails({ transactionID, ...payer } = nothingTyped): OrderTransfer {
    const { currencyFromId, currencyFrom } = this.order();
    return {
      accountToID: this.account()?.id ?? '',
      accountFrom: { ...payer, currency: currencyFromId ?? currencyFrom.id, isSelfAccount: true },
      transaction: { transactionID, isInitiatedFromWallet: false },
      incoming_capability: this.receivingAccount()!.incoming_capability(),
    };
  }

  protected submit(): void {
    this.accountForm.markAllAsTouched();
    if (this.accountForm.valid && this.account()) this.sent.emit(this.transferDetails(this.accountForm.getRawValue()));
  }
}

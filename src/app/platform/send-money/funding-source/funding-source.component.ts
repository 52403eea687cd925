/*
 * Tells the client which account to transfer an order's money to, and records the transfer once
 * the client says it has been sent. The receiving account comes from a child component that gets
 * the order's currency and amount; the lines, the copy text and the footer button all depend on
 * it. Submitting combines that account, the payer form and an optional usage claim into one
 * request. The updated order is emitted to the parent after that has succeeded. Clients who may
 * not send money see a banner instead.
 */
import { Component, computed, inject, input, output, viewChild } from '@angular/core';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';
import { firstValueFrom } from 'rxjs';

import { DetailLinesComponent } from '@app/domain/wallets/detail-lines.component';
import { SsiBankMessageComponent } from '@app/domain/wallets/ssi-bank-message.component';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { Order } from '@app/domain/orders/order';
import type { UsageClaim } from '@app/domain/wallets/wallet';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { OrderService } from '@app/domain/orders/order.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { amountText } from '@app/core/format/amount';
import { messageOf } from '@app/core/requests/failure';
import { moneyActions } from '@app/domain/wallets/money.action';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { PayerAccountComponent, payerFields } from '@app/domain/payments/receiving-account/payer-account.component';
import { ReceivingAccountComponent } from '@app/domain/payments/receiving-account/receiving-account.component';
import { SendStep, mayPay } from '@app/platform/send-money/send.types';
import { accountText, linesOf } from './collection.account';

/** Where a client who pays an order by bank transfer sends the money. */
@Component({
  selector: 'v-funding-source',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    DetailLinesComponent,
    PayerAccountComponent,
    ReactiveFormsModule,
    ReceivingAccountComponent,
    SsiBankMessageComponent,
  ],
  template: `
    @if (!mayPay) {
      <br-banner text="This order waits for a bank transfer. Only colleagues who may send money can go on with it." />
    } @else {
      <v-receiving-account fundType="exchange" [currencyId]="order().currencyFrom.id" [amount]="order().amountFrom">
        <p class="text-ink-soft">
          Transfer <b class="text-ink">{{ amount() }}</b> from your bank to this account, with the reference
          <b class="whitespace-nowrap text-ink">{{ order().reference }}</b>. Then tell us here that you have sent it.
        </p>
        <app-detail-lines [lines]="lines()" [allText]="copyAccountDetails()" />
        <v-ssi-bank-message />
        <form id="order-transfer" [formGroup]="accountForm" (ngSubmit)="submitTransaction()">
          <v-payer-account />
        </form>
      </v-receiving-account>
    }
    <ng-template #footer>
      @if (mayPay) {
        <br-button
          type="submit"
          form="order-transfer"
          label="I have sent the money"
          [busy]="busy()"
          [disabled]="!account()"
        />
      }
    </ng-template>
  `,
})
export class FundingSourceComponent extends SendStep {
  readonly order = input.required<Order>();
  /**
   * Links the transfer to a subscription and its recorded usage. Without a claim, both IDs in the
   * payload are undefined.
   */
  readonly claimResponse = input<UsageClaim>();
  readonly onUpdateOrder = output<Order>();

  private readonly orders = inject(OrderService);
  private readonly session = inject(AuthenticatorService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly toaster = inject(ToasterService);
  private readonly recording = moneyActions();
  /**
   * Missing when the client may not pay, since the template then renders the banner only.
   */
  private readonly receiving = viewChild(ReceivingAccountComponent);
  /**
   * Determined once, when the component is created. The call refers to the imported function, not
   * to this field, which would need `this`.
   */
  protected readonly mayPay = mayPay();

  /**
   * Tells the surrounding panel about a running request. `submitTransaction` uses the same signal
   * to turn away a second submission.
   */
  override readonly busy = this.recording.busy;
  /**
   * Undefined until the child component is rendered and has an account. The footer button stays
   * disabled until then.
   */
  protected readonly account = computed(() => this.receiving()?.account());
  protected readonly lines = computed(() => linesOf(this.account() ?? {}));
  protected readonly amount = computed(() => {
    const { amountFrom, currencyFrom } = this.order();
    return amountText(amountFrom, currencyFrom.currencyName);
  });
  /**
   * Holds the payer's details and the transaction ID. The currency isn't asked for, as `payload`
   * takes it from the order.
   */
  protected readonly accountForm = new FormGroup(payerFields());

  /**
   * The template passes the result on as text, so this runs when the view is updated and not when
   * the client copies.
   */
  protected copyAccountDetails(): string {
    return accountText(this.account() ?? {});
  }

  protected async submitTransaction(): Promise<void> {
    // Makes the errors of fields that the client hasn't visited visible. Otherwise an incomplete
    // form would be turned down without a hint.
    this.accountForm.markAllAsTouched();
    // Read once, so that the account checked below is the same one that is sent.
    const account = this.account();
    // The button is only disabled for a missing account, not for an invalid form, so the form has
    // to be checked here.
    if (this.accountForm.invalid || !account || this.busy()) return;
    try {
      // `what` includes the order's ID, so the action is tied to this one order. `send` makes the
      // request, and `done` looks up whether the back end already has the transfer.
      const order = await this.recording.run({
        what: ['record the transfer of an order', this.order().id],
        send: async () => (await firstValueFrom(this.orders.createTransaction(this.payload(account)))).order,
        done: () => this.recorded(),
        told: 'We will send a confirmation when your money has arrived.',
      });
      const user = this.session.firstTimeLogin ? GA_LABEL.NEW_USER : GA_LABEL.EXISTING_USER;
      this.analytics.trackEvent(GA_CATEGORY.ORDER_REQUEST, GA_EVENTS.CLICK, user);
      // Comes after the recording, so the parent doesn't move on if that fails. The form then
      // keeps its entries for another attempt.
      this.onUpdateOrder.emit(order);
      this.trackAcknowledge(GA_EVENTS.SUCCESS);
    } catch (failure) {
      // Shows the reason for the failure. The failure event goes to the same category as the
      // success event, so the two can be compared.
      this.toaster.warning(messageOf(failure));
      this.trackAcknowledge(GA_EVENTS.FAILURE);
    }
  }

  /**
   * The parameter is the account that receives the transfer, not the recipient of the order. Its
   * component is sure to exist here, since the account was read from it, which is why
   * `incoming_capability` is read without a check.
   */
  private payload({ id: accountToID }: Recipient) {
    const { id, currencyFromId, sendEmailToReceipient } = this.order();
    // The form is flat but the request isn't: the transaction ID goes into `transaction`, and the
    // remaining fields describe the paying account.
    const { transactionID, ...account } = this.accountForm.getRawValue();
    const { activeSubscription, usage } = this.claimResponse() ?? {};
    return {
      order: id,
      accountToID,
      accountFrom: { ...account, currency: currencyFromId, isSelfAccount: true },
      transaction: { transactionID, isInitiatedFromWallet: false },
      paymentMode: 'bank_transfer',
      virtualAccountId: null,
      incoming_capability: this.receiving()!.incoming_capability(),
      subscriptionId: activeSubscription?.id,
      usageId: usage?.insertedUsage?.id,
      sendEmailToReceipient,
    };
  }

  /** The order, once the back end knows of its transfer. */
  private async recorded(): Promise<Order | undefined> {
    // Reads the order afresh, because the input still holds the state from before the transfer.
    const { order } = await firstValueFrom(this.orders.getOrderByID(this.order().id));
    // 'recipient_added' is the status of an order that has no transfer yet, so undefined stands
    // for "not recorded". Any other status counts as recorded.
    return order.status === 'recipient_added' ? undefined : order;
  }

  /**
   * Kept apart from the order request event, which is only sent after a success. This one reports
   * the outcome either way.
   */
  private trackAcknowledge(action: string): void {
    this.analytics.trackEvent(GA_CATEGORY.TRANSFER_MONEY_ACKNOWLEDGE, action, GA_LABEL.EXCHANGE_NOW);
  }
}

/*
 * Derives what the pay-in step shows from the one settlement it's given, and keeps only the typed
 * transaction ID and its missing-ID flag as state of its own. Confirming checks that ID and hands
 * the settlement a question, whose action runs once the operator has given a code. The settlement
 * then reports the changed order to its host, and the signals here follow from that.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, TemplateRef, computed, input, linkedSignal, viewChild } from '@angular/core';

import { OrderAddMoneyComponent } from '@app/domain/order-steps/order-add-money.component';
import { OrderAddRecipientComponent } from '@app/domain/order-steps/order-add-recipient.component';
import { isPayInPending, orderObstacle } from '@app/domain/orders/order.rules';
import { PaymentMessages } from '@app/domain/payouts/payment.messages';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { headingLevel } from '@brio/heading-level';
import { BrioInputComponent } from '@brio/input.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { MoneyInComponent } from './money-in.component';
import type { OrderSettlement } from './order.settlement';

/** The client's payment for an order: the steps that come before it, what was received, and its confirmation. */
@Component({
  selector: 'app-pay-in',
  imports: [
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioInputComponent,
    BrioSkeletonComponent,
    MoneyInComponent,
    NgTemplateOutlet,
    OrderAddMoneyComponent,
    OrderAddRecipientComponent,
  ],
  host: { class: 'contents' },
  templateUrl: './pay-in.component.html',
})
export class PayInComponent {
  readonly settlement = input.required<OrderSettlement>();

  /** The button that confirms the payment. The desk shows it in the bar below. */
  readonly button = viewChild.required<TemplateRef<unknown>>('acknowledge');
  protected readonly level = headingLevel();
  protected readonly help = PaymentMessages;

  protected readonly shown = computed(() => this.settlement().shown());
  /** The next step that the client hasn't taken, and that an operator can take for them. */
  protected readonly step = computed(() => {
    if (!this.settlement().canWrite()) return null;
    // Paying comes first: the recipient step is considered only while something prevents payment.
    // With an obstacle to 'pay' but none to 'set recipient' the result is 'recipient'; with both,
    // it's null.
    if (!orderObstacle(this.shown(), 'pay')) return 'money';
    return orderObstacle(this.shown(), 'set recipient') ? null : 'recipient';
  });
  /**
   * Unloaded movements count as none here, so no transaction ID is asked for until they arrive.
   */
  protected readonly transactions = computed(() =>
    (this.settlement().transactions() ?? []).filter(({ mode }) => mode === 'user_to_escrow'),
  );
  protected readonly isPaidFromWallet = computed(
    () => !!this.shown().isInitiatedFromWallet && this.shown().status === 'deposit_recorded',
  );
  /** Money from a bank has a transaction ID on the vendor's statement. */
  protected readonly needsTransactionID = computed(
    () => this.settlement().atDesk() && this.transactions().some(({ isInitiatedFromWallet }) => !isInitiatedFromWallet),
  );
  /**
   * Follows the order's version, so an ID typed for one order isn't sent with the next.
   */
  protected readonly gatewayTransactionID = linkedSignal({
    source: computed(() => this.settlement().version()),
    computation: () => '',
  });
  /**
   * Any edit of the ID clears the flag, which then stays off until the next attempt to confirm.
   */
  protected readonly isIdMissing = linkedSignal({ source: this.gatewayTransactionID, computation: () => false });
  readonly canAcknowledge = computed(
    () => this.settlement().canWrite() && isPayInPending(this.shown()) && this.settlement().canSettle(),
  );

  protected showAcknowledgeInwardTransactionDialog(): void {
    const settlement = this.settlement();
    // Read once, so the confirmed request carries the ID as it was at the click, even if the field
    // is edited or reset meanwhile.
    const gatewayTransactionID = this.gatewayTransactionID();
    // An ID of spaces only counts as missing, but only where one is needed.
    this.isIdMissing.set(this.needsTransactionID() && !gatewayTransactionID.trim());
    if (this.isIdMissing() || !settlement.canSettle()) return;
    // An empty ID is left out of the request altogether.
    const extra = gatewayTransactionID ? { gatewayTransactionID } : {};
    const { moneyIn } = settlement.texts();
    settlement.confirm({
      text: 'acknowledge inward funds request',
      summary: `${moneyIn} from ${settlement.client()}`,
      confirmLabel: `Acknowledge ${moneyIn}`,
      // Runs after the settlement has rechecked the order. A conflict raised here is reported by
      // `confirm`; other failures are passed on to the dialog.
      action: (code) => settlement.setState('inward_remittance_confirmed', extra, code),
    });
  }
}

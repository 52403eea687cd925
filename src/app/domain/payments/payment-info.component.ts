/*
 * Shows how a card payment ended: charged, possibly charged, or failed. The state of the request
 * decides about success, the parent says whether a charge is still in doubt, and the code in the
 * card response supplies the bank's wording. Computed signals turn these inputs into the texts of
 * the banner and the card row. Trying again is left to the parent, which is told through an
 * output.
 */
import { Component, computed, inject, input, output } from '@angular/core';

import type { AcquirerResponse } from '@app/domain/cards/show-hosted-payment-page.component';
import { acquiredResponse, outcomeOf } from '@app/domain/cards/acquired.response';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { ClipboardService } from '@app/core/helpers/clipboard.service';
import { type Amount, amountText } from '@app/core/format/amount';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { receipts } from './receipts';

export const CHARGE_UNKNOWN = 'We do not know yet whether your card was charged.';
/**
 * Used when the code leaves the outcome unknown, so it mustn't claim that the card wasn't charged.
 */
export const NOT_ARRIVED = 'No money has arrived. Check whether your card was charged before you pay again.';

/** The outcome of a card payment. */
@Component({
  selector: 'v-payment-info',
  imports: [BrioBannerComponent, BrioButtonComponent, BrioIconButtonComponent],
  host: { class: 'flex flex-col gap-5' },
  template: `
    @if (isSuccessfulTransaction()) {
      <br-banner kind="success" text="Your card was charged, and the money is in your wallet." />
    } @else if (mayBeCharged()) {
      <br-banner kind="info" [text]="mayBeChargedText()" />
    } @else {
      <br-banner kind="error" action="Try again" [text]="failureText()" (onAction)="tryAgain.emit()" />
    }
    <dl class="divide-y divide-line border-y border-line">
      @if (reference(); as text) {
        <div class="flex items-center justify-between py-1.5">
          <dt class="text-ink-soft">Reference Number</dt>
          <dd class="flex items-center gap-1">
            {{ text }}
            <br-icon-button size="sm" icon="content_copy" label="Copy reference" (onClick)="clipboard.copy(text)" />
          </dd>
        </div>
      }
      @if (cardNumber(); as number) {
        <div class="flex justify-between py-2.5">
          <dt class="text-ink-soft">Card</dt>
          <dd>{{ number }}</dd>
        </div>
      }
      <div class="flex justify-between py-2.5">
        <dt class="text-ink-soft">Charge</dt>
        <dd class="font-bold">{{ amountText(totalAmount(), request().currency.currencyName) }}</dd>
      </div>
      @if (isSuccessfulTransaction()) {
        <div class="flex justify-between py-2.5">
          <dt class="text-ink-soft">Wallet balance</dt>
          <dd class="font-bold">{{ balance() }} {{ request().currency.currencyName }}</dd>
        </div>
      }
    </dl>
    @if (isSuccessfulTransaction()) {
      <br-button
        class="w-fit"
        variant="secondary"
        icon="download"
        label="Download receipt"
        [busy]="receipts.busy()"
        (onClick)="receipts.open(request().id)"
      />
    }
  `,
})
export class PaymentInfoComponent {
  readonly request = input.required<TransferRequest>();
  readonly transactionResponse = input<AcquirerResponse>();
  /** Whether it's still unknown if the card was charged. No other charge is offered then. */
  readonly mayBeCharged = input(false);
  readonly totalAmount = input<Amount>();
  /**
   * Shown as it comes, followed by the currency of the request, and just after a successful
   * payment.
   */
  readonly balance = input('');
  /** Can be copied, for questions about the payment. */
  readonly reference = input('');
  /**
   * Emitted from the error banner alone, so a payment that succeeded or may have been charged
   * offers no second try.
   */
  readonly tryAgain = output();

  protected readonly clipboard = inject(ClipboardService);
  protected readonly receipts = receipts();
  /**
   * Templates can reach members of the class but not imports, hence this field.
   */
  protected readonly amountText = amountText;

  /**
   * Read from the request, not from the card response. The template tests it first, so a completed
   * request shows success even while mayBeCharged is set.
   */
  protected readonly isSuccessfulTransaction = computed(() => this.request().state === 'completed');
  /**
   * Empty without a bin, which hides the card row. A bin of 123456 becomes 1234-56, followed by
   * the card number from its eighth character on.
   */
  protected readonly cardNumber = computed(() => {
    const { bin = '', cardnumber = '' } = this.transactionResponse() ?? {};
    return bin && `${bin.slice(0, 4)}-${bin.slice(4)}${cardnumber.slice(7)}`;
  });
  /**
   * The response or its code can be missing. Both texts below leave out the bank's words when
   * there is no message.
   */
  private readonly bankMessage = computed(() => acquiredResponse[this.transactionResponse()?.code ?? '']);
  /**
   * The bank's words are quoted between the two fixed sentences, and the request not to pay again
   * stays in either case.
   */
  protected readonly mayBeChargedText = computed(() => {
    const bankText = this.bankMessage() ? ` Your bank says “${this.bankMessage()}”.` : '';
    return `${CHARGE_UNKNOWN}${bankText} Please do not pay again while we check.`;
  });
  protected readonly failureText = computed(() => {
    const bankMessage = this.bankMessage();
    // This has to come before the text below, which states firmly that the card was not charged.
    if (outcomeOf(this.transactionResponse()?.code) === 'unknown') return NOT_ARRIVED;
    // A message such as “Declined” gives “Your card was not charged: declined.” The whole message
    // is put in lower case because it continues the sentence.
    return `Your card was not charged${bankMessage ? `: ${bankMessage.toLowerCase()}` : ''}. Try another card, or pay by bank transfer.`;
  });
}

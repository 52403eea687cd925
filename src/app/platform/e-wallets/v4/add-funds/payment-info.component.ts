/*
 * Shows whether a card payment succeeded, with the card, the charge and either the new balance and
 * a receipt or a reason and a way to try again. The request's state alone decides between the two
 * outcomes; the acquirer's response only supplies the card number and the reason. Trying again is
 * left to the parent through an output, while the receipt is fetched here.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import type { AcquirerResponse } from '@app/domain/cards/show-hosted-payment-page.component';
import { acquiredResponse } from '@app/domain/cards/acquired.response';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { ToasterService } from '@app/core/notices/toaster.service';
import { TransferRequestService } from '@app/domain/payments/transfer.request.service';
import { type Amount, amountText } from '@app/core/format/amount';
import { messageOf } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';

/** How a card payment ended. */
@Component({
  selector: 'v-payment-info',
  imports: [BrioBannerComponent, BrioButtonComponent],
  host: { class: 'flex flex-col gap-5' },
  template: `
    @if (isSuccessfulTransaction()) {
      <br-banner kind="success" text="Your card was charged, and the money is in your wallet." />
    } @else {
      <br-banner kind="error" action="Try again" [text]="reason()" (onAction)="tryAgain.emit()" />
    }
    <dl class="divide-y divide-line border-y border-line">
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
        [busy]="busy()"
        (onClick)="downloadReceipt()"
      />
    }
  `,
})
export class PaymentInfoComponent {
  readonly request = input.required<TransferRequest>();
  /**
   * May be missing, in which case the card row is hidden and the failure text gives no specific
   * reason.
   */
  readonly transactionResponse = input<AcquirerResponse>();
  readonly totalAmount = input<Amount>();
  /**
   * Already formatted text, to which the template adds just the currency name.
   */
  readonly balance = input('');
  readonly tryAgain = output();

  private readonly requests = inject(TransferRequestService);
  private readonly toaster = inject(ToasterService);
  private readonly action = oneAtATime();
  /**
   * Belongs to the same runner as the download, so the button shows as busy while the receipt is
   * fetched.
   */
  protected readonly busy = this.action.busy;
  protected readonly amountText = amountText;

  protected readonly isSuccessfulTransaction = computed(() => this.request().state === 'completed');
  protected readonly cardNumber = computed(() => {
    const { bin = '', cardnumber = '' } = this.transactionResponse() ?? {};
    // Puts the bin in place of the first seven characters of the card number, six digits and a
    // separator: "123456" with "1234-56**-****-7890" gives "1234-56**-****-7890". An empty bin
    // gives an empty text, which hides the row.
    return bin && `${bin.slice(0, 4)}-${bin.slice(4)}${cardnumber.slice(7)}`;
  });
  protected readonly reason = computed(() => {
    const why = acquiredResponse[this.transactionResponse()?.code ?? ''];
    // A known code adds its text after a colon, in lower case because it continues the sentence:
    // "Card expired" would give "Your card was not charged: card expired." An unknown or missing
    // code leaves the colon out.
    return `Your card was not charged${why ? `: ${why.toLowerCase()}` : ''}. Try another card, or pay by bank transfer.`;
  });

  protected downloadReceipt(): Promise<void> {
    return this.action.run(async () => {
      try {
        const { link } = await firstValueFrom(this.requests.getTransferReceipt(`${this.request().id}`));
        // With "noopener" the new tab gets no handle on this page, and window.open returns null
        // even on success, so its result can't be used to tell whether the tab opened. An answer
        // without a link is reported as an error, not ignored.
        if (link) window.open(link, '_blank', 'noopener');
        else this.toaster.error('No Receipt Found');
      } catch (failure) {
        this.toaster.error(messageOf(failure, 'Some error occurred. Please try again after sometime.'));
      }
    });
  }
}

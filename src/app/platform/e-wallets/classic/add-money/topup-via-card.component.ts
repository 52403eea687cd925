import { Component, computed, input, model, output, signal, viewChild } from '@angular/core';

import { EAcquiredSubscriptionType } from '@app/domain/cards/saved.card';
import type { CardBillingDetails } from '@app/domain/wallets/saved.card.record';
import {
  type AcquirerResponse,
  type FailedPayment,
  ShowHostedPaymentPageComponent,
} from '@app/domain/cards/show-hosted-payment-page.component';
import {
  type CardChoice,
  TopupViaCardComponent as CardChoiceComponent,
} from '@app/domain/cards/topup-via-card.component';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import type { Wallet } from '@app/domain/wallets/wallet';
import { BrioBannerComponent } from '@brio/banner.component';

/** Takes a card payment for a request: the client chooses a card, then pays on the acquirer's page. */
@Component({
  selector: 'app-topup-via-card',
  imports: [BrioBannerComponent, CardChoiceComponent, ShowHostedPaymentPageComponent],
  host: { class: 'flex flex-col gap-5' },
  template: `
    @if (errorMsg(); as text) {
      <br-banner kind="error" action="Try again" [text]="text" (onAction)="selectCard()" />
    } @else if (cardToCharge(); as card) {
      <v-show-hosted-payment-page
        [request]="request()"
        [totalAmount]="totalAmount()"
        [subscriptionType]="card.subscriptionType"
        [savedCard]="card.selectedSavedCard"
        [billingDetail]="card.billingDetails"
        [isPaid]="isPaid()"
        (onSuccessfulTransaction)="selectCard(); onSuccessfulTransaction.emit($event)"
        (onFailedTransaction)="showFailure($event)"
      />
    }
    <v-topup-via-card
      [hidden]="!!cardToCharge()"
      [request]="request()"
      [wallet]="wallet()"
      [totalAmount]="totalAmount()"
      [(busy)]="busy"
      (onCardBillingSubmitted)="selectCard($event)"
    />
  `,
})
export class TopupViaCardComponent {
  readonly request = input.required<TransferRequest>();
  readonly wallet = input.required<Wallet>();
  /** Including the card fee. */
  readonly totalAmount = input.required<number>();
  readonly isPaid = input.required<() => Promise<boolean>>();
  readonly busy = model(false);
  readonly onSuccessfulTransaction = output<AcquirerResponse>();
  /** Emitted if the acquirer refused the card, or if it's unknown whether the card was charged. */
  readonly onFailedTransaction = output<FailedPayment>();

  protected readonly cardToCharge = signal<(Omit<CardChoice, 'subscriptionType'> & Partial<CardChoice>) | undefined>(
    undefined,
  );
  protected readonly errorMsg = signal('');
  private readonly cardChoice = viewChild.required(CardChoiceComponent);
  /** Billing addresses entered in this panel, by card ID. Each is sent only with its own card. */
  private readonly addresses = new Map<unknown, CardBillingDetails>();
  /** Whether the acquirer's page is shown. */
  readonly isPaying = computed(() => !!this.cardToCharge() && !this.errorMsg());
  /** Empty if there's nothing to submit. */
  readonly submitLabel = computed(() => {
    if (this.cardToCharge() || this.cardChoice().isUnavailable()) return '';
    return this.cardChoice().isCardEdit() ? 'Save address' : 'Continue to payment';
  });

  /**
   * After editing a card's address, the client is back at the card choice. Any other choice continues to the payment, and none
   * ends it.
   */
  selectCard(card?: CardChoice): void {
    this.errorMsg.set('');
    const savedCard = card?.selectedSavedCard;
    if (!card || !savedCard) {
      // Omitting `subscriptionType` tells the acquirer that the card is new.
      return this.cardToCharge.set(card && { ...card, subscriptionType: undefined });
    }
    if (card.billingDetails) return void this.addresses.set(savedCard.id, card.billingDetails);
    const billingDetails = this.addresses.get(savedCard.id);
    this.cardToCharge.set({ ...card, billingDetails, subscriptionType: EAcquiredSubscriptionType.REUSE });
  }

  protected showFailure(outcome: FailedPayment): void {
    if (outcome.transactionResponse) {
      // The selected card keeps its new address. Other cards show the stored one.
      this.addresses.clear();
      this.selectCard();
      return this.onFailedTransaction.emit(outcome);
    }
    this.errorMsg.set(outcome.errorMsg ?? 'The payment page did not load.');
  }
}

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

/** Has a request paid by card: first the card, then the acquirer's page. */
@Component({
  selector: 'app-topup-via-card',
  imports: [BrioBannerComponent, CardChoiceComponent, ShowHostedPaymentPageComponent],
  host: { class: 'flex flex-col gap-5' },
  template: `
    @if (errorMsg(); as text) {
      <br-banner kind="error" action="Try again" [text]="text" (onAction)="choose()" />
    } @else if (choice(); as card) {
      <v-show-hosted-payment-page
        [request]="request()"
        [totalAmount]="totalAmount()"
        [subscriptionType]="card.subscriptionType"
        [savedCard]="card.selectedSavedCard"
        [billingDetail]="card.billingDetails"
        [isPaid]="isPaid()"
        (onSuccessfulTransaction)="onSuccessfulTransaction.emit($event)"
        (onFailedTransaction)="fail($event)"
      />
    } @else {
      <v-topup-via-card
        [request]="request()"
        [wallet]="wallet()"
        [totalAmount]="totalAmount()"
        [(busy)]="busy"
        (onCardBillingSubmitted)="choose($event)"
      />
    }
  `,
})
export class TopupViaCardComponent {
  readonly request = input.required<TransferRequest>();
  readonly wallet = input.required<Wallet>();
  /** The card fee included. */
  readonly totalAmount = input.required<number>();
  readonly isPaid = input.required<() => Promise<boolean>>();
  readonly busy = model(false);
  readonly onSuccessfulTransaction = output<AcquirerResponse>();
  /** The acquirer has refused the card. */
  readonly onFailedTransaction = output<FailedPayment>();

  protected readonly choice = signal<(Omit<CardChoice, 'subscriptionType'> & Partial<CardChoice>) | undefined>(
    undefined,
  );
  protected readonly errorMsg = signal('');
  private readonly cards = viewChild(CardChoiceComponent);
  /** Typed for a card in this panel, and sent with no other. */
  private readonly addresses = new Map<unknown, CardBillingDetails>();
  /** Whether the card is being paid with. */
  readonly isPaying = computed(() => !!this.choice() && !this.errorMsg());
  /** What the button below the card does. */
  readonly step = computed(() => {
    if (!this.cards() || this.cards()!.isClosed()) return '';
    return this.cards()!.isCardEdit() ? 'Save address' : 'Continue to payment';
  });

  /** A card whose address was changed is back among the others; any other choice goes on to its payment. */
  protected choose(card?: CardChoice): void {
    this.errorMsg.set('');
    const saved = card?.selectedSavedCard;
    if (!card || !saved) {
      // The acquirer is told of a new card by saying nothing of its use.
      return this.choice.set(card && { ...card, subscriptionType: undefined });
    }
    if (card.billingDetails) return void this.addresses.set(saved.id, card.billingDetails);
    const billingDetails = this.addresses.get(saved.id);
    this.choice.set({ ...card, billingDetails, subscriptionType: EAcquiredSubscriptionType.REUSE });
  }

  protected fail(outcome: FailedPayment): void {
    if (outcome.transactionResponse) return this.onFailedTransaction.emit(outcome);
    this.errorMsg.set(outcome.errorMsg ?? 'The payment page did not load.');
  }
}

import { Component, input, output } from '@angular/core';

import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import { BrioArrivalDirective } from '@brio/arrival.directive';
import { BrioButtonComponent } from '@brio/button.component';
import { bidActions } from './bid.actions';
import { BidTermsComponent } from './bid-terms.component';
import { bidTerms } from './bid.terms';

/** The form for a counter-offer by the side whose turn it is. */
@Component({
  selector: 'app-negotiate-block',
  imports: [BidTermsComponent, BrioArrivalDirective, BrioButtonComponent],
  host: { class: 'flex flex-col gap-5' },
  template: `
    <h3 brArrival class="font-bold">Your counter-offer</h3>
    <app-bid-terms [asOwner]="asOwner()" [order]="order()" [terms]="terms" />
    <div class="flex flex-wrap justify-end gap-3">
      <br-button
        variant="secondary"
        label="Keep these terms"
        [disabled]="actions.busy()"
        (onClick)="cancelled.emit()"
      />
      <br-button
        label="Send counter-offer"
        [busy]="actions.busy()"
        [disabled]="!terms.isFormChanged() || !terms.isBidAmountValid()"
        (onClick)="send()"
      />
    </div>
  `,
})
export class NegotiateBlockComponent {
  readonly offer = input.required<MarketplaceOffer>();
  readonly order = input.required<Order>();
  /** Whether the counter-offer is for the owner of the order, not the bidder. Operators make it for either. */
  readonly asOwner = input.required<boolean>();
  readonly onNegotiation = output<MarketplaceOffer>();
  readonly cancelled = output<void>();

  protected readonly actions = bidActions();
  /** Keeps the surrounding panel open while an action runs. */
  readonly busy = this.actions.busy;
  protected readonly terms = bidTerms(this.order, this.offer);

  protected async send(): Promise<void> {
    if (!this.terms.isBidAmountValid()) return;
    const revised = await this.actions.revise(this.order(), this.offer(), this.terms.current());
    if (revised) this.onNegotiation.emit(revised);
  }
}

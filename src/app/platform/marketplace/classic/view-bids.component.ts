/*
 * Shows one bid with a status badge and leaves answering and negotiating to the offer detail. The
 * `offer` input seeds `current`, which later offer changes replace, so badge and detail stay in
 * step. A negotiation in the detail is reported to the opener.
 */
import { Component, computed, inject, input, linkedSignal, output, viewChild } from '@angular/core';
import { Store } from '@ngrx/store';

import { BrioPanelComponent } from '@brio/panel.component';
import { isSameId } from '@app/core/lists/by.id';
import { getCompanyId } from '@app/core/session/session.selector';
import { onOfferChange } from '@app/domain/marketplace/bid.actions';
import { ownOfferStatus } from '@app/domain/marketplace/marketplace.order';
import { OfferDetailComponent } from '@app/domain/offers/offer-detail.component';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';

/** One bid, as seen by either side. */
@Component({
  selector: 'app-view-bids',
  imports: [BrioPanelComponent, OfferDetailComponent],
  template: `
    <br-panel heading="Bid" [busy]="!!detail()?.busy()">
      <span panelStatus [class]="'br-badge br-badge-' + status().class">{{ status().message }}</span>
      <app-offer-detail
        onlyOwnMessages
        [companyId]="companyId()"
        [offer]="current()"
        [order]="order()"
        (onNegotiation)="emitBidUpdatedEvent.emit(true)"
      />
    </br-panel>
  `,
})
export class ViewBidsComponent {
  readonly order = input.required<Order>();
  readonly offer = input.required<MarketplaceOffer>();
  /** Emitted when the bid was answered or has new terms. */
  readonly emitBidUpdatedEvent = output<boolean>();

  protected readonly companyId = inject(Store).selectSignal(getCompanyId);
  /**
   * Read for its busy state; undefined before the first render, which counts as not busy.
   */
  protected readonly detail = viewChild(OfferDetailComponent);
  /** The bid's current state, whichever side has changed it. */
  protected readonly current = linkedSignal(() => this.offer());
  /**
   * Depends on the viewing company, so the two sides can see different texts. The order that comes
   * with the bid takes precedence over the input, as it arrives with each update.
   */
  protected readonly status = computed(() =>
    ownOfferStatus(this.current(), this.companyId(), this.current().destinationOrder ?? this.order()),
  );

  constructor() {
    // Changes to other bids arrive here too, so the ids are compared before anything is replaced.
    onOfferChange((offer) => isSameId(offer.id, this.offer().id) && this.current.set(offer));
  }
}

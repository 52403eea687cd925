import { Component, computed, inject, input, output, viewChild } from '@angular/core';
import { Store } from '@ngrx/store';

import { BrioPanelComponent } from '@brio/panel.component';
import { getCompanyId } from '@app/core/session/session.selector';
import { offerStatus } from '@app/domain/marketplace/marketplace.order';
import { OfferDetailComponent } from '@app/domain/marketplace/offer-detail.component';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';

/** One bid, as either side follows it. */
@Component({
  selector: 'app-view-bids',
  imports: [BrioPanelComponent, OfferDetailComponent],
  template: `
    <br-panel heading="Bid" [busy]="!!detail()?.busy()">
      <span panelStatus [class]="'br-badge br-badge-' + status().class">{{ status().message }}</span>
      <app-offer-detail
        byUser
        [companyId]="companyId()"
        [offer]="offer()"
        [order]="order()"
        (onNegotiation)="emitBidUpdatedEvent.emit(true)"
      />
    </br-panel>
  `,
})
export class ViewBidsComponent {
  readonly order = input.required<Order>();
  readonly offer = input.required<MarketplaceOffer>();
  /** It was answered, or has new terms. */
  readonly emitBidUpdatedEvent = output<boolean>();

  protected readonly companyId = inject(Store).selectSignal(getCompanyId);
  protected readonly detail = viewChild(OfferDetailComponent);
  protected readonly status = computed(() => offerStatus({ state: (this.detail()?.shown() ?? this.offer()).state }));
}

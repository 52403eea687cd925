/*
 * Opens the panel for placing a bid on an order, or the one for viewing a bid, by component name
 * through `SharedPanels`. An optional callback is tied to the panel's output with `onceTrue`. Both
 * methods store the handle in `bsModalRef`, so it refers to the panel that was opened last.
 */
import { Service, inject } from '@angular/core';

import type { PanelHandle } from '@brio/panel.service';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import { SharedPanels, onceTrue } from '@app/core/panels/shared.panels';

/** Opens the panels for bids on marketplace orders. */
@Service()
export class ExchangeLaterModalService {
  bsModalRef?: PanelHandle;
  private readonly panels = inject(SharedPanels);

  placebid({ order, callback }: { order: Order; callback?: () => void }): void {
    const outputs = onceTrue('emitBidPlacedEvent', callback);
    this.bsModalRef = this.panels.open('PlaceBidComponent', { inputs: { order }, outputs });
  }

  viewBids(offer: MarketplaceOffer, order: Order, callback?: () => void): void {
    this.bsModalRef = this.panels.open('ViewBidsComponent', {
      inputs: { offer, order },
      outputs: onceTrue('emitBidUpdatedEvent', callback),
    });
  }
}

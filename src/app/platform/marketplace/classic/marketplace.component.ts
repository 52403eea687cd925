/*
 * Puts the marketplace section on a page of its own, sets the page title and the dashboard header
 * once on creation, and lets the trade panels open from the URL.
 */
import { Component, inject } from '@angular/core';

import { TitleService } from '@app/core/pages/title.service';
import { TradePanels } from '@app/platform/marketplace/v4/trade.panels';
import { MarketplaceSectionComponent } from './marketplace-section.component';

/** The classic marketplace, which starts with the company's own bids. */
@Component({
  selector: 'app-marketplace-wrapper',
  imports: [MarketplaceSectionComponent],
  host: { class: 'block flex-1 px-gutter pt-2 pb-6 md:min-h-0 md:overflow-y-auto' },
  template: '<app-marketplace-section onlyMyBids />',
})
export class MarketplaceComponent {
  constructor() {
    const titles = inject(TitleService);
    titles.set('Marketplace');
    titles.setDashboardHeader('Marketplace');
    // Not awaited, so the list renders without waiting for a panel.
    void inject(TradePanels).openFromUrl();
  }
}

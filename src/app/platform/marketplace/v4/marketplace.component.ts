/*
 * Shows the screen for booking trades as its whole content, in a host that fills its flex parent.
 */
import { Component } from '@angular/core';

import { MarketplaceBookTradeComponent } from './marketplace-book-trade.component';

@Component({
  selector: 'v-marketplace',
  imports: [MarketplaceBookTradeComponent],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: '<v-marketplace-book-trade />',
})
export class MarketplaceComponent {}

/*
 * Lists the company's own expired and archived trades, and offers to post a new one if there are
 * none and posting is allowed. The list starts loading on construction, and a selected trade is
 * handed to TradePanels.
 */
import { Component, inject } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioStateComponent } from '@brio/state.component';
import { TradePanels } from './trade.panels';
import { TradeTableComponent } from './trade-table.component';
import { tradeList } from './trade.list';

/** The company's own trades that have expired or were archived. */
@Component({
  selector: 'v-expired-orders',
  imports: [BrioButtonComponent, BrioStateComponent, TradeTableComponent],
  host: { class: 'block' },
  template: `
    <v-trade-table own ended label="Expired trades" [list]="list" (selectOrder)="panels.openToBid($event, 0)">
      <br-state
        whenEmpty
        icon="schedule"
        heading="No expired trades"
        text="Trades that have expired or were archived appear here."
      >
        @if (panels.canPost) {
          <br-button variant="secondary" icon="add" label="Post a trade" (onClick)="panels.post()" />
        }
      </br-state>
    </v-trade-table>
  `,
})
export class ExpiredOrdersComponent {
  protected readonly panels = inject(TradePanels);
  /**
   * These filters are fixed: myOrder limits the list to own trades, and expired and archived are
   * requested together.
   */
  protected readonly list = tradeList(() => ({ expired: true, archived: true, myOrder: true, type: '' }));

  constructor() {
    void this.list.load();
  }
}

/*
 * Lists the company's open trades in the shared trade table, loads them once on construction and
 * opens a selected one through `TradePanels`. An empty list offers to post a trade if the user may
 * do so.
 */
import { Component, inject } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioStateComponent } from '@brio/state.component';
import { TradePanels } from './trade.panels';
import { TradeTableComponent } from './trade-table.component';
import { tradeList } from './trade.list';

/** The company's own open trades. */
@Component({
  selector: 'v-my-orders',
  imports: [BrioButtonComponent, BrioStateComponent, TradeTableComponent],
  host: { class: 'block' },
  template: `
    <v-trade-table own label="Your trades" [list]="list" (selectOrder)="panels.openOwn($event)">
      <br-state whenEmpty icon="handshake" heading="No open trades" text="Set your own rate, and let others bid on it.">
        @if (panels.canPost) {
          <br-button variant="secondary" icon="add" label="Post a trade" (onClick)="panels.post()" />
        }
      </br-state>
    </v-trade-table>
  `,
})
export class MyOrdersComponent {
  protected readonly panels = inject(TradePanels);
  /**
   * The filter asks for own trades that haven't expired; the empty `type` goes along with it.
   */
  protected readonly list = tradeList(() => ({ expired: false, myOrder: true, type: '' }));

  constructor() {
    void this.list.load();
  }
}

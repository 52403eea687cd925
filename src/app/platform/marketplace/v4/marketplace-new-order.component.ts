/*
 * Hosts the trade form in a panel and prepares its state in its own `MarketplaceOrdersUtils`. The
 * inputs are handed over once, on init, and a placed trade comes back through the callback as
 * `newOrderEvent`.
 */
import { Component, OnInit, input, output } from '@angular/core';

import { BrioPanelComponent } from '@brio/panel.component';
import type { ConvertOptions } from '@app/domain/wallets/send.options';
import { MarketplaceOrdersUtils } from './marketplace-orders.utils';
import { TradeFormComponent } from './trade-form.component';

/** A panel to post a trade from any page. */
@Component({
  selector: 'v-marketplace-new-order',
  imports: [BrioPanelComponent, TradeFormComponent],
  template: `
    <br-panel heading="Post a trade">
      <v-trade-form currentPage="newTrade" [marketplaceOrdersUtils]="marketplaceOrdersUtils" />
    </br-panel>
  `,
})
export class MarketplaceNewOrderComponent implements OnInit {
  readonly currencyFromProp = input<ConvertOptions['currencyFromProp']>();
  readonly currencyToProp = input<ConvertOptions['currencyToProp']>();
  readonly amountFromProp = input<ConvertOptions['amountFromProp']>();
  readonly rateProp = input<ConvertOptions['rateProp']>();
  /** Emitted once a trade is placed. */
  readonly newOrderEvent = output<boolean>();

  /**
   * Created in a field initializer because its constructor and fields call `inject`.
   */
  protected readonly marketplaceOrdersUtils = new MarketplaceOrdersUtils('newTrade', () =>
    this.newOrderEvent.emit(true),
  );

  ngOnInit(): void {
    // Inputs aren't bound before `ngOnInit`. Those left out stay `undefined`, which keeps USD to
    // NGN and an empty amount and rate.
    void this.marketplaceOrdersUtils.setInitialData({
      currencyFromProp: this.currencyFromProp(),
      currencyToProp: this.currencyToProp(),
      amountFromProp: this.amountFromProp(),
      rateProp: this.rateProp(),
    });
  }
}

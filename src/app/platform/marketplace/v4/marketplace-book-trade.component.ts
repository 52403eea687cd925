/*
 * Places the form for posting a trade beside a list of offers, both driven by one
 * MarketplaceOrdersUtils object. Its initial data is set up first, then the offers are refreshed,
 * and last a panel may be opened from the URL. The offers are refreshed again when money moves or
 * when an opened order calls back.
 */
import { Component, computed, inject, output } from '@angular/core';
import { RouterLink } from '@angular/router';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { moneyText } from '@app/core/format/amount';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { type MarketplaceOrder, orderStatus } from '@app/domain/marketplace/marketplace.order';
import { rateFigure, reverseRate } from '@app/domain/currencies/rate.text';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { MarketplaceOrdersUtils } from './marketplace-orders.utils';
import { TradeFormComponent } from './trade-form.component';
import { TradePanels } from './trade.panels';

/** The form to post a trade, next to other businesses' offers for the same pair. */
@Component({
  selector: 'v-marketplace-book-trade',
  imports: [
    BrioAmountComponent,
    BrioColumnDirective,
    BrioPaginationComponent,
    BrioStateComponent,
    BrioTableComponent,
    RouterLink,
    TradeFormComponent,
  ],
  host: { class: 'flex flex-1 flex-col md:min-h-0 md:overflow-y-auto xl:flex-row xl:overflow-hidden' },
  templateUrl: './marketplace-book-trade.component.html',
})
export class MarketplaceBookTradeComponent {
  readonly newOrderEvent = output<boolean>();

  protected readonly panels = inject(TradePanels);
  private readonly toaster = inject(ToasterService);
  /**
   * The callback turns the helper's signal into this component's output, so the helper needs no
   * knowledge of the component.
   */
  protected readonly marketplaceOrdersUtils = new MarketplaceOrdersUtils('bookTrade', () =>
    this.newOrderEvent.emit(true),
  );

  protected readonly soldCurrency = computed(() => this.marketplaceOrdersUtils.currencyFromSelector().currencyName);
  protected readonly boughtCurrency = computed(() => this.marketplaceOrdersUtils.currencyToSelector().currencyName);
  protected readonly orderStatus = orderStatus;
  protected readonly rateFigure = rateFigure;
  protected readonly moneyText = moneyText;
  /**
   * Wraps each size as an option object, so 10 becomes { value: 10 }.
   */
  protected readonly pageSizes = [10, 25, 50].map((value) => ({ value }));

  constructor() {
    void this.start();
    onMoneyMoved(() => void this.marketplaceOrdersUtils.refresh());
  }

  protected selectOrder(order: MarketplaceOrder): void {
    this.panels.open(order, () => void this.marketplaceOrdersUtils.refresh());
  }

  /** Units that they sell for one unit of what the client sells. */
  protected rateOf({ rate }: MarketplaceOrder): string {
    return rateFigure(reverseRate(rate));
  }

  private async start(): Promise<void> {
    this.marketplaceOrdersUtils.setBusy();
    try {
      await this.marketplaceOrdersUtils.setInitialData();
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      // Runs after success and failure alike, so a failed setup shows an error but still ends the
      // busy state and requests the offers. The refresh isn't awaited, so a slow list doesn't
      // delay the step after it.
      this.marketplaceOrdersUtils.unsetBusy();
      void this.marketplaceOrdersUtils.refresh();
    }
    // Reached even if the setup failed, because the catch above doesn't rethrow.
    await this.panels.openFromUrl();
  }
}

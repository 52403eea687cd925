/*
 * Shows trades from the marketplace and lets the user open one or, if permitted, post a new one.
 * `marketList` fetches the rows, and `orders` turns them into the form the template shows, using
 * the profile of the viewer. The constructor sets the page size and loads once; the retry button
 * loads again through the same `refresh`. The template shows a failure first, then a skeleton
 * while `orders` is undefined, and then the trades or an empty state. Opening and posting are both
 * left to `TradePanels`.
 */
import { Component, computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { moneyText } from '@app/core/format/amount';
import { quietLoader } from '@app/core/notices/loader.service';
import { getUserProfileData } from '@app/core/session/session.selector';
import { nameOfPair, rateText } from '@app/domain/currencies/rate.text';
import { toMarketplaceOrder, orderStatus } from '@app/domain/marketplace/marketplace.order';
import type { Order } from '@app/domain/orders/order';
import { trackDashboard } from '@app/platform/dashboard/dashboard.actions';
import { DashboardRowComponent } from '@app/platform/dashboard/dashboard-row.component';
import { WidgetComponent } from '@app/platform/dashboard/widget.component';
import { marketList } from '@app/platform/marketplace/market.list';
import { TradePanels } from '@app/platform/marketplace/v4/trade.panels';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';

/** The most recently changed trades on the marketplace. */
@Component({
  selector: 'marketplace-widget',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    DashboardRowComponent,
    WidgetComponent,
  ],
  providers: [quietLoader],
  host: { class: 'block' },
  template: `
    <app-widget heading="Marketplace" link="All trades" path="/platform/marketplace" (linkClicked)="mParticle()">
      @let rows = orders();
      @if (marketplaceFilters.failure(); as reason) {
        <br-state kind="failed" heading="The trades did not load" [text]="reason" (action)="refresh()" />
      } @else if (!rows) {
        <br-skeleton class="border-t border-line" [rows]="3" />
      } @else if (rows.length) {
        <ul class="border-t border-line">
          @for (order of rows; track order.id) {
            <li class="border-b border-line">
              <button
                type="button"
                class="block w-full text-left transition-colors duration-quick hover:bg-sunken/50"
                (click)="selectedOrder(order)"
              >
                <app-dashboard-row
                  icon="currency_exchange"
                  [heading]="nameOfPair(order)"
                  [note]="rateText(order.rate, order)"
                >
                  <span when>
                    <span class="block" [class]="order.expireInMin ? 'font-bold text-warning' : ''"
                      >{{ order.expiredIn }} left</span
                    >
                    <span class="block text-sm text-ink-soft">{{ order.reference }}</span>
                  </span>
                  <span status [class]="'br-badge br-badge-' + orderStatus(order).class">{{
                    order.isOwn ? 'Yours, ' + orderStatus(order).message : orderStatus(order).message
                  }}</span>
                  <span amount class="block">
                    <br-amount
                      [text]="moneyText('', order.pendingExchangeLaterAmountFrom)"
                      [code]="order.currencyFrom.currencyName"
                    />
                    <span class="block text-sm text-ink-soft md:hidden"
                      >{{ order.isOwn ? 'Yours, ' : '' }}{{ order.expiredIn }} left</span
                    >
                  </span>
                </app-dashboard-row>
              </button>
            </li>
          }
        </ul>
      } @else {
        <br-state
          icon="handshake"
          heading="No trades at the moment"
          text="Businesses offer currencies here at their own rates."
        >
          @if (trades.canPost) {
            <br-button variant="secondary" label="Post a trade" (onClick)="trades.post()" />
          }
        </br-state>
      }
    </app-widget>
  `,
})
export class MarketplaceWidgetComponent {
  /**
   * Kept as a signal so that `orders` follows it: if the profile arrives after the trades, they
   * are mapped again for that viewer without another request.
   */
  private readonly viewer = inject(Store).selectSignal(getUserProfileData);
  /**
   * Not provided by this component, so it comes from an injector further up. The template also
   * uses it directly, to check `canPost` and to post a trade from the empty state.
   */
  protected readonly trades = inject(TradePanels);
  protected readonly marketplaceFilters = marketList();
  /**
   * The `?.` keeps two cases apart: rows that are still undefined stay undefined and show the
   * skeleton, while an empty array stays an empty array and shows that there are no trades.
   * Defaulting to `[]` here would show the empty state before anything has loaded.
   */
  protected readonly orders = computed(() =>
    this.marketplaceFilters.rows()?.map((order) => toMarketplaceOrder(order, this.viewer())),
  );

  /**
   * Fields for the template, which cannot call imported functions directly. `orderStatus` is
   * called for the class of the badge as well as its text, and the text gets "Yours, " in front
   * when the trade is the viewer's own.
   */
  protected readonly moneyText = moneyText;
  protected readonly nameOfPair = nameOfPair;
  protected readonly rateText = rateText;
  protected readonly orderStatus = orderStatus;

  constructor() {
    // Must precede the first `refresh`, or that request would go out without this page size. The
    // skeleton has only three rows, so the widget may grow when the trades arrive.
    this.marketplaceFilters.setPageSize(8);
    this.refresh();
  }

  /**
   * Changes no settings, so a retry after a failure asks for the same page size as the first load.
   */
  protected refresh(): void {
    this.marketplaceFilters.process();
  }

  /** Opens the bids on the client's own trade, or the form to bid on another business's trade. */
  protected selectedOrder(order: Order): void {
    // Takes the mapped order from the list, not the raw row, so the panels get the same object
    // that the user clicked.
    this.trades.open(order);
  }

  protected mParticle(): void {
    // Bound to `linkClicked` of the heading's link, so opening a single trade does not count as
    // this event.
    trackDashboard('VIEW_MARKETPLACE');
  }
}

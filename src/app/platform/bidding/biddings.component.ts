/*
 * Shows one order beside the bids on it, for the order ID in the URL. A change of ID creates a new
 * BiddingActions, and the effect in the constructor reacts to that by clearing the old order and
 * loading both halves. The halves load independently, each with its own failure and retry, so one
 * can fail while the other shows. Movements of money reload both as well. The order signal feeds
 * the details, the end notice and the payment link.
 */
import { Location } from '@angular/common';
import { Component, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { RouterLink } from '@angular/router';
import { firstValueFrom } from 'rxjs';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioStateComponent } from '@brio/state.component';
import { amountText } from '@app/core/format/amount';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { rateText } from '@app/domain/currencies/rate.text';
import { tradeEnd, endText, isSoldByOwnBid } from '@app/domain/marketplace/turn.rules';
import type { Order } from '@app/domain/orders/order';
import { listedTerms } from '@app/domain/orders/order.amounts';
import { OrderService } from '@app/domain/orders/order.service';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BiddingListComponent } from './bidding-list.component';
import { BiddingActions } from './bidding.actions';

/** A marketplace order, and the bids on it. */
@Component({
  selector: 'app-biddings',
  imports: [
    BiddingListComponent,
    BrioButtonComponent,
    BrioButtonDirective,
    BrioStateComponent,
    DetailRowsComponent,
    ListPagesComponent,
    RouterLink,
  ],
  host: { class: 'flex flex-1 flex-col gap-6 px-gutter py-6 md:min-h-0 md:overflow-y-auto' },
  template: `
    <div><br-button variant="quiet" class="-ml-3" icon="arrow_back" label="Back" (onClick)="goBack()" /></div>
    <div class="grid items-start gap-8 xl:grid-cols-[22rem_minmax(0,1fr)]">
      <section aria-labelledby="order">
        <h2 id="order" class="mb-2 text-lg font-black">{{ order()?.reference ?? 'Order' }}</h2>
        @if (failure(); as reason) {
          <br-state kind="failed" heading="The order did not load" [text]="reason" (action)="loadOrder()" />
        } @else {
          <app-detail-rows [rows]="details()" />
          @if (end(); as end) {
            <p class="mt-3 text-ink-soft">{{ endText(end) }}</p>
          }
          @if (hasPayment()) {
            <a brButton variant="secondary" class="mt-4" [routerLink]="['/platform/orders', id()]">See the payment</a>
          }
        }
      </section>
      <section aria-labelledby="bids" class="flex min-w-0 flex-col gap-4">
        <h2 id="bids" class="text-lg font-black">Bids</h2>
        <app-bidding-list
          [biddings]="biddingActions().rows()"
          [loading]="biddingActions().loading()"
          [failure]="biddingActions().failure()"
          [ended]="!!end()"
          (retry)="biddingActions().load()"
        />
        <app-list-pages label="bids" [list]="biddingActions()" />
      </section>
    </div>
  `,
})
export class BiddingsComponent {
  /** The order's ID, from the URL. */
  readonly id = input.required<string>();

  private readonly orders = inject(OrderService);
  private readonly wallets = inject(WalletService);
  private readonly location = inject(Location);

  /**
   * Cached by computed, so all reads share one instance, with its rows and page, until the ID
   * changes.
   */
  protected readonly biddingActions = computed(() => new BiddingActions(this.wallets, this.id()));
  protected readonly order = signal<Order | undefined>(undefined);
  protected readonly failure = signal('');
  /**
   * Undefined until the order has loaded, which the bid list receives as not ended.
   */
  protected readonly end = computed(() => this.order() && tradeEnd(this.order()!));
  protected readonly endText = endText;
  /**
   * Checked once, at creation; a later change of permissions doesn't show until the page is opened
   * again.
   */
  private readonly canSeeOrders = inject(AppDataService).checkIfPermissionExist([
    ...CorePermission.showExchangeNowMenu,
    ...CorePermission.showExchangeLaterMenu,
  ]);
  /**
   * The permission comes first, and the order is tested before it is used, so there is no link
   * while it loads.
   */
  protected readonly hasPayment = computed(() => this.canSeeOrders && !!this.order() && isSoldByOwnBid(this.order()!));
  /**
   * No rows until the order arrives. The currencies are read from the order itself, while the
   * amounts and rate come from listedTerms.
   */
  protected readonly details = computed(() => {
    const order = this.order();
    if (!order) return [];
    const [soldCurrency, boughtCurrency] = [order.currencyFrom.currencyName, order.currencyTo.currencyName];
    const { from, to, rate } = listedTerms(order);
    return [
      { key: 'Selling', value: amountText(from, soldCurrency) },
      { key: 'Buying', value: amountText(to, boughtCurrency) },
      { key: 'Rate', value: rateText(rate, order) },
      { key: 'Expires', value: new FormatTimePipe().transform(order.expiry, 'day') },
    ];
  });

  constructor() {
    inject(TitleService).setDashboardHeader('Marketplace');
    // The required ID isn't available in the constructor. An effect runs later, once inputs are
    // set, and again whenever the ID changes.
    effect(() => {
      // The one tracked read, and so the sole trigger.
      const bids = this.biddingActions();
      // Loading reads signals too, such as the ID in loadOrder. Tracked, those would become
      // triggers, and a load that changes what it reads could start itself again.
      untracked(() => {
        // Otherwise the previous order's details would stand under the new ID until the response
        // came.
        this.order.set(undefined);
        void bids.load();
        void this.loadOrder();
      });
    });
    // The order isn't cleared here, so its details stay on screen while the same order is fetched
    // again.
    onMoneyMoved(() => {
      void this.biddingActions().load();
      void this.loadOrder();
    });
  }

  protected goBack(): void {
    this.location.back();
  }

  protected async loadOrder(): Promise<void> {
    // Kept to recognise a late response. If the page moves from order A to order B while A is
    // pending, A's answer finds that the ID is now B and is dropped.
    const id = this.id();
    // The template shows a failure instead of the details, so a retry has to clear it first.
    this.failure.set('');
    try {
      const { order } = await firstValueFrom(this.orders.getOrderByID(id));
      if (id === this.id()) this.order.set(order);
    } catch (failure) {
      // The same check for errors, so a failed request for an earlier order doesn't hide the
      // current one.
      if (id === this.id()) this.failure.set(messageOf(failure));
    }
  }
}

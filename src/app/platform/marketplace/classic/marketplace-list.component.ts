/*
 * Shows orders and bids in a single table and opens the next step of a selected row. A row with a
 * `destinationOrderId` is a bid on another order, and one without it is an order itself; the
 * helpers branch on that, or fall back to `destinationOrder` for what the row lacks. The rows come
 * in through `orders`, while `callback` supplies the loading, failure and filter state and the
 * retry. `canOpen` tells the table which rows can be selected, and `openRow()` picks the step by
 * owner and kind.
 */
import { Component, inject, input, output } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { moneyText } from '@app/core/format/amount';
import { MomentComponent } from '@app/core/format/moment.component';
import { isSameId } from '@app/core/lists/by.id';
import { getCompanyId } from '@app/core/session/session.selector';
import { ExchangeLaterModalService } from '@app/domain/marketplace/exchange.later.modal.service';
import { type MarketRow, rowStatus } from '@app/domain/marketplace/market.row';
import type { MarketPlaceFilters } from '@app/domain/marketplace/marketplace.filters';
import { rateFigure } from '@app/domain/currencies/rate.text';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import { listedTerms } from '@app/domain/orders/order.amounts';

/** Orders and bids in one list. Selecting a row opens its next step. */
@Component({
  selector: 'app-marketplace-list',
  imports: [BrioAmountComponent, BrioColumnDirective, BrioStateComponent, BrioTableComponent, MomentComponent],
  host: { class: 'block' },
  template: `
    <br-table
      label="Orders"
      [rows]="orders()"
      [filtered]="callback().isFiltered()"
      [loading]="callback().loading()"
      [placeholderRows]="callback().pageSize"
      [failed]="callback().failure()"
      [canOpen]="canOpen"
      (retry)="callback().process()"
      (clearFilters)="clearFilters.emit()"
      (opened)="openRow($event)"
    >
      <ng-template brColumn="Order" phone="title" [of]="orders()" let-row>
        <span class="font-bold">{{ getCurrencyFromName(row) }} for {{ getCurrencyToName(row) }}</span>
        <span class="block text-sm text-ink-soft max-md:hidden">{{ row.reference }}</span>
      </ng-template>
      <ng-template brColumn="Rate" align="right" phone="hidden" [of]="orders()" let-row>{{
        rateFigure(row.destinationOrderId ? row.rate : listedTerms(row).rate)
      }}</ng-template>
      <ng-template brColumn="Selling" align="amount" [of]="orders()" let-row>
        @let sold = soldAmountOf(row);
        <br-amount [text]="moneyText('', sold.amount)" [code]="sold.code" />
      </ng-template>
      <ng-template brColumn="Expires" phone="note" [of]="orders()" let-row
        ><app-moment [at]="getExpiry(row)"
      /></ng-template>
      <ng-template brColumn="Bids" align="right" phone="hidden" [of]="orders()" let-row>{{
        getNumberOfBids(row)
      }}</ng-template>
      <ng-template brColumn="Status" phone="note" [of]="orders()" let-row>
        @let badge = orderStatus(row);
        <span [class]="'br-badge br-badge-' + badge[1]">{{ badge[0] }}</span>
      </ng-template>
      <br-state
        whenEmpty
        icon="handshake"
        heading="No orders here"
        [text]="
          callback().stripFilters['expired']
            ? 'Orders that nobody took in time appear here.'
            : 'Orders that businesses place at their own rates appear here.'
        "
      />
    </br-table>
  `,
})
export class MarketplaceListComponent {
  /**
   * Undefined is allowed, for a list that has no rows yet. The rows must come from the same list
   * object as `callback`, or the loading state shown wouldn't be theirs.
   */
  readonly orders = input.required<readonly MarketRow[] | undefined>();
  readonly callback = input.required<MarketPlaceFilters>();
  /**
   * Only asks for clearing: the search text and switches live in the filter bar, which the parent
   * connects to this.
   */
  readonly clearFilters = output<void>();

  private readonly router = inject(Router);
  private readonly panels = inject(ExchangeLaterModalService);
  private readonly companyId = inject(Store).selectSignal(getCompanyId);
  /**
   * A template reaches only members of its class, so the imported functions are kept as fields.
   */
  protected readonly orderStatus = rowStatus;
  protected readonly rateFigure = rateFigure;
  protected readonly listedTerms = listedTerms;
  protected readonly moneyText = moneyText;

  /**
   * The row's own currency wins, and the order that was bid on is asked only when the row has
   * none. If neither has one, the result is undefined.
   */
  protected readonly getCurrencyFromName = (row: MarketRow) =>
    (row.currencyFrom ?? row.destinationOrder?.currencyFrom)?.currencyName;
  /**
   * Also names the currency that a bidder sells: a bid without currencies of its own, on an order
   * of GBP for EUR, gives EUR here.
   */
  protected readonly getCurrencyToName = (row: MarketRow) =>
    (row.currencyTo ?? row.destinationOrder?.currencyTo)?.currencyName;
  /**
   * A bid's own expiry goes before that of the order it was made on.
   */
  protected readonly getExpiry = (row: MarketRow) => row.expiry ?? row.destinationOrder?.expiry;
  /**
   * An empty list gives 0, because `??` replaces only null and undefined; '--' means that the row
   * has no list of bids at all.
   */
  protected readonly getNumberOfBids = (row: MarketRow) => row.offersDestined?.length ?? '--';
  /** A bidder pays in the currency that the order buys. */
  protected readonly soldAmountOf = (row: MarketRow) =>
    row.destinationOrderId
      ? { amount: row.amount, code: this.getCurrencyToName(row) }
      : { amount: listedTerms(row).from, code: this.getCurrencyFromName(row) };

  /** The company's own completed bids can't be opened: there's nothing left to do. */
  protected readonly canOpen = (row: MarketRow) =>
    !(this.isOwn(row) && row.destinationOrderId && row.state === 'completed');

  /**
   * Another company's row opens the panel for placing a bid, an own order goes to its bidding
   * page, and an own bid opens the panel of bids. Ownership has to be tested first, because the
   * two checks after it assume that the row is the company's own.
   */
  protected openRow(row: MarketRow): void {
    if (!this.isOwn(row)) return this.panels.placebid({ order: row });
    // `void` discards the promise of the navigation, so this branch returns nothing, like the
    // others.
    if (!row.destinationOrderId) return void this.router.navigate(['/platform/bidding', row.id]);
    // Only own bids get here. The cast and the `!` check nothing at run time, so a row with a
    // `destinationOrderId` is expected to carry its `destinationOrder` as well.
    this.panels.viewBids(row as unknown as MarketplaceOffer, row.destinationOrder!);
  }

  /**
   * Compares companies and not users, so a colleague's orders and bids count as own.
   */
  private isOwn({ userRecord }: MarketRow): boolean {
    return isSameId(userRecord?.companyId, this.companyId());
  }
}

/*
 * Draws a table of marketplace orders from a page of rows that the parent owns. Rows, loading
 * state, page size and failure are read from that one object, and a retry or the page controls act
 * on it directly. Opening a row or clearing the filters is only reported to the parent. Two flags
 * adapt the wording: one drops the badge on the viewer's own trades, the other replaces the time
 * left with how the trade ended.
 */
import { Component, booleanAttribute, computed, input, output } from '@angular/core';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioTableComponent } from '@brio/table.component';
import { moneyText } from '@app/core/format/amount';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import type { RowsPage } from '@app/core/lists/rows.page';
import { type MarketplaceOrder, orderStatus } from '@app/domain/marketplace/marketplace.order';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { listedTerms } from '@app/domain/orders/order.amounts';

/** A page of trades. Content marked `whenEmpty` is shown if there are none. */
@Component({
  selector: 'v-trade-table',
  imports: [BrioAmountComponent, BrioColumnDirective, BrioTableComponent, ListPagesComponent],
  host: { class: 'flex flex-col gap-4' },
  template: `
    <br-table
      [label]="label()"
      [rows]="rows()"
      [loading]="list().loading()"
      [placeholderRows]="list().pageSize()"
      [failed]="list().failure()"
      [filtered]="filtered()"
      (retry)="list().load()"
      (clearFilters)="clearFilters.emit()"
      (opened)="selectOrder.emit($event)"
    >
      <ng-template brColumn="Trade" phone="title" [of]="rows()" let-row>
        <span class="font-bold">{{ row.currencyFrom.currencyName }} for {{ row.currencyTo.currencyName }}</span>
        @if (row.isOwn && !own()) {
          <span class="br-badge br-badge-primary ml-2">Yours</span>
        }
        <span class="block text-sm text-ink-soft max-md:hidden">{{ row.reference }}</span>
      </ng-template>
      <ng-template brColumn="Rate" align="right" phone="note" [of]="rows()" let-row>{{
        rateFigure(listedTerms(row).rate)
      }}</ng-template>
      <ng-template brColumn="Sells" align="amount" [of]="rows()" let-row>
        <br-amount [text]="moneyText('', listedTerms(row).from)" [code]="row.currencyFrom.currencyName" />
      </ng-template>
      <ng-template brColumn="Wants" align="amount" phone="hidden" [of]="rows()" let-row>
        <br-amount [text]="moneyText('', listedTerms(row).to)" [code]="row.currencyTo.currencyName" />
      </ng-template>
      <ng-template brColumn="{{ ended() ? 'Ended' : 'Time left' }}" phone="note" [of]="rows()" let-row>
        <span [class]="row.expireInMin && !ended() ? 'font-bold text-warning' : 'text-ink-soft'">{{
          ended() ? (row.archive ? 'Archived' : 'Expired') : row.expiredIn
        }}</span>
      </ng-template>
      <ng-template brColumn="Offers" align="right" phone="note" [of]="rows()" let-row>
        <span [class]="'br-badge br-badge-' + orderStatus(row).class">{{ orderStatus(row).message }}</span>
      </ng-template>
      <ng-content select="[whenEmpty]" ngProjectAs="[whenEmpty]" />
    </br-table>
    <app-list-pages [label]="label().toLowerCase()" [list]="list()" />
  `,
})
export class TradeTableComponent {
  /**
   * Names the table and, in lower case, the page controls: 'Trades' becomes 'trades'.
   */
  readonly label = input('Trades');
  /**
   * Within this component `load()` is called only on a retry, so the owner has to start the first
   * load.
   */
  readonly list = input.required<RowsPage<MarketplaceOrder>>();
  /**
   * Tells the table that a filter is on, so an empty result can be told apart from an empty list.
   * The transform lets the bare attribute count as true.
   */
  readonly filtered = input(false, { transform: booleanAttribute });
  /** Whether all trades are the viewer's own, so that none is marked as such. */
  readonly own = input(false, { transform: booleanAttribute });
  /** Whether the trades no longer take bids. */
  readonly ended = input(false, { transform: booleanAttribute });
  readonly selectOrder = output<MarketplaceOrder>();
  /**
   * The filters live with the parent, which has to reset them and reload the list; nothing is
   * changed here.
   */
  readonly clearFilters = output<void>();

  /**
   * Depends on both the input and the rows inside it, so the table follows a new page as well as a
   * different list object.
   */
  protected readonly rows = computed(() => this.list().rows());
  /**
   * Supplies the text of the badge and the ending of its CSS class from one result, so the two
   * agree.
   */
  protected readonly orderStatus = orderStatus;
  protected readonly rateFigure = rateFigure;
  /**
   * The rate and both amounts of a row come from this function, which keeps the three columns on
   * the same terms.
   */
  protected readonly listedTerms = listedTerms;
  protected readonly moneyText = moneyText;
}

/*
 * Loads marketplace orders for the pair and rate in its inputs and lists them in a table. Changes
 * of the inputs and presses on retry are merged into one stream, where a new request replaces the
 * one still running. Answers fill `items` and `total`, and errors fill `failure`, all of which the
 * template reads. `panelFor` decides both whether a row can be opened and which panel opens, so
 * the two can't disagree for the same item and user.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { EMPTY, Subject, catchError, debounceTime, merge, switchMap } from 'rxjs';

import { amountText } from '@app/core/format/amount';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { isSameQuery } from '@app/core/lists/paged.list';
import { messageOf } from '@app/core/requests/failure';
import { getUserProfileData } from '@app/core/session/session.selector';
import { ExchangeLaterModalService } from '@app/domain/marketplace/exchange.later.modal.service';
import { type MarketRow, rowStatus } from '@app/domain/marketplace/market.row';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { OrderService } from '@app/domain/orders/order.service';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { panelFor } from './panel.for';

/** Marketplace orders that match a currency pair and rate. Opening one leaves the current panel. */
@Component({
  selector: 'app-recommended-orders',
  imports: [BrioColumnDirective, BrioStateComponent, BrioTableComponent, FormatDatePipe],
  host: { class: 'block' },
  template: `
    <h3 class="mb-2 font-bold">
      Matching orders
      @if (total(); as count) {
        <span class="font-normal text-ink-soft">{{ count }}</span>
      }
    </h3>
    <br-table
      label="Matching orders"
      [placeholderRows]="2"
      [rows]="items()"
      [filtered]="false"
      [failed]="failure()"
      [canOpen]="canOpen"
      (opened)="openItem($event)"
      (retry)="retries.next()"
    >
      <ng-template brColumn="Sells" [of]="list()" let-item>{{ soldAmountOf(item) }}</ng-template>
      <ng-template brColumn="Rate" [of]="list()" let-item>{{ rateOf(item) }}</ng-template>
      <ng-template brColumn="Expires" [of]="list()" let-item>{{
        item.expiry ?? item.destinationOrder?.expiry | formatDate
      }}</ng-template>
      <ng-template brColumn="Bids" align="right" [of]="list()" let-item>{{
        item.offersDestined?.length ?? '--'
      }}</ng-template>
      <ng-template brColumn="Status" [of]="list()" let-item>
        @let badge = orderStatus(item);
        <span [class]="'br-badge text-sm br-badge-' + badge[1]">{{ badge[0] }}</span>
      </ng-template>
      <br-state whenEmpty heading="No matching orders" text="Post yours, and other businesses can bid on it." />
    </br-table>
  `,
})
export class RecommendedOrdersComponent {
  readonly currencyFrom = input.required<number>();
  readonly currencyTo = input.required<number>();
  readonly rate = input.required<number>();
  /** Emitted when an order is opened, so that the surrounding panel can close. */
  readonly orderOpened = output<void>();

  private readonly orders = inject(OrderService);
  private readonly panels = inject(ExchangeLaterModalService);
  private readonly user = inject(Store).selectSignal(getUserProfileData);

  /**
   * Gives a pair for each row: the template shows the first element as text and appends the second
   * to the badge's class name.
   */
  protected readonly orderStatus = rowStatus;
  protected readonly retries = new Subject<void>();
  /**
   * `undefined` until the first answer, which sets it apart from an empty list of matches. The
   * table gets this signal, while the columns use `list`, which is never `undefined`.
   */
  protected readonly items = signal<MarketRow[] | undefined>(undefined);
  protected readonly list = computed(() => this.items() ?? []);
  /**
   * The count reported by the back end, not the number of rows. At 0, also the fallback when there
   * is no metadata, the heading shows no count.
   */
  protected readonly total = signal(0);
  protected readonly failure = signal('');
  /**
   * Each computation builds a new array, which would never equal the last one by reference, so the
   * contents are compared.
   */
  private readonly query = computed(() => [this.currencyFrom(), this.currencyTo(), this.rate()] as const, {
    equal: isSameQuery,
  });

  constructor() {
    // Only changes of the query wait for 500 ms of quiet. Typing 0.8 and then 0.85 within that
    // time sends one request, for 0.85. A retry skips the wait.
    merge(toObservable(this.query).pipe(debounceTime(500)), this.retries)
      .pipe(
        switchMap(() => {
          this.failure.set('');
          // Reads the query at this moment, so a retry uses the current inputs.
          return this.orders.getRecommendedOrders(...this.query()).pipe(
            catchError((failure) => {
              this.failure.set(messageOf(failure));
              return EMPTY;
            }),
          );
        }),
        takeUntilDestroyed(),
      )
      .subscribe(({ items, metadata }) => {
        this.items.set(items as MarketRow[]);
        this.total.set(metadata?.total ?? 0);
      });
  }

  /**
   * For a bid, the amount comes from the order it was made on. The pending amount takes precedence
   * even when it is 0, since `??` only skips `null` and `undefined`.
   */
  protected soldAmountOf(item: MarketRow): string {
    const order = item.destinationOrder ?? item;
    return amountText(order.pendingExchangeLaterAmountFrom ?? fxAmount(order), order.currencyFrom?.currencyName);
  }

  /**
   * For a bid, the currencies come from the order it was made on, but the rate is the bid's own. A
   * bid of 1.2 on an order from GBP to EUR reads "1 GBP = 1.2 EUR".
   */
  protected rateOf(item: MarketRow): string {
    const { currencyFrom, currencyTo } = item.destinationOrder ?? item;
    return `1 ${currencyFrom?.currencyName} = ${item.rate} ${currencyTo?.currencyName}`;
  }

  /**
   * An arrow function, because the table receives it as a value and calls it without this
   * component as `this`.
   */
  protected readonly canOpen = (item: MarketRow) => !!panelFor(item, this.user());

  /**
   * Emits before opening, so that the surrounding panel can close before the next one appears. The
   * panel is determined first, from the user as they are at the click.
   */
  protected openItem(item: MarketRow): void {
    const panel = panelFor(item, this.user());
    this.orderOpened.emit();
    if (panel === 'placebid') this.panels.placebid({ order: item });
    if (panel === 'viewBids') this.panels.viewBids(item as unknown as MarketplaceOffer, item.destinationOrder!);
  }
}

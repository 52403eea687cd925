/*
 * Draws a table of bids from rows that the parent supplies, and decides what opening a row does.
 * The viewer's company ID is the pivot: it tells whether the company is involved in a bid, which
 * controls whether the row can be opened and where it leads, and which side of the trade counts as
 * sold or bought. Loading, retrying and clearing filters stay with the parent; this component just
 * displays their state and passes the requests up.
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
import type { PageRows } from '@app/core/requests/responses';
import { getCompanyId } from '@app/core/session/session.selector';
import { ExchangeLaterModalService } from '@app/domain/marketplace/exchange.later.modal.service';
import { bidStatus } from '@app/domain/marketplace/market.row';
import { isBidder } from '@app/domain/marketplace/turn.rules';
import { rateFigure } from '@app/domain/currencies/rate.text';
import type { MarketplaceOffer } from '@app/domain/orders/offer';

/** Bids, without the bidders' names. */
@Component({
  selector: 'app-bidding-list',
  imports: [BrioAmountComponent, BrioColumnDirective, BrioStateComponent, BrioTableComponent, MomentComponent],
  host: { class: 'block' },
  template: `
    <br-table
      label="Bids"
      [rows]="biddings()"
      [filtered]="filtered()"
      [loading]="loading()"
      [failed]="failure()"
      [canOpen]="canOpen"
      (retry)="retry.emit()"
      (clearFilters)="clearFilters.emit()"
      (opened)="select($event)"
    >
      <ng-template brColumn="Bid" phone="title" [of]="biddings()" let-row>
        <span class="font-bold">{{ row.reference }}</span>
      </ng-template>
      <ng-template brColumn="Rate" align="right" phone="note" [of]="biddings()" let-row>{{
        rateFigure(row.rate)
      }}</ng-template>
      <ng-template brColumn="Buying" align="amount" [of]="biddings()" let-row>
        @let bought = sidesOf(row).bought;
        <br-amount [text]="moneyText('', bought.amount)" [code]="bought.code" />
      </ng-template>
      <ng-template brColumn="Selling" align="amount" phone="hidden" [of]="biddings()" let-row>
        @let sold = sidesOf(row).sold;
        <br-amount [text]="moneyText('', sold.amount)" [code]="sold.code" />
      </ng-template>
      <ng-template brColumn="Last change" phone="hidden" [of]="biddings()" let-row
        ><app-moment [at]="row.updatedAt"
      /></ng-template>
      <ng-template brColumn="Status" phone="note" [of]="biddings()" let-row>
        @let badge = orderStatus(row);
        <span [class]="'br-badge br-badge-' + badge[1]">{{ badge[0] }}</span>
      </ng-template>
      <br-state
        whenEmpty
        icon="handshake"
        [heading]="ended() ? 'No bids' : 'No bids yet'"
        [text]="ended() ? 'Nobody has bid on this trade.' : 'Bids appear here as soon as one is made.'"
      />
    </br-table>
  `,
})
export class BiddingListComponent {
  /**
   * Required, but null and undefined are accepted and passed on to the table as they are.
   */
  readonly biddings = input.required<PageRows<MarketplaceOffer> | null | undefined>();
  readonly loading = input(false);
  readonly failure = input<string | null>('');
  /** Whether a search or filter is active. */
  readonly filtered = input(false);
  /** Whether the trade no longer takes bids. */
  readonly ended = input(false);
  /**
   * Both outputs relay the table's own events. Nothing is reloaded or reset here, so a parent that
   * leaves them unbound gets no effect from those buttons.
   */
  readonly retry = output<void>();
  readonly clearFilters = output<void>();

  private readonly router = inject(Router);
  private readonly panels = inject(ExchangeLaterModalService);
  /**
   * A signal, so that what the template works out from it follows a change of company.
   */
  private readonly companyId = inject(Store).selectSignal(getCompanyId);
  /**
   * Templates reach only members of the class, so these imported functions are exposed as fields.
   */
  protected readonly orderStatus = bidStatus;
  protected readonly rateFigure = rateFigure;
  protected readonly moneyText = moneyText;

  /** Completed bids that the company has made or received can't be opened: there's nothing left to do. */
  protected readonly canOpen = (bid: MarketplaceOffer) => !(this.isInvolved(bid) && bid.state === 'completed');

  /**
   * Picks one of three destinations, in this order: an outsider gets the panel for bidding on the
   * same order, an involved company gets the panel of bids if the bid names a destination order,
   * and otherwise the bid's own page opens.
   */
  protected select(bid: MarketplaceOffer): void {
    // This branch relies on the bid carrying its order; the assertion only satisfies the type
    // checker and checks nothing at run time.
    if (!this.isInvolved(bid)) return this.panels.placebid({ order: bid.destinationOrder! });
    if (bid.destinationOrderId) return this.panels.viewBids(bid, bid.destinationOrder!);
    void this.router.navigate(['/platform/bidding', bid.id]);
  }

  /** Seen from the viewer's side: a bidder pays in the currency that the order buys. */
  protected sidesOf(bid: MarketplaceOffer) {
    // Without an order both currencies are undefined, so the amounts still show, with no code,
    // instead of the destructuring throwing.
    const { currencyFrom, currencyTo } = bid.destinationOrder ?? {};
    // The amounts cross over: amountTo is in the currency the order sells, amount in the one it
    // buys. Take an order selling GBP for EUR, and a bid with amount 115 and amountTo 100. The
    // order's owner sells 100 GBP and buys 115 EUR; everyone else sees 115 EUR sold and 100 GBP
    // bought.
    const fromOwner = { amount: bid.amountTo, code: currencyFrom?.currencyName };
    const fromBidder = { amount: bid.amount, code: currencyTo?.currencyName };
    return this.isOnOwnOrder(bid) ? { sold: fromOwner, bought: fromBidder } : { sold: fromBidder, bought: fromOwner };
  }

  /** Whether the company has made the bid, or owns the order that it's on. */
  private isInvolved(bid: MarketplaceOffer): boolean {
    // Used by both canOpen and select, so the two agree on who counts as involved.
    return isBidder(bid, this.companyId()) || this.isOnOwnOrder(bid);
  }

  private isOnOwnOrder({ destinationOrder }: MarketplaceOffer): boolean {
    // A bid without an order or user record compares an undefined company ID.
    return isSameId(destinationOrder?.userRecord?.companyId, this.companyId());
  }
}

/*
 * Lists the bids the company has made on other businesses' trades. The table draws on one
 * `RowsPage`, whose loader turns each page query into a `getBids` request, and the pager below the
 * table works on that same object. Status badge and "Your turn" hint are worked out per row in the
 * template from the bid and the trade it was made on. Opening a row hands the bid to
 * `TradePanels`. The list loads on construction and again whenever money has moved.
 */
import { Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { moneyText } from '@app/core/format/amount';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { RowsPage } from '@app/core/lists/rows.page';
import { getCompanyId } from '@app/core/session/session.selector';
import { ownOfferStatus } from '@app/domain/marketplace/marketplace.order';
import { turnOf } from '@app/domain/marketplace/turn.rules';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { OfferService } from '@app/domain/marketplace/offer.service';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { TradePanels } from './trade.panels';

/** The company's own bids on other businesses' trades. */
@Component({
  selector: 'v-my-bids',
  imports: [
    BrioAmountComponent,
    BrioButtonDirective,
    BrioColumnDirective,
    BrioStateComponent,
    BrioTableComponent,
    ListPagesComponent,
    RouterLink,
  ],
  host: { class: 'flex flex-col gap-4' },
  template: `
    <br-table
      label="Your bids"
      [rows]="list.rows()"
      [filtered]="false"
      [loading]="list.loading()"
      [placeholderRows]="list.pageSize()"
      [failed]="list.failure()"
      (retry)="list.load()"
      (opened)="panels.openBid($event)"
    >
      <ng-template brColumn="Bid" phone="title" [of]="list.rows()" let-row>
        <span class="font-bold">
          {{ row.destinationOrder?.currencyTo?.currencyName }} for
          {{ row.destinationOrder?.currencyFrom?.currencyName }}
        </span>
        <span class="block text-sm text-ink-soft max-md:hidden">{{ row.reference }}</span>
      </ng-template>
      <ng-template brColumn="Rate" align="right" phone="note" [of]="list.rows()" let-row>{{
        rateFigure(row.rate)
      }}</ng-template>
      <ng-template brColumn="You pay" align="amount" [of]="list.rows()" let-row>
        <br-amount [text]="moneyText('', row.amount)" [code]="row.destinationOrder?.currencyTo?.currencyName" />
      </ng-template>
      <ng-template brColumn="You get" align="amount" phone="hidden" [of]="list.rows()" let-row>
        <br-amount [text]="moneyText('', row.amountTo)" [code]="row.destinationOrder?.currencyFrom?.currencyName" />
      </ng-template>
      <ng-template brColumn="Status" phone="note" [of]="list.rows()" let-row>
        <span [class]="'br-badge br-badge-' + orderStatus(row).class">{{ orderStatus(row).message }}</span>
        @let turn = turnOf(row, true, row.destinationOrder);
        @if (turn.canAccept || turn.canNegotiate) {
          <span class="ml-2 text-sm font-bold text-warning">Your turn</span>
        }
      </ng-template>
      <br-state
        whenEmpty
        icon="handshake"
        heading="No bids yet"
        text="Find a trade that suits you, and name your terms."
      >
        <a brButton variant="secondary" routerLink="/platform/marketplace/active">See active trades</a>
      </br-state>
    </br-table>
    <app-list-pages label="your bids" [list]="list" />
  `,
})
export class MybidsComponent {
  protected readonly panels = inject(TradePanels);
  private readonly offers = inject(OfferService);
  /**
   * The page's query is spread last, so a field in it would override the two fixed flags.
   * `firstValueFrom` turns the service's observable into the promise that the loader returns, and
   * rejects if the request fails.
   */
  protected readonly list = new RowsPage<MarketplaceOffer>((query) =>
    firstValueFrom(this.offers.getBids({ listAll: false, myOrder: false, ...query })),
  );
  private readonly companyId = inject(Store).selectSignal(getCompanyId);
  /**
   * Reads the company id on each call, so the badges follow the signal without a reload of the
   * rows.
   */
  protected readonly orderStatus = (bid: MarketplaceOffer) =>
    ownOfferStatus(bid, this.companyId(), bid.destinationOrder);
  /**
   * A template can reach only members of its class, so the imported functions are kept as fields.
   * The template passes `true` to `turnOf` as a constant because the viewer made these bids; the
   * panel for an own trade has to work that argument out with `isBidder`.
   */
  protected readonly turnOf = turnOf;
  protected readonly rateFigure = rateFigure;
  protected readonly moneyText = moneyText;

  constructor() {
    void this.list.load();
    // The current rows are requested again in full instead of being patched, so status and turn
    // come from the server's latest state.
    onMoneyMoved(() => void this.list.load());
  }
}

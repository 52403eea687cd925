/*
 * Shows an order's details with two tabs, one to bid on it and one with the bids of others. The
 * `order` input only seeds `current`; the bid form writes a newer order back through its two-way
 * binding, and the details, the other bids and the choice between form and notice are all computed
 * from `current`. After a bid, the form's first event is passed on to the opener and its second
 * closes the dialog.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, linkedSignal, output, viewChild } from '@angular/core';
import { Store } from '@ngrx/store';

import { BrioPanelComponent } from '@brio/panel.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { amountText } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { getUserProfileData } from '@app/core/session/session.selector';
import { rateText } from '@app/domain/currencies/rate.text';
import { OfferLineComponent } from '@app/domain/marketplace/offer-line.component';
import { tradeEnd, endText, isOpenTrade } from '@app/domain/marketplace/turn.rules';
import type { Order } from '@app/domain/orders/order';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { PlaceBidModalComponent } from './place-bid-modal.component';

/** Another business's order, with the form to bid on it. */
@Component({
  selector: 'app-place-bid',
  imports: [
    BrioPanelComponent,
    BrioStateComponent,
    BrioTabDirective,
    BrioTabsComponent,
    DetailRowsComponent,
    OfferLineComponent,
    PlaceBidModalComponent,
  ],
  template: `
    <br-panel heading="Place a bid" [busy]="!!form()?.actions?.busy()">
      <app-detail-rows [rows]="orderDetails()" />
      <br-tabs label="Order">
        <br-tab keep id="bid" heading="Your bid">
          <ng-template>
            @if (end(); as end) {
              <br-state icon="schedule" heading="This order no longer takes bids" [text]="endText(end)" />
            } @else if (!isOpen()) {
              <br-state
                icon="schedule"
                heading="You can’t bid on this order now"
                text="We can’t tell yet whether it still takes bids."
              />
            } @else {
              <app-place-bid-modal
                [(order)]="current"
                (emitBidPlacedEvent)="updateBid($event)"
                (onBidPlaced)="close()"
              />
            }
          </ng-template>
        </br-tab>
        <br-tab id="others" heading="Other bids" [badge]="filteredOrders().length">
          <ng-template>
            <ul class="divide-y divide-line">
              @for (offer of filteredOrders(); track offer.id) {
                <li><app-offer-line [offer]="offer" [order]="current()" /></li>
              } @empty {
                <br-state
                  icon="handshake"
                  [heading]="isOpen() ? 'No bids yet' : 'No bids'"
                  [filtered]="false"
                  [text]="isOpen() ? 'Yours could be the first.' : 'Nobody else has bid on this order.'"
                />
              }
            </ul>
          </ng-template>
        </br-tab>
      </br-tabs>
    </br-panel>
  `,
})
export class PlaceBidComponent {
  readonly order = input.required<Order>();
  readonly emitBidPlacedEvent = output<boolean>();

  private readonly panel = inject(DialogRef);
  private readonly user = inject(Store).selectSignal(getUserProfileData);
  /**
   * Undefined while the form isn't rendered, for example when the order has ended. The panel then
   * counts as not busy.
   */
  protected readonly form = viewChild(PlaceBidModalComponent);

  /** The current state of the order, kept up to date by the bid form. */
  protected readonly current = linkedSignal(() => this.order());
  /**
   * The amounts are those still open, not those first posted, so they go down once part of the
   * order is sold. They follow `current`, so a change found while bidding shows here too.
   */
  protected readonly orderDetails = computed(() => {
    const order = this.current();
    return [
      { key: 'Order Id', value: order.reference },
      { key: 'Selling', value: amountText(order.pendingExchangeLaterAmountFrom, order.currencyFrom.currencyName) },
      { key: 'Buying', value: amountText(order.pendingExchangeLaterAmountTo, order.currencyTo.currencyName) },
      { key: 'Rate', value: rateText(order.rate, order) },
    ];
  });
  /**
   * Bids whose `recipientUserRecordId` is the signed-in user's id are left out, so the badge
   * counts other bids only. An order without a list of bids gives an empty one, which shows the
   * placeholder.
   */
  protected readonly filteredOrders = computed(() =>
    (this.current().offersDestined ?? []).filter(
      ({ recipientUserRecordId }) => !isSameId(recipientUserRecordId, this.user()?.id),
    ),
  );
  /**
   * Checked before `isOpen` in the template, because an ended order has a specific reason to show.
   * An order that is neither ended nor open, such as one with the unknown status `suspended` and
   * an expiry an hour ahead, gets the neutral text instead of the form.
   */
  protected readonly end = computed(() => tradeEnd(this.current()));
  /**
   * Templates can only reach members of the class, so the imported function is made available
   * here.
   */
  protected readonly endText = endText;
  protected readonly isOpen = computed(() => isOpenTrade(this.current()));

  /**
   * Leaves the panel open: the form asks for that separately, right after this event.
   */
  protected updateBid(isPlaced: boolean): void {
    this.emitBidPlacedEvent.emit(isPlaced);
  }

  /**
   * Closes the dialog this component was opened in, which also ends the form inside it.
   */
  protected close(): void {
    this.panel.close();
  }
}

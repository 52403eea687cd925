import { Component, OnInit, computed, inject, input, output, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { amountText } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { RowsPage } from '@app/core/lists/rows.page';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { SORRY } from '@app/core/requests/failure';
import { getCompanyId } from '@app/core/session/session.selector';
import { bidActions, onOfferChange } from '@app/domain/marketplace/bid.actions';
import { BidTermsComponent } from '@app/domain/marketplace/bid-terms.component';
import { bidTerms } from '@app/domain/marketplace/bid.terms';
import { MarketplaceMessages } from '@app/domain/marketplace/marketplace.messages';
import { orderStatus } from '@app/domain/marketplace/marketplace.order';
import { rateText } from '@app/domain/currencies/rate.text';
import { OfferLineComponent } from '@app/domain/marketplace/offer-line.component';
import { OfferSettlementComponent } from '@app/domain/offers/offer-settlement.component';
import { timeLeft } from '@app/domain/marketplace/time.left';
import { OrderOfferState, isBidder, turnOf } from '@app/domain/marketplace/turn.rules';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import type { WalletBalance } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { MarketplaceConfirmation } from './confirm-modal.component';
import { WhatHappensNextComponent } from './what-happens-next.component';

const { ACCEPTED, REJECTED, PARTIALLY_ACCEPTED } = OrderOfferState;
const settled: string[] = [ACCEPTED, REJECTED, PARTIALLY_ACCEPTED, 'completed'];
const nobody = { canAccept: false, canNegotiate: false, showWaitingMessage: false };

/** A trade of the own company: the bids on it, each to be accepted, countered or rejected. */
@Component({
  selector: 'v-my-order-details',
  imports: [
    BidTermsComponent,
    BrioButtonComponent,
    BrioPanelComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    DetailRowsComponent,
    OfferLineComponent,
    OfferSettlementComponent,
    WhatHappensNextComponent,
  ],
  templateUrl: './my-order-details.component.html',
})
export class MyOrderDetailsComponent implements OnInit {
  readonly selectedOrder = input.required<Order>();
  /** The trade has changed for good: a bid was accepted, or it was archived. */
  readonly changeOrderEvent = output<boolean>();

  private readonly panels = inject(PanelService);
  private readonly toaster = inject(ToasterService);
  private readonly wallets = inject(WalletService);
  private readonly confirmation = inject(MarketplaceConfirmation);
  protected readonly companyId = inject(Store).selectSignal(getCompanyId);
  protected readonly mayWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.writeMarketPlaceMenu);
  protected readonly actions = bidActions();

  protected readonly bids = new RowsPage<MarketplaceOffer>(() =>
    firstValueFrom(this.wallets.getBiddings<MarketplaceOffer>({ orderId: this.selectedOrder().id, listAll: true })),
  );
  private readonly chosen = signal<number | undefined>(undefined);
  protected readonly selectedBid = computed(() => {
    const bids = this.bids.rows() ?? [];
    return bids.find(({ id }) => id === this.chosen()) ?? bids.find((bid) => !this.checkState(bid));
  });
  /** They settle, each through orders of its own. */
  protected readonly accepted = computed(() =>
    (this.bids.rows() ?? []).filter(({ internalOrderForOwnerId }) => !!internalOrderForOwnerId),
  );
  protected readonly turn = computed(() => {
    const bid = this.selectedBid();
    return bid ? turnOf(bid, isBidder(bid, this.companyId())) : nobody;
  });

  protected readonly terms = bidTerms(this.selectedOrder, this.selectedBid, {
    refusal: MarketplaceMessages.INVALID_CREATOR_NEGOTIATE.trim(),
  });
  /** The counter-offer stands in place of the bids. */
  protected readonly showContent = signal(false);

  private readonly balance = signal<WalletBalance | undefined>(undefined);
  protected readonly orderStatus = computed(() =>
    orderStatus({ offersDestined: this.bids.rows() ?? this.selectedOrder().offersDestined }),
  );
  protected readonly canArchive = computed(() => {
    const bids = this.bids.rows() ?? this.selectedOrder().offersDestined ?? [];
    return this.mayWrite && !bids.some(({ state }) => state === PARTIALLY_ACCEPTED);
  });
  protected readonly rows = computed(() => {
    const order = this.selectedOrder();
    const [sold, bought] = [order.currencyFrom.currencyName, order.currencyTo.currencyName];
    return [
      { key: 'Reference', value: order.reference },
      { key: 'You sell', value: amountText(order.pendingExchangeLaterAmountFrom, sold) },
      { key: 'You want', value: amountText(order.pendingExchangeLaterAmountTo, bought) },
      { key: 'Rate', value: rateText(order.rate, order) },
      { key: 'Time left', value: timeLeft(order.expiry).expiredIn },
      { key: `Available in your ${bought} wallet`, value: amountText(this.balance()?.availableBalance, bought) },
      { key: 'With what is locked', value: amountText(this.balance()?.totalBalance, bought) },
    ];
  });

  constructor() {
    onOfferChange((offer) => {
      if (isSameId(offer.destinationOrderId, this.selectedOrder().id)) void this.bids.load();
    });
    onMoneyMoved(() => void this.readBalance());
  }

  ngOnInit(): void {
    void this.bids.load();
    void this.readBalance();
  }

  protected checkState({ state }: MarketplaceOffer): boolean {
    return settled.includes(state);
  }

  protected radioBtn({ value }: { value: number }): void {
    this.chosen.set(value);
    this.terms.reset();
  }

  protected onNegotiateClick(): void {
    this.showContent.set(true);
  }

  /** Back to the bids, with the terms that they have. */
  protected showRadioBtn(): void {
    this.terms.reset();
    this.showContent.set(false);
  }

  protected showConfirmModal(): void {
    const isCounter = this.showContent();
    if (isCounter && !this.terms.isBidAmountValid()) return;
    this.confirmation.ask({
      fromComponent: 'my-order-details-bid-accept-negotiate',
      content: `Are you sure you want to ${isCounter ? 'renegotiate' : 'accept'} this bid?`,
      action: () => (isCounter ? this.counter() : this.accept()),
    });
  }

  protected showRejectModal(): void {
    this.confirmation.ask({
      fromComponent: 'my-order-details-bid-reject',
      content: 'Are you sure you want to reject this bid?',
      action: async () => (await this.actions.reject(this.selectedBid()!)) && this.close(),
    });
  }

  protected showArchiveModal(): void {
    this.confirmation.ask({
      fromComponent: 'my-order-details-archive',
      content: 'Do you want to Archive this order?',
      action: async () => (await this.actions.archive(this.selectedOrder())) && this.leaveChanged(),
    });
  }

  private async accept(): Promise<void> {
    if (await this.actions.acceptOrDecline(this.selectedBid()!, true)) this.leaveChanged();
  }

  private async counter(): Promise<void> {
    if (await this.actions.revise(this.selectedBid()!, this.terms.current())) this.close();
  }

  private leaveChanged(): void {
    this.changeOrderEvent.emit(true);
    this.close();
  }

  private close(): void {
    this.panels.closeAll();
  }

  private async readBalance(): Promise<void> {
    const { currencyTo } = this.selectedOrder();
    try {
      const wallet = await this.wallets.getWalletDetailsWithBalance(currencyTo.id);
      if (wallet) this.balance.set(await this.wallets.getWalletBalance(wallet));
      else this.toaster.error(SORRY);
    } catch {
      this.toaster.error(SORRY);
    }
  }
}

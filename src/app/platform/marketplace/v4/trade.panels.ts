/*
 * Opens the panel that suits an order, a bid or a new trade. `open()` compares the order's company
 * with that of the session and picks either the owner's panel or the bidding panel.
 * `openFromUrl()` fetches an order by its id first and then goes through the same choice. The code
 * of the detail panels is imported on demand.
 */
import { Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { isAgreed } from '@app/domain/marketplace/turn.rules';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { Mparticle } from '@app/core/analytics/mparticle';
import { Page, UserJourney, UserSubJourney } from '@app/core/analytics/mparticle.events';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { pageLeaveWatcher } from '@app/core/pages/watch.page.leave';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { getCompanyId } from '@app/core/session/session.selector';
import { timeLeft } from '@app/domain/marketplace/time.left';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import { OrderService } from '@app/domain/orders/order.service';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';

/** Opens the panels of trades and bids. The lists behind them reload when money moves. */
@Service()
export class TradePanels {
  private readonly panels = inject(PanelService);
  private readonly walletPanels = inject(WalletModalService);
  private readonly orders = inject(OrderService);
  private readonly router = inject(Router);
  private readonly toaster = inject(ToasterService);
  private readonly companyId = inject(Store).selectSignal(getCompanyId);
  private readonly permissions = inject(AppDataService);
  private readonly watchPageLeave = pageLeaveWatcher();

  /** Posting needs a different permission than bidding. */
  get canPost(): boolean {
    return this.permissions.checkIfPermissionExist(CorePermission.writeExchangeLaterMenu);
  }

  /** Opens the bids on the company's own trade, or the panel to bid on another's. `onAttempt` is called after each attempt to bid. */
  open(order: Order, onAttempt?: () => void): void {
    // The time left is worked out once, at opening, and handed over as a fixed value. `onAttempt`
    // is not used for the company's own trade, where no bid is made.
    if (isSameId(order.userRecord?.companyId, this.companyId())) this.openOwn(order);
    else this.openToBid(order, timeLeft(order.expiry).expiredIn, onAttempt);
  }

  /** Opens the order named in the URL, once: returning to the page mustn't open it again. */
  async openFromUrl(): Promise<void> {
    const { orderId } = this.router.parseUrl(this.router.url).queryParams;
    if (!orderId) return;
    // The id is removed before the order is fetched, so it is gone even if the fetch fails. Null
    // drops this one parameter, `merge` keeps the others, and `replaceUrl` leaves no history entry
    // that still has the id.
    await this.router.navigate([], { queryParams: { orderId: null }, queryParamsHandling: 'merge', replaceUrl: true });
    // Watching starts after the navigation above has finished, so that the change of URL comes
    // before it.
    const hasLeftPage = this.watchPageLeave();
    try {
      // Rejects if the request fails or completes without a value; either way the client gets an
      // error notice.
      const { order } = await firstValueFrom(this.orders.getOrderByID(orderId));
      // The client may have moved on while the order was loading, and the panel must not appear
      // over another page.
      if (!hasLeftPage()) this.open(order);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }

  openToBid(order: Order, expiredIn: string | number, onAttempt: () => void = () => undefined): void {
    // The import sits inside the callback, so it starts when the callback is called, not when this
    // service is created.
    this.panels.open(() => lazy(import('./order-details.component')).then((m) => m.OrderDetailsComponent), {
      inputs: { order, expiredIn },
      outputs: { loadOrdersEvent: onAttempt },
    });
  }

  openOwn(selectedOrder: Order): void {
    this.panels.open(() => lazy(import('./my-order-details.component')).then((m) => m.MyOrderDetailsComponent), {
      inputs: { selectedOrder },
    });
  }

  openBid(offer: MarketplaceOffer): void {
    // The offer must carry its `destinationOrder`: the `!` satisfies the type checker but checks
    // nothing at run time.
    this.panels.open(() => lazy(import('./my-bids-details.component')).then((m) => m.MyBidsDetailsComponent), {
      inputs: { offer, selectedOrder: offer.destinationOrder!, isAccepted: isAgreed(offer) },
    });
  }

  /** Only trades started from the list of all businesses' trades are tracked. */
  post(isFromActive = false): void {
    const { FX_CONVERSIONS } = UserJourney;
    // The tracking call is not awaited, so the conversion panel opens without waiting for it.
    // Callers that leave out the argument open the same panel untracked.
    if (isFromActive)
      void Mparticle.track(FX_CONVERSIONS, UserSubJourney.OTC_TRADES, Page.MARKETPLACE, 'NEW_TRADE_OPEN');
    this.walletPanels.convertMoney();
  }
}

/*
 * Lists the bids around one order and lets an operator accept several with one code, chat with all
 * bidders, or archive the order. Each new value of `order` puts its bids into the admin store,
 * from which the computed lists are derived; the selection is kept in that store too. Accepting
 * goes from `askToAccept` through the code dialog to `acceptAll`, which checks the bids, sends one
 * request and writes the results back to the store. `showAccepted` then reloads the order and
 * hands it to the host. Work that waits compares `shownId` before it touches the page, because
 * another order may be shown by then.
 */
import { Component, computed, effect, inject, input, output, signal, untracked } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { messageOf } from '@app/core/requests/failure';
import { ensureUnchanged } from '@app/core/requests/seen';
import { Company } from '@app/core/session/company';
import type { UserRecord } from '@app/core/session/user.record';
import { SetChatOffer, SetChatOffers, SetChatOrder, ToggleOfferChatStatus } from '@app/domain/marketplace/chat.action';
import { getChat } from '@app/domain/marketplace/chat.state';
import { acceptQuestion, totalSold } from '@app/domain/marketplace/bid.terms';
import { OfferTableEntryComponent } from '@app/domain/marketplace/offer-entry/offer-table-entry.component';
import { OfferService } from '@app/domain/marketplace/offer.service';
import {
  OrderOfferState,
  tradeEnd,
  isAccepted,
  isBidOn,
  saleObstacle,
  turnOf,
} from '@app/domain/marketplace/turn.rules';
import { OfferDetailComponent } from '@app/domain/offers/offer-detail.component';
import { updateOrder } from '@app/domain/orders/admin.orders.action';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import { type FraudMark, OrderService } from '@app/domain/orders/order.service';
import { ClearSelectedOffers, SetOffers, ToggleSelectedOffer, UpdateOffer } from '@app/domain/people/admin.action';
import { getAdmin } from '@app/domain/people/admin.state';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { moneyActionsOf } from '@app/domain/wallets/money.action';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { headingLevel } from '@brio/heading-level';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { TransactionSupportingDocumentList } from '../../documents/supporting-document-list.component';
import { MarkFraudButtonComponent } from '../fraud/mark-fraud-button.component';
import { OfferAdminComponent } from './offer-admin.component';

const isOpen = ({ state }: MarketplaceOffer) => state === OrderOfferState.OFFERED;

/** The bids around a marketplace order. Operators can accept several at once, or negotiate with all bidders. */
@Component({
  selector: 'app-order-manage-offers',
  imports: [
    BrioButtonComponent,
    BrioCheckboxComponent,
    BrioStateComponent,
    BrioTabDirective,
    BrioTabsComponent,
    DetailRowsComponent,
    MarkFraudButtonComponent,
    OfferAdminComponent,
    OfferDetailComponent,
    OfferTableEntryComponent,
    TransactionSupportingDocumentList,
  ],
  host: { class: 'block' },
  templateUrl: './order-manage-offers.component.html',
})
export class OrderManageOffersComponent {
  readonly order = input.required<Order>();
  readonly fraudOrder = input<FraudMark | null>();
  readonly onOrderModifiedCallback = output<{ order: Order }>();
  /** Emits when the fraud mark has changed; the host reloads it. */
  readonly onFraudChanged = output();

  private readonly offerService = inject(OfferService);
  private readonly orders = inject(OrderService);
  private readonly store = inject(Store);
  private readonly toaster = inject(ToasterService);
  private readonly panels = inject(PanelService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly hasLeftPage = watchPageLeave();
  /**
   * Passes a function because a required input has no value yet while the fields are being
   * initialised.
   */
  private readonly money = moneyActionsOf(() => this.order().id);
  private readonly chat = this.store.selectSignal(getChat);
  private readonly admin = this.store.selectSignal(getAdmin);
  protected readonly busy = this.money.busy;
  protected readonly level = headingLevel();
  protected readonly manageMarketPlaceWrite = inject(AppDataService).checkIfPermissionExist(
    CorePermission.writeExchangeLater,
  );

  protected readonly offers = computed(() => this.admin().offers);
  protected readonly selectedOffers = computed(() => this.admin().selectedOffers);
  /** The open bids on this order, whose bidders can be negotiated with. Bids that it made itself are answered elsewhere. */
  protected readonly openOffers = computed(() =>
    this.offers().filter((offer) => isOpen(offer) && isBidOn(this.order(), offer) && !tradeEnd(this.order())),
  );
  /** Open bids that are awaiting an answer from the order's owner. */
  protected readonly answerableOffers = computed(() =>
    this.openOffers().filter((offer) => turnOf(offer, false, this.order()).canAccept),
  );
  /**
   * An empty list counts as not all selected, so the checkbox isn't ticked when there is nothing
   * to answer. Only the counts are compared, which relies on the selection holding answerable bids
   * only.
   */
  protected readonly areAllSelected = computed(
    () => !!this.answerableOffers().length && this.selectedOffers().length === this.answerableOffers().length,
  );
  protected readonly activeOfferID = signal<MarketplaceOffer['id'] | null>(null);
  protected readonly activeTab = signal('Offers');
  protected readonly client = computed(() => this.order().userRecord as UserRecord | undefined);

  protected readonly userInformation = computed(() => {
    const { profile, company } = this.order().userRecord ?? {};
    // The dialling code is added only if there is a number: 44 and 123 give "44-123", and without
    // a number the row stays empty.
    return rows({
      'Full name': `${profile?.firstName ?? ''} ${profile?.lastName ?? ''}`.trim(),
      Email: company?.email,
      'Mobile number': company?.telephone && `${company.countryCode ?? ''}-${company.telephone}`,
      'Risk factor': company?.risk,
      Status: Company.statusLabel(company?.status),
    });
  });
  protected readonly companyInformation = computed(() => {
    const { company } = this.order().userRecord ?? {};
    const address = company?.address?.[0];
    return rows({
      Country: company?.country,
      'Company Name': company?.companyName,
      'Company ID': company?.companyNumber,
      'Building no, Street name': address?.addressLine1,
      'Town / City': address?.addressLine2,
      'Zip/Post/Area code': address?.zipcode,
    });
  });

  /**
   * The id of the order on display, used to tell a refresh of the same order from a switch to
   * another, and to recognise work that finishes too late.
   */
  private shownId?: Order['id'];

  constructor() {
    effect(() => {
      // Only `order` is tracked. `show` dispatches to the store, and signals read along the way
      // must not run the effect again.
      const order = this.order();
      untracked(() => this.show(order));
    });
  }

  onSelectAllCheckbox({ checked }: { checked: boolean }): void {
    // Clearing first makes the result exactly the answerable bids, whatever was ticked before.
    // Unticking needs nothing more than this.
    this.store.dispatch(ClearSelectedOffers());
    if (checked) for (const offer of this.answerableOffers()) this.store.dispatch(ToggleSelectedOffer(offer, true));
  }

  /** Opens the chat with all bidders on this order, or closes it if it's already open for this order. */
  negotiateAll(): void {
    const { isOfferChatOpen, order } = this.chat();
    const isOpenHere = isOfferChatOpen && isSameId(order?.id, this.order().id);
    // There are three cases. A closed chat is opened, and a chat open for this order is closed. A
    // chat open for another order isn't toggled, so it stays open and the dispatches below switch
    // it to this order.
    if (!isOfferChatOpen || isOpenHere) this.store.dispatch(ToggleOfferChatStatus());
    this.store.dispatch(SetChatOrder(this.order()));
    this.store.dispatch(SetChatOffer(null));
    this.store.dispatch(SetChatOffers(this.offers()));
  }

  /** Asks for a code first: one click moves the money of several businesses, on the terms of the selected bids. */
  protected askToAccept(): void {
    // Both are read once, so that the obstacle check, the question and the later request concern
    // the same bids, even if the selection changes while the dialog is open.
    const [order, selected] = [this.order(), this.selectedOffers()];
    // The bids are judged by their total, since several that would each fit may together be more
    // than the order can sell.
    const obstacle = saleObstacle(order, totalSold(selected));
    if (obstacle) return void this.toaster.warning(obstacle);
    this.confirmation.showWithCode({
      ...acceptQuestion(order, selected),
      callback: (code) => this.acceptAll(selected, code),
    });
  }

  /**
   * Accepts the bids in one request. On success it updates the store and expands the first bid; on
   * failure it finds out which bids were accepted after all and names them in the warning.
   */
  private async acceptAll(selected: readonly MarketplaceOffer[], code: ConfirmationCode): Promise<void> {
    const { id } = this.order();
    const ids = selected.map((offer) => offer.id);
    // Separates a failure before sending, when no bid can have been accepted by this attempt, from
    // one afterwards, when the result has to be looked up.
    let isSent = false;
    const message = ids.length > 1 ? `${ids.length} bids have been accepted` : 'The bid has been accepted';
    // The request continues if the operator leaves or opens another order, but its messages and
    // the expanded bid belong only to the order it was started from.
    const isShown = () => !this.hasLeftPage() && this.shownId === id;
    try {
      const { offers } = await this.money.run({
        record: ['bid', ...ids],
        // One changed bid rejects the whole check, so the selected bids are accepted together or
        // not sent at all.
        check: () => Promise.all(selected.map((offer) => this.offerService.ensureOfferUnchanged(offer))),
        send: (seen, sendMoneyRequest) => {
          // Set before the request starts, so that a request that fails halfway also counts as
          // sent.
          isSent = true;
          return sendMoneyRequest(
            this.offerService.acceptOrRejectOffer(
              seen.map((id) => ({ id, state: 'accepted' })),
              code,
            ),
          );
        },
        // Reads the bids again to see whether the acceptance has already happened. It counts as
        // done only if every bid is accepted: with two of three accepted, the answer is undefined.
        resultIfDone: async () => {
          const responses = await Promise.all(ids.map((id) => firstValueFrom(this.offerService.getOfferDetails(id))));
          const offers = responses.map(({ offer }) => offer);
          return offers.every(isAccepted) ? { offers } : undefined;
        },
        message,
      });
      // The store is updated even if the operator has moved on; only the message and the expanding
      // below depend on what is shown.
      for (const offer of offers) this.store.dispatch(UpdateOffer(offer));
      // The check for an empty list also protects `offers[0]` below.
      if (!offers.length || !isShown()) return;
      this.toaster.success(message);
      await this.showAccepted(offers[0]);
    } catch (failure) {
      const accepted = isSent ? await this.acceptedOf(selected) : [];
      if (!isShown()) return;
      // If bids A1 and A2 went through, the warning starts with "Only A1, A2 could be accepted."
      // and the reason follows. If none did, the reason stands alone.
      const names = accepted.map(({ reference }) => reference).join(', ');
      this.toaster.warning(`${names && `Only ${names} could be accepted. `}${messageOf(failure)}`);
      if (accepted.length) await this.showAccepted(accepted[0]);
    }
  }

  /** Reloads the selected bids after a failure and returns the accepted ones: the back end may have accepted some of them. */
  private async acceptedOf(selected: readonly MarketplaceOffer[]): Promise<MarketplaceOffer[]> {
    const read = ({ id }: MarketplaceOffer) => firstValueFrom(this.offerService.getOfferDetails(id));
    // Waits for every read, whether it succeeds or not, so that one failed read doesn't hide the
    // bids that were accepted.
    const responses = await Promise.allSettled(selected.map(read));
    // Bids that couldn't be read are left out, so they are neither updated in the store nor named
    // as accepted.
    const offers = responses.flatMap((response) => (response.status === 'fulfilled' ? response.value.offer : []));
    for (const offer of offers) this.store.dispatch(UpdateOffer(offer));
    return offers.filter(isAccepted);
  }

  /** Expands the bid, where both sides settle it from now on, and reloads the order to show what is left of it. */
  protected async showAccepted({ id: offerId }: MarketplaceOffer): Promise<void> {
    const { id } = this.order();
    // A failed reload is ignored, because the acceptance itself stands: the bid is still expanded,
    // but the host gets no new order.
    const response = await firstValueFrom(this.orders.getOrderByID(id)).catch(() => undefined);
    if (this.hasLeftPage() || this.shownId !== id) return;
    if (response) this.onOrderModifiedCallback.emit(response);
    // Looks the bid up in the current list instead of relying on the copy passed in. It is
    // expanded only if it's still listed and no longer open.
    const offer = this.offers().find((listed) => isSameId(listed.id, offerId));
    if (offer && !isOpen(offer)) this.activeOfferID.set(offerId);
  }

  archive(): void {
    const order = this.order();
    // Puts a current version of the order into the store; called without one, it does nothing.
    const show = (current?: Order) => current && this.store.dispatch(updateOrder({ order: current }));
    this.panels
      .openDialog(() => lazy(import('../archive-order-dialog.component')).then((m) => m.ArchiveOrderDialogComponent), {
        inputs: { order, recheck: () => ensureUnchanged(order.id, this.orders.changeCheck(order, show)) },
      })
      .closed.subscribe((isDone) => {
        // The dialog closes with a truthy result only when the archiving is done, so cancelling
        // leaves the order in the store as it was.
        if (isDone) this.store.dispatch(updateOrder({ order: { ...order, archive: true } }));
      });
  }

  selectOffer({ id }: MarketplaceOffer): void {
    // Selecting the expanded bid again collapses it, and selecting another moves the expansion
    // there, so at most one bid is expanded.
    this.activeOfferID.update((activeId) => (isSameId(activeId, id) ? null : id));
  }

  /** Whether this order made the bid, on another order. */
  protected isInverted(offer: MarketplaceOffer): boolean {
    return !!this.order().offersSourced?.some(({ id }) => isSameId(id, offer.id));
  }

  protected isActive({ id }: MarketplaceOffer): boolean {
    return isSameId(id, this.activeOfferID());
  }

  private show(order: Order): void {
    // Bids placed on this order come first, then those that it made itself. This runs on each
    // refresh too, so the store follows the reloaded order.
    this.store.dispatch(SetOffers([...(order.offersDestined ?? []), ...(order.offersSourced ?? [])]));
    // For the same order, the expanded bid, the tab and the selection are kept, so a reload after
    // an acceptance doesn't reset the page.
    if (isSameId(order.id, this.shownId)) return;
    this.shownId = order.id;
    this.activeOfferID.set(null);
    this.activeTab.set('Offers');
    // Otherwise, bids selected for the previous order would be accepted with this one's.
    this.store.dispatch(ClearSelectedOffers());
  }
}

/**
 * Turns labels and values into rows in the order they are written. A null or undefined value
 * becomes empty text, so its row stays in the list.
 */
function rows(values: Record<string, string | null | undefined>) {
  return Object.entries(values).map(([key, value]) => ({ key, value: value ?? '' }));
}

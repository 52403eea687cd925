/*
 * Shows one bid to operators: who placed it and, once there are orders to settle, an accordion
 * with the order of each side. An effect reacts to a new order or bid. It fetches the bidder's
 * company and profile only when the bid's id changes, but loads both orders again each time. The
 * orders live in the admin store, while the loading and failure states are local signals, and
 * `sides` joins the two for the template. Responses are checked against `shownId`, so that one for
 * an earlier bid is dropped.
 */
import { Component, DestroyRef, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { amountText } from '@app/core/format/amount';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import type { Company } from '@app/core/session/company';
import type { UserProfile } from '@app/core/session/user.profile';
import { OfferService } from '@app/domain/marketplace/offer.service';
import { bidEnd, isBidOn, isOpenBid } from '@app/domain/marketplace/turn.rules';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import { OrderService } from '@app/domain/orders/order.service';
import { SetBidderOrder, SetOwnerOrder } from '@app/domain/people/admin.action';
import { AdminService } from '@app/domain/people/admin.service';
import { getAdmin } from '@app/domain/people/admin.state';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { headingLevel } from '@brio/heading-level';
import { OrderMessagesComponent } from '../../messages/order-messages.component';
import { AdminOrderDetailsComponent } from '../settlement/admin-order-details.component';

type Side = 'bidder' | 'owner';

/**
 * The store action that holds each side's order. Dispatching it with null empties that side, and
 * `clearOrders` loops over this map to empty both.
 */
const setOrderActions = { bidder: SetBidderOrder, owner: SetOwnerOrder };

/** A bid as operators see it: the bidder, and the order through which each side settles. */
@Component({
  selector: 'app-offer-admin',
  imports: [
    AdminOrderDetailsComponent,
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    DetailRowsComponent,
    OrderMessagesComponent,
  ],
  host: { class: 'block' },
  template: `
    <app-detail-rows [rows]="bidderRows()" />
    @if (hasOrders()) {
      <br-accordion multi class="mt-4">
        @for (side of sides(); track side.name) {
          <br-accordion-item [heading]="side.heading">
            @if (side.order; as order) {
              <app-admin-order-details
                [managedByStore]="true"
                [showCommunication]="false"
                [order]="order"
                [title]="side.title"
                (onOrderModifiedCallback)="updateOrder(side.name, $event)"
              />
              <div role="heading" class="mt-5 mb-2 text-base font-bold" [attr.aria-level]="level + 1">Messages</div>
              <app-order-messages [orderId]="order.id" />
            } @else if (side.isLoading) {
              <br-skeleton rows="4" />
            } @else if (failures()[side.name]; as reason) {
              <br-state kind="failed" heading="This order did not load" [text]="reason" (action)="loadOrders()" />
            } @else {
              <p class="text-ink-soft">This side has no order to settle.</p>
            }
          </br-accordion-item>
        }
      </br-accordion>
    } @else if (isOpen()) {
      <p class="mt-3 text-ink-soft">Once the bid is accepted, the orders of both sides appear here.</p>
    } @else {
      <p class="mt-3 text-ink-soft">Nothing will be paid for this bid: it was not accepted.</p>
    }
  `,
})
export class OfferAdminComponent {
  readonly order = input.required<Order>();
  readonly offer = input.required<MarketplaceOffer>();

  private readonly orders = inject(OrderService);
  private readonly offers = inject(OfferService);
  private readonly admin = inject(AdminService);
  private readonly wallets = inject(WalletService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly store = inject(Store);
  private readonly destroyRef = inject(DestroyRef);
  private readonly adminState = this.store.selectSignal(getAdmin);

  protected readonly level = headingLevel();
  private readonly company = signal<Company | null>(null);
  private readonly profile = signal<UserProfile | null>(null);
  private readonly loading = signal<readonly Side[]>([]);
  /** Why an order failed to load, by side. */
  protected readonly failures = signal<Partial<Record<Side, string>>>({});

  protected readonly hasOrders = computed(
    () => !!this.offer().internalOrderForBidderId || !!this.offer().internalOrderForOwnerId,
  );
  /** Whether the bid can still be accepted. */
  protected readonly isOpen = computed(
    () => isOpenBid(this.offer()) && !bidEnd(this.offer(), this.offer().destinationOrder ?? this.order()),
  );
  /**
   * Combines the order from the store with the local loading state. The template tries the order
   * first, so a side that is reloading keeps showing its present order instead of the skeleton.
   */
  protected readonly sides = computed(() => {
    const { bidderOrder, ownerOrder } = this.adminState();
    const side = (name: Side, order: Order | null, party: string) => ({
      name,
      order,
      heading: `Order of the ${party}`,
      title: order?.reference ?? '',
      isLoading: this.loading().includes(name),
    });
    return [side('bidder', bidderOrder, 'bidder'), side('owner', ownerOrder, 'business that received the bid')];
  });
  protected readonly bidderRows = computed(() => {
    const [company, profile, { amount, userRecord }] = [this.company(), this.profile(), this.offer()];
    const { currencyFrom, currencyTo } = this.order();
    // If the order itself made the bid, the bid is paid in the currency that the order sells.
    const bidCurrency = isBidOn(this.order(), this.offer()) ? currencyTo : currencyFrom;
    // The name that came with the bid stands in until the company record has loaded, or for good
    // if that request fails. Details without such a fallback stay empty.
    return [
      { key: 'Bidder', value: company?.companyName ?? userRecord?.company?.companyName ?? '' },
      { key: 'Company ID', value: company?.companyNumber ?? '' },
      { key: 'Placed by', value: [profile?.firstName, profile?.lastName].filter(Boolean).join(' ') },
      { key: 'Offered', value: amountText(amount, bidCurrency.currencyName) },
    ];
  });

  /**
   * The id of the bid whose details are on display. Asynchronous loads copy it at the start and
   * compare it at the end to find out whether they are late.
   */
  private shownId?: MarketplaceOffer['id'];

  constructor() {
    // `order` is read only to make the effect depend on it, so a changed order reloads both sides
    // even if the bid is the same. `show` runs untracked because it reads further signals, which
    // would otherwise become triggers too.
    effect(() => {
      this.order();
      const offer = this.offer();
      untracked(() => this.show(offer));
    });
    // The store outlives this component, so without this the orders of the last bid would stay in
    // it.
    this.destroyRef.onDestroy(() => this.clearOrders());
  }

  /** Loads each side separately, so that one failure doesn't affect the other. */
  loadOrders(): void {
    const { internalOrderForBidderId, internalOrderForOwnerId } = this.offer();
    void this.loadOrder('bidder', internalOrderForBidderId);
    void this.loadOrder('owner', internalOrderForOwnerId);
  }

  /** Also reloads the bid: a payment by one side changes it, and may allow the payout to the other. */
  updateOrder(side: string, { order }: { order: Order }): void {
    // The template passes the name as plain text; the comparison narrows it to a key of
    // `setOrderActions`.
    if (side === 'bidder' || side === 'owner') this.store.dispatch(setOrderActions[side](order));
    void this.offers.reloadOffer(this.offer().id);
  }

  loadCompanyRecord(): Promise<void> {
    const id = this.offer().userRecord?.companyId;
    // Without an id, the expression is the empty id itself rather than a promise, and `load` then
    // does nothing.
    return this.load(id && this.admin.getCompanyById(id), ({ result }) => this.company.set(result));
  }

  loadBidderProfile(): Promise<void> {
    const id = this.offer().userRecord?.profileId;
    return this.load(id && this.wallets.getUserProfileById(id), ({ profile }) => this.profile.set(profile));
  }

  private show(offer: MarketplaceOffer): void {
    if (offer.id !== this.shownId) {
      // This must come before the loads below: they copy `shownId` when they start, and would take
      // their own responses for late ones if it changed afterwards.
      this.shownId = offer.id;
      this.clearOrders();
      this.company.set(null);
      this.profile.set(null);
      void this.loadCompanyRecord();
      void this.loadBidderProfile();
    }
    // Runs for the same bid too, since its orders may have appeared or changed, while the company
    // and profile are kept.
    this.loadOrders();
  }

  private clearOrders(): void {
    for (const setOrder of Object.values(setOrderActions)) this.store.dispatch(setOrder(null));
  }

  private async loadOrder(side: Side, id: Order['id'] | undefined): Promise<void> {
    // A side without an order is emptied in the store, so that no order from before remains there.
    if (!id) return this.store.dispatch(setOrderActions[side](null));
    const offerId = this.shownId;
    // True once another bid is shown or the component is destroyed. The store is shared, so a late
    // order must not be written to it.
    const isLate = () => offerId !== this.shownId || this.destroyRef.destroyed;
    this.loader.setBusy();
    // A side is added once per running request. With `['bidder', 'owner', 'bidder']`, the first
    // response for the bidder removes one entry, and the side still counts as loading until the
    // second arrives.
    this.loading.update((sides) => [...sides, side]);
    // Clears the reason of an earlier failure, so that a retry shows the skeleton instead of the
    // old message.
    this.failures.update((reasons) => ({ ...reasons, [side]: undefined }));
    try {
      const { order } = await firstValueFrom(this.orders.getOrderByID(id));
      if (!isLate()) this.store.dispatch(setOrderActions[side](order));
    } catch (failure) {
      if (isLate()) return;
      this.failures.update((reasons) => ({ ...reasons, [side]: messageOf(failure) }));
      this.toaster.error(messageOf(failure));
    } finally {
      // Runs for late responses as well, since each `setBusy` needs its `unsetBusy` and each entry
      // in `loading` has to go.
      this.loader.unsetBusy();
      this.loading.update((sides) => sides.toSpliced(sides.indexOf(side), 1));
    }
  }

  /** Loads details about the bidder, which are left out if the request fails. */
  private async load<T>(request: Promise<T> | 0 | undefined, apply: (response: T) => void): Promise<void> {
    const offerId = this.shownId;
    // A missing id arrives here as 0 or undefined and becomes an undefined response. A rejected
    // request does too, so `apply` is skipped in both cases and callers never see a rejection from
    // the request.
    const response = await (request || undefined)?.catch(() => undefined);
    if (response && offerId === this.shownId) apply(response);
  }
}

/*
 * Shows one order to an operator and hands the work of settling it to an `OrderSettlement` that is
 * built from this component's input signals. An effect refreshes that object whenever the order or
 * the choice to show messages changes, and then loads or empties the messages. These live in the
 * store, so what belongs to one order has to be cleared before another is shown. Orders changed by
 * the settlement come back through its `changed` callback, which tells the host and, on request,
 * writes them to the store.
 */
import {
  Component,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  output,
  untracked,
  viewChild,
} from '@angular/core';
import { NgTemplateOutlet } from '@angular/common';
import { Store } from '@ngrx/store';
import { from } from 'rxjs';

import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { isSameId } from '@app/core/lists/by.id';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { fetchAllRows } from '@app/core/requests/responses';
import type { UserRecord } from '@app/core/session/user.record';
import { NotificationService } from '@app/domain/messages/notification.service';
import { senders } from '@app/domain/messages/senders';
import type { Order } from '@app/domain/orders/order';
import { isReadyForPayout } from '@app/domain/orders/order.rules';
import type { FraudMark } from '@app/domain/orders/order.service';
import { OrderStatusDirective } from '@app/domain/history/order.status.directive';
import { SetBidderOrder, SetMessages, SetOwnerOrder } from '@app/domain/people/admin.action';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { headingLevel } from '@brio/heading-level';
import { AdminMessagesComponent } from '../../messages/admin-messages.component';
import { OrderTrackerComponent } from '../panel/order-tracker.component';
import { InternalTransferComponent } from './internal-transfer.component';
import { OrderFiguresComponent } from './order-figures.component';
import { OrderStopsComponent } from './order-stops.component';
import type { OrderActions } from './order.actions';
import { OrderSettlement } from './order.settlement';
import { PayInComponent } from './pay-in.component';
import { PayOutComponent } from './pay-out.component';

/** How an order settles: the client's money comes in, is converted, and is paid out to the recipient or into a wallet. */
@Component({
  selector: 'app-admin-order-details',
  imports: [
    AdminMessagesComponent,
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    FormatTimePipe,
    InternalTransferComponent,
    NgTemplateOutlet,
    OrderFiguresComponent,
    OrderStatusDirective,
    OrderStopsComponent,
    OrderTrackerComponent,
    PayInComponent,
    PayOutComponent,
  ],
  host: { class: 'flex flex-col' },
  templateUrl: './admin-order-details.component.html',
})
export class AdminOrderDetailsComponent {
  readonly order = input.required<Order>();
  readonly showCommunication = input(true);
  /** Whether results are also written to the store, as the order of one side of a bid. */
  readonly managedByStore = input(false);
  readonly title = input('Order Details');
  /** Whether the operator may change this order. Defaults to the `writeExchangeLater` permission. */
  readonly canWrite = input<boolean>();
  /** Whether this is the operators' desk, which asks for the bank's own ID of a pay-in and checks for queued payouts. */
  readonly atDesk = input(false, { transform: booleanAttribute });
  /** The order's fraud mark, which can be changed at the desk. `undefined` until it's known. */
  readonly fraudMark = input<FraudMark | null>();
  /** Whether the content that the host puts beside the order is shown instead of it. */
  readonly isCovered = input(false);
  readonly fraudChanged = output();
  readonly queueChanged = output();
  readonly onOrderModifiedCallback = output<{ order: Order }>();

  private readonly notifications = inject(NotificationService);
  private readonly store = inject(Store);
  private readonly permissions = inject(AppDataService);
  /**
   * Checked once, when the component is created, so `canTrade` doesn't follow later changes of the
   * operator's permissions.
   */
  private readonly canTrade = this.permissions.checkIfPermissionExist(CorePermission.writeExchangeLater);
  /**
   * With `??`, only `undefined` falls back to the permission: a host that passes `false` blocks
   * changes even for an operator who has it.
   */
  protected readonly manageMarketPlaceWrite = computed(() => this.canWrite() ?? this.canTrade);
  /**
   * The right to change the order includes messaging. Without it, the permission for onboarding
   * messages is enough.
   */
  protected readonly canSendMessages = computed(
    () =>
      this.manageMarketPlaceWrite() || this.permissions.checkIfPermissionExist(CorePermission.writeOnboardingMessages),
  );
  protected readonly level = headingLevel();

  /**
   * Gets the signals themselves, not their values: a required input such as `order` can't be read
   * yet while fields are initialized. The fields passed here must be declared above this one.
   */
  protected readonly settlement = new OrderSettlement({
    order: this.order,
    atDesk: this.atDesk,
    canWrite: this.manageMarketPlaceWrite,
    fraudMark: this.fraudMark,
    changed: (order) => this.reportOrder(order),
  });
  /**
   * The checks for payout and conversion below read this order, not the `order` input.
   */
  protected readonly shown = this.settlement.shown;
  protected readonly routing = this.settlement.routing;
  /** Whether the order can be paid out. Until then, no queue could do it either. */
  protected readonly isReadyForPayout = computed(() => isReadyForPayout(this.shown()));
  /**
   * Looks up the action only when called, and keeps the same identity, so passing it to a child's
   * input never counts as a change.
   */
  protected readonly recheck: OrderActions['recheck'] = (id, stage) => this.settlement.actions.recheck(id, stage);
  /**
   * A refund hides the conversion only if none took place: a funded live-rate order that is
   * `refunded` still shows it when converted, but not otherwise.
   */
  protected readonly showsConversion = computed(() => {
    const { isFunded, isConverted } = this.settlement;
    const { isLiveRate, transactionState } = this.shown();
    return isLiveRate && isFunded() && (isConverted() || transactionState !== 'refunded');
  });
  protected readonly conversion = viewChild(InternalTransferComponent);
  private shownId?: Order['id'];

  constructor() {
    // Only the two inputs read here trigger a refresh. `untracked` keeps any signal that is read
    // during the refresh from becoming a further trigger.
    effect(() => {
      const [order, showsMessages] = [this.order(), this.showCommunication()];
      untracked(() => this.refresh(order, showsMessages));
    });
  }

  loadMessagePopup(): void {
    const { id, userRecord } = this.order();
    this.notifications.showNewMessagePopup('order', id, userRecord as UserRecord, senders.accounts);
  }

  /**
   * Empties the list first, so that no earlier messages show while the pages load. As the
   * observable wraps a promise, unsubscribing from it doesn't cancel the requests.
   */
  async loadCommunication(): Promise<void> {
    this.store.dispatch(SetMessages([]));
    const { id } = this.order();
    const request = fetchAllRows((page) => this.notifications.getMessages('orders', id, page));
    await this.settlement.load(from(request), (messages) => this.store.dispatch(SetMessages(messages)));
  }

  private refresh(order: Order, showsMessages: boolean): void {
    // Must run before `shownId` is overwritten, or every order would look like the one already
    // shown.
    if (!isSameId(order.id, this.shownId)) this.store.dispatch(SetMessages([]));
    this.shownId = order.id;
    this.settlement.refresh();
    // Messages are fetched for live-rate orders only. In other cases the store is emptied, as it
    // may hold messages from elsewhere.
    if (showsMessages && order.isLiveRate) void this.loadCommunication();
    else this.store.dispatch(SetMessages([]));
  }

  private reportOrder(order: Order): void {
    // Read before emitting, because the host's handler runs synchronously and might replace the
    // order.
    const isOwnerSide = this.order().isUserOwnerOfParentOrder;
    this.onOrderModifiedCallback.emit({ order });
    // The side comes from the order on screen, not from the changed one. A missing flag counts as
    // the bidder's side.
    if (this.managedByStore()) this.store.dispatch(isOwnerSide ? SetOwnerOrder(order) : SetBidderOrder(order));
  }
}

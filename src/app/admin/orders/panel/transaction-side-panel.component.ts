/*
 * Shows one order with its client, notes, tools and cases, and keeps it current while the operator
 * works on it. The order's id is fixed at the first active order, and its data comes from the
 * store's list, from `load` or from the result of an action passed to `applyOrder`. The last two
 * meet in `show`, which merges the data into what is known and passes it to the store. A shared
 * request counter decides whether a loaded response may still be shown. On destruction the panel
 * gives up the active order, if that is still its own.
 */
import {
  Component,
  DestroyRef,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { AuditLogsComponent } from '@app/admin/audit/audit-logs.component';
import { OnboardingModalService } from '@app/admin/clients/onboarding.modal.service';
import { TransactionSupportingDocumentList } from '@app/admin/documents/supporting-document-list.component';
import { CaseManagementComponent } from '@app/admin/follow-ups/case-management.component';
import { AdminNotesComponent } from '@app/admin/notes/admin-notes.component';
import { QuickNotesComponent } from '@app/admin/notes/quick-notes.component';
import { MessageBoxComponent } from '@app/admin/messages/message-box.component';
import { type DeskTool, DeskToolsComponent } from '@app/admin/payments/desk-tools.component';
import { everTrue } from '@app/core/helpers/ever.true';
import { isSameId } from '@app/core/lists/by.id';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import type { UserRecord } from '@app/core/session/user.record';
import { CaseInfoCardComponent } from '@app/domain/cases/operators/case-info-card.component';
import { PreviousCasesComponent } from '@app/domain/cases/operators/previous-cases.component';
import { NotificationService } from '@app/domain/messages/notification.service';
import { senders } from '@app/domain/messages/senders';
import { onOfferChange } from '@app/domain/marketplace/bid.actions';
import { orderReceipts } from '@app/domain/order-steps/order.receipts';
import { setActiveOrder, updateOrder } from '@app/domain/orders/admin.orders.action';
import { getFeature } from '@app/domain/orders/admin.orders.state';
import { type Order, recipientIdOf } from '@app/domain/orders/order';
import { isPayInPending, isPayInReceived } from '@app/domain/orders/order.rules';
import { OrderService } from '@app/domain/orders/order.service';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { hasOneColumn } from '@brio/phone';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { fraudMarkOf } from '../fraud/fraud.mark';
import { MarkFraudDetailsBadgeComponent } from '../fraud/mark-fraud-details-badge.component';
import { OrderManageOffersComponent } from '../offers/order-manage-offers.component';
import { AdminOrderDetailsComponent } from '../settlement/admin-order-details.component';
import { OrderFiguresComponent } from '../settlement/order-figures.component';
import { TransactionBeneficiaryCasesComponent } from '../../recipients/transaction-beneficiary-cases.component';
import { TransactionBeneficiaryNotesComponent } from '../../recipients/transaction-beneficiary-notes.component';
import { companyInformation } from '../../transactions/client.information';
import { OrderBadgeComponent } from './order-badge.component';
import { clientRows } from './client.rows';

type Id = number | string | null;

/** An order's details, notes and client. The panel keeps showing the order that was active when it opened. */
@Component({
  selector: 'app-transaction-sidepanel',
  imports: [
    AdminNotesComponent,
    AdminOrderDetailsComponent,
    AuditLogsComponent,
    BrioPanelComponent,
    BrioPillsComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    BrioTabDirective,
    BrioTabsComponent,
    CaseInfoCardComponent,
    CaseManagementComponent,
    DeskToolsComponent,
    DetailRowsComponent,
    MarkFraudDetailsBadgeComponent,
    MessageBoxComponent,
    OrderBadgeComponent,
    OrderFiguresComponent,
    OrderManageOffersComponent,
    PreviousCasesComponent,
    QuickNotesComponent,
    TransactionBeneficiaryCasesComponent,
    TransactionBeneficiaryNotesComponent,
    TransactionSupportingDocumentList,
  ],
  templateUrl: './transaction-side-panel.component.html',
})
export class TransactionSidePanelComponent {
  /** Whether the panel opens with the notes. */
  readonly notesView = input<boolean>();

  private readonly store = inject(Store);
  private readonly orders = inject(OrderService);
  private readonly notifications = inject(NotificationService);
  private readonly clients = inject(OnboardingModalService);
  private readonly permissions = inject(AppDataService);
  protected readonly receipt = orderReceipts(
    'Some error occurred while downloading transaction receipt. Please try again.',
  );
  private readonly slice = this.store.selectSignal(getFeature);

  /** Keeps the first active order, as another order opens in a panel of its own. */
  private readonly id = linkedSignal<Id | undefined, Id>({
    source: computed(() => this.slice()?.activeOrderId),
    // While no order is active the value is null, and the first id that arrives replaces it. From
    // then on the previous value wins: if order 5 was active and 8 becomes active, or none does,
    // this stays 5.
    computation: (id, previous) => previous?.value ?? id ?? null,
  });
  /**
   * Undefined while the list lacks the order, which is what makes `order` fall back to its
   * previous value.
   */
  private readonly listedOrder = computed(() => this.slice()?.items.find(({ id }) => isSameId(id, this.id())));
  /** Kept when the order leaves the list. The client's record is kept too, as responses may lack it. */
  protected readonly order = linkedSignal<Order | undefined, Order | null>({
    source: this.listedOrder,
    // Runs again whenever the list brings another version of the order. The new version is merged
    // over the previous one, so fields that only `load` has fetched stay if the list's version
    // lacks them.
    computation: (listedOrder, previous) =>
      listedOrder ? this.withClient(listedOrder, previous?.value) : (previous?.value ?? null),
  });
  /** Whether the order is on the marketplace, where its money moves with its bids. */
  protected readonly isTrade = computed(() => {
    // An order without `exchangeLaterStatus` is no trade, nor is one whose pay-in is pending or
    // received. Without an order this is false.
    const order = this.order();
    return !!order?.exchangeLaterStatus && !isPayInPending(order) && !isPayInReceived(order);
  });
  protected readonly recipientIdOf = recipientIdOf;
  protected readonly canSeeCases = this.permissions.checkIfPermissionExist(CorePermission.workOnCases);
  protected readonly failure = signal('');
  /** Whether the typed text was sent with the last action. */
  protected readonly isSaved = signal(false);

  protected readonly oneColumn = hasOneColumn();
  /**
   * The client gets a section of its own only on narrow screens, and not for trades.
   */
  protected readonly sections = computed(() => [
    { name: 'Order details', value: 'order-details' },
    ...(this.oneColumn() && !this.isTrade() ? [{ name: 'Client', value: 'client' }] : []),
    { name: 'Notes', value: 'notes' },
  ]);
  /**
   * Follows `notesView` until the operator selects a section. A later change of that input
   * overrides the selection.
   */
  protected readonly selectedAction = linkedSignal<string>(() => (this.notesView() ? 'notes' : 'order-details'));
  protected readonly showsClient = computed(() => this.selectedAction() === 'client');
  /** Sections stay rendered once opened, to keep half-typed text while the operator reads the other one. */
  protected readonly hasOpenedNotes = everTrue(() => this.selectedAction() === 'notes');
  /**
   * Counts the client section as well, since anything but the notes passes.
   */
  protected readonly hasOpenedDetails = everTrue(() => this.selectedAction() !== 'notes');

  /** Increases with each load and each action, so that stale responses are dropped. */
  private latestRequest = 0;
  private readonly audit = viewChild(AuditLogsComponent);
  protected readonly fraud = fraudMarkOf(() => this.order()?.reference);
  /**
   * The wallet check comes first, so an order started from a wallet needs the wallet permission
   * even if it has a live rate. Without an order both flags are undefined, and the permission for
   * later exchanges decides.
   */
  protected readonly writeExchange = computed(() => {
    const { isInitiatedFromWallet, isLiveRate } = this.order() ?? {};
    if (isInitiatedFromWallet) return this.permissions.checkIfPermissionExist(CorePermission.walletExchangeWrite);
    const permission = isLiveRate ? CorePermission.writeExchangeNow : CorePermission.writeExchangeLater;
    return this.permissions.checkIfPermissionExist(permission);
  });
  /**
   * Either permission is enough: the one to write this kind of exchange, or the one for onboarding
   * messages.
   */
  private readonly canSendMessages = computed(
    () => this.writeExchange() || this.permissions.checkIfPermissionExist(CorePermission.writeOnboardingMessages),
  );
  /**
   * An order without a client record gets just the receipt tool. The other entries become false
   * and are filtered out at the end.
   */
  protected readonly tools = computed(() => {
    const order = this.order();
    if (!order) return [];
    const hasClient = !!order.userRecord;
    const tools: (DeskTool | false)[] = [
      hasClient &&
        this.canSendMessages() && {
          title: 'Write to client',
          icon: 'mail',
          action: () => this.showMessageComposer(order),
        },
      hasClient && { title: 'Open client', icon: 'domain', action: () => this.routeUser(order) },
      {
        title: 'Open receipt',
        icon: 'receipt_long',
        busy: this.receipt.busy(),
        action: () => void this.downloadReceipt(order),
      },
    ];
    return tools.filter((tool) => !!tool);
  });
  protected readonly userInformation = computed(() => clientRows(this.order()?.userRecord));
  protected readonly companyInformation = computed(() => companyInformation(this.order()?.userRecord, null));

  constructor() {
    // Requests the order when the id becomes known, and again when `isTrade` changes. An order
    // that the list already has is not requested, unless its data depends on bids. The order
    // itself is read untracked, because `load` changes it: if it were tracked, each response for
    // an internal order would start the next request.
    effect(() => {
      // The list's data about bids and their payments may be hours old.
      const dependsOnBids = this.isTrade() || !!untracked(this.order)?.isInternal;
      // The outer `untracked` keeps signals that are read before the first await in `load` from
      // becoming dependencies of this effect.
      if (this.id() !== null && (dependsOnBids || !untracked(this.order))) untracked(() => void this.load());
    });
    // A bid can involve up to four orders, and a change to it may affect each of them. The panel
    // reloads if its own order is among them.
    onOfferChange((bid) => {
      const orders = [
        bid.destinationOrderId,
        bid.sourceOrderId,
        bid.internalOrderForBidderId,
        bid.internalOrderForOwnerId,
      ];
      if (orders.some((id) => isSameId(id, this.id()))) void this.load();
    });
    inject(DestroyRef).onDestroy(() => {
      // Another order may have become active by now, in its own panel. Clearing the id without
      // this check would take that order away from it.
      if (isSameId(this.slice()?.activeOrderId, this.id())) this.store.dispatch(setActiveOrder({ id: null }));
    });
  }

  /** Loads the order again, or for the first time if it's in no list, such as one opened from a reminder. */
  protected async load(): Promise<void> {
    // Each load takes the next number. If load 1 responds after load 2 has started, the counter is
    // at 2 and response 1 is dropped.
    const requestNumber = ++this.latestRequest;
    this.failure.set('');
    try {
      const { order } = await firstValueFrom(this.orders.getOrderByID(this.id()!));
      // Without the empty list, a response that lacks `offersDestined` would leave the earlier
      // offers in place, as `show` merges it over the previous order.
      if (requestNumber === this.latestRequest) this.show({ ...order, offersDestined: order.offersDestined ?? [] });
    } catch (failure) {
      this.failure.set(messageOf(failure));
    }
  }

  selectAction(section: string): void {
    this.selectedAction.set(section);
  }

  showMessageComposer({ id, userRecord }: Order): void {
    this.notifications.showNewMessagePopup('order', id, userRecord as UserRecord, senders.platform);
  }

  /**
   * Needs an order with a client record, as a missing id would turn into the text "undefined".
   * `tools` offers this action only when there is a record.
   */
  routeUser({ userRecord }: Order): void {
    void this.clients.showSingleClient(`${userRecord?.id}`);
  }

  downloadReceipt({ reference, userRecord }: Order): Promise<void> {
    return this.receipt.open(reference, userRecord?.id);
  }

  protected reloadFraud(): void {
    this.fraud.reload();
    this.reloadAudit();
  }

  protected reloadAudit(): void {
    // The audit logs are only found while they are rendered. Otherwise there is nothing to reload.
    this.audit()?.reload();
  }

  /** Applies the result of an action to this panel and to the list behind it. */
  protected applyOrder(changed: Order): void {
    // No request starts here. The increase makes a load that is still under way outdated, since it
    // may have read the order before the action and would undo its result on screen.
    this.latestRequest++;
    this.show(changed);
    this.isSaved.set(true);
    this.reloadAudit();
  }

  private show(changed: Order): void {
    // Merged before it's dispatched, so that the store receives the client's record too and not
    // just the bare response.
    const order = this.withClient(changed, this.order());
    // Set directly as well, so that the panel shows the change without relying on the order being
    // in the list.
    this.order.set(order);
    this.store.dispatch(updateOrder({ order }));
  }

  /** Responses to actions contain less about the client than the list. */
  private withClient(changed: Order, previous?: Order | null): Order {
    // Later spreads win, so a changed field replaces the earlier one and an absent field keeps it.
    // `userRecord` goes the other way round: the record in `changed` is used only if there was
    // none before.
    return { ...previous, ...changed, userRecord: previous?.userRecord ?? changed.userRecord };
  }
}

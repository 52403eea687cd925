/*
 * Holds the filter state of one list and reloads it when the page, the page size or the underlying
 * money changes. One `TransactionsFilters` instance carries both the criteria and the loaded rows:
 * handlers first set a criterion and then call `process`, which loads with what has been set.
 * Nothing is loaded in the constructor, since the filter component starts the first load once its
 * inputs are known. Selecting an order opens a panel, and which one depends on the list type.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { RouterLink } from '@angular/router';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { EWalletTransactionsComponent } from '@app/domain/history/movements/e-wallet-transactions.component';
import type { WalletMovement } from '@app/domain/history/movements/wallet.movement';
import { TransactionsFilters } from '@app/domain/history/transactions.filters';
import type { Order } from '@app/domain/orders/order';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import type { BankTransaction } from '@app/domain/wallets/wallet';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { OrderRowsComponent } from '@app/platform/transactions/order-rows.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioStateComponent } from '@brio/state.component';
import { BankTransactionsComponent } from './bank-transactions.component';
import { type FilterExtras, TransactionFiltersComponent } from './transaction-filters.component';
import type { ListType } from './transaction.types';

/** One list of past transactions, with its filters. */
@Component({
  selector: 'app-orders',
  imports: [
    BankTransactionsComponent,
    BrioButtonDirective,
    BrioPaginationComponent,
    BrioStateComponent,
    EWalletTransactionsComponent,
    OrderRowsComponent,
    RouterLink,
    TransactionFiltersComponent,
  ],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  templateUrl: './orders.component.html',
})
export class OrdersComponent {
  readonly actionType = input.required<ListType>();
  readonly extras = input<FilterExtras>({});

  private readonly panels = inject(SharedPanels);
  private readonly walletPanels = inject(WalletModalService);
  private readonly analytics = inject(GoogleAnalytics);

  /**
   * Belongs to this component instance, so another instance starts with filters, page and rows of
   * its own.
   */
  protected readonly orderFilter = new TransactionsFilters();
  protected readonly pageSizes = [10, 25, 50].map((value) => ({ value }));
  /**
   * This and the next two fields read the same rows under different types. The casts check nothing
   * at run time, so a template must use the one that fits `actionType`.
   */
  protected readonly orders = computed(() => this.orderFilter.transactions() as Order[] | undefined);
  protected readonly movements = computed(() => this.orderFilter.transactions() as WalletMovement[] | undefined);
  protected readonly bankTransactions = computed(
    () => this.orderFilter.transactions() as BankTransaction[] | undefined,
  );
  protected readonly loadBankTransactions = signal(false);
  protected readonly canOpen = ({ isCancelled }: Order) => !isCancelled;

  constructor() {
    // Loads again without `setPage`, so the user stays on the current page with the same filters.
    onMoneyMoved(() => this.orderFilter.process());
  }

  protected onPageChange(page: number): void {
    this.track(GA_CATEGORY.PAGE_CHANGE);
    this.orderFilter.setPage(page);
    this.orderFilter.process();
  }

  protected pageSizeChanged(size: number): void {
    this.track(GA_CATEGORY.PAGE_SIZE_CHANGE);
    this.orderFilter.setPageSize(size);
    // The old page may not exist at the new size: 45 rows fill five pages of 10 but two pages of
    // 25.
    this.orderFilter.setPage(1);
    this.orderFilter.process();
  }

  protected selectOrder(order: Order): void {
    this.track(GA_CATEGORY.SELECT_ORDER, GA_EVENTS.SELECTED);
    // A marketplace order opens its details and returns, with no reload afterwards. Orders of
    // other lists go on to the payment panel, which can change them.
    if (this.actionType() === 'marketplace') {
      this.panels.open('OrderDetailsComponent', {
        inputs: { order, fromComponent: 'marketplace-history' },
        size: 'md',
      });
      return;
    }
    this.walletPanels.sendMoney({
      order,
      fromTransactionHistory: true,
      sendToMyAccount: true,
      sendToBeneficiaryAccount: true,
      sendTo: 'bank',
      // Keeps the page and filters, so the list shows the order's new state in the same place.
      callback: () => this.orderFilter.process(),
    });
    // A colleague may have decided on the order's payment in the meantime.
    this.walletPanels.bsModalRef?.closed.subscribe(() => this.orderFilter.process());
  }

  /**
   * `action` defaults to a click, which suits the paging events; `selectOrder` passes its own.
   */
  private track(category: string, action: string = GA_EVENTS.CLICK): void {
    this.analytics.trackEvent(category, action, GA_LABEL.TRANSACTION_HISTORY);
  }
}

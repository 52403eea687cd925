/*
 * Lists transactions from the store with filters, paging and a panel for each kind of row. The
 * product in the URL starts a load; later changes of filter or status pass through setTableData,
 * which completes thTableFilter and dispatches it. The store's page then comes back through rows,
 * which adds what the table shows. A clicked row goes from handleRowClick to open, which picks a
 * panel by type. Where the panel can change the record, closing it dispatches a refresh with the
 * same filters.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, effect, inject, input, signal, untracked, viewChild } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { CorePermission } from '@app/core/permissions/core.permissions';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { THFilters, THItem, THProductType, THStatusTypes } from '@app/domain/history/unified.history';
import { MomentComponent } from '@app/core/format/moment.component';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { LoaderService } from '@app/core/notices/loader.service';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { TitleService } from '@app/core/pages/title.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { THService } from '@app/domain/history/th.service';
import { movementDetails } from '@app/domain/history/movement.details';
import { ToasterService } from '@app/core/notices/toaster.service';
import { TransferRequestService } from '@app/domain/payments/transfer.request.service';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { UserAccountsService } from '@app/domain/wallets/user.accounts.service';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { moneyText } from '@app/core/format/amount';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { getUserProfileData } from '@app/core/session/session.selector';
import { outcomeOf } from '@app/domain/history/outcome';
import * as actions from '@app/domain/history/unified-transaction-history.action';
import {
  getUnifiedTransactionHistoryPage,
  getUnifiedTransactionHistoryState,
} from '@app/domain/history/unified-transaction-history.feature';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import type { PanelHandle } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTableComponent } from '@brio/table.component';
import { BrioTabsComponent } from '@brio/tabs.component';
import { isOpenTopUp, displayOf, ownWalletId } from './history.rows';
import { UnifiedTransactionHistoryGridFiltersComponent } from './unified-transaction-history-grid-filters.component';

const products = [
  { id: THProductType.all, heading: 'All' },
  { id: THProductType.collect, heading: 'Money in' },
  { id: THProductType.send, heading: 'Money out' },
  { id: THProductType.convert, heading: 'Conversions' },
];

/** Kinds of payments that have their own lists. */
const otherLists = [
  {
    content: 'Payments by link',
    name: 'Payment Links',
    path: '/platform/payment-links',
    permission: CorePermission.showPaymentLinkMenu,
  },
  {
    content: 'Card payments',
    name: 'Corporate Cards',
    path: '/platform/cards',
    permission: CorePermission.showCardMenu,
  },
];

/** The client's transactions from every source, for one product or for all. */
@Component({
  selector: 'v-unified-transaction-history',
  imports: [
    BrioAmountComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioColumnDirective,
    BrioFilterComponent,
    BrioIconButtonComponent,
    BrioIconComponent,
    BrioPaginationComponent,
    BrioStateComponent,
    BrioTabDirective,
    BrioTableComponent,
    BrioTabsComponent,
    MomentComponent,
    NgTemplateOutlet,
    RouterLink,
    UnifiedTransactionHistoryGridFiltersComponent,
  ],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  templateUrl: './unified-transaction-history.component.html',
})
export class UnifiedTransactionHistoryComponent {
  /** From the URL. */
  readonly productType = input<string>(THProductType.all);

  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly loader = inject(LoaderService);
  private readonly showDetails = movementDetails();
  private readonly sources = inject(THService);
  private readonly accounts = inject(UserAccountsService);
  private readonly wallets = inject(WalletService);
  private readonly requests = inject(TransferRequestService);
  private readonly panels = inject(WalletModalService);
  private readonly toaster = inject(ToasterService);
  private readonly sharedPanels = inject(SharedPanels);
  /**
   * Read once at creation, so a permission granted later has no effect until the component is
   * created again.
   */
  private readonly canAddFunds = inject(AppDataService).checkIfPermissionExist(CorePermission.addFunds);
  /**
   * inject() works inside this callback because filter runs it at once, while the field is being
   * initialised. It would fail in a callback that runs later.
   */
  protected readonly otherLists = otherLists.filter(({ permission }) =>
    inject(AppDataService).checkIfPermissionExist(permission),
  );
  private readonly hasLeftPage = watchPageLeave();
  private readonly opening = oneAtATime();
  /**
   * Undefined until the view holds the filters, so callers use optional chaining.
   */
  private readonly filters = viewChild(UnifiedTransactionHistoryGridFiltersComponent);
  private readonly user = this.store.selectSignal(getUserProfileData);
  /**
   * Undefined while there is no profile. The rows are computed again once it arrives, because the
   * direction of a transfer between wallets depends on it.
   */
  private readonly companyId = computed(() => this.user()?.company?.id);

  protected readonly state = this.store.selectSignal(getUnifiedTransactionHistoryState);
  private readonly page = this.store.selectSignal(getUnifiedTransactionHistoryPage);
  /**
   * Recomputed when the page or the company changes. It stays undefined as long as the store has
   * no page, which differs from a page without rows.
   */
  protected readonly rows = computed(() =>
    this.page()?.map((item) => ({
      ...item,
      display: displayOf(item, this.companyId()),
      outcome: outcomeOf(item.getAPIItem()),
    })),
  );
  /**
   * The filters as sent to the store. setTableData adds the status and types, and showMore adds
   * pagingInfo.
   */
  protected readonly thTableFilter = signal<THFilters>({});
  protected readonly currentSelectedStatus = signal<string>(THStatusTypes.All);
  protected readonly statusLabels = computed(() => this.state().statusList.map((value) => ({ name: value, value })));
  /** Whether filters other than the search text and the dates are set. */
  protected readonly isNarrowed = computed(() => {
    const { currency, amountRange, types } = this.thTableFilter();
    // Types are compared by reference. With no type chosen, setTableData puts in the store's own
    // array, so a different array means a choice; a copy of the same list would count as one too.
    const isTypeOrStatusSet = types !== this.state().thTxnTypes || this.currentSelectedStatus() !== THStatusTypes.All;
    return !!(currency || amountRange?.from || amountRange?.to || isTypeOrStatusSet);
  });
  protected readonly isFiltered = computed(() => {
    const { searchTerm, dateRange } = this.thTableFilter();
    return !!(searchTerm || dateRange?.from || this.isNarrowed());
  });
  /** The search text, if only the last 30 days were searched. */
  protected readonly recentSearchText = computed(() => {
    const { searchTerm, dateRange } = this.thTableFilter();
    // A start date means that a period was chosen. Without one, a search for " rent " gives
    // "rent".
    return dateRange?.from ? '' : searchTerm?.trim();
  });
  protected readonly products = products;
  protected readonly pageSizes = [10, 25, 50].map((value) => ({ value }));
  protected readonly moneyText = moneyText;

  constructor() {
    const titles = inject(TitleService);
    titles.set('Transactions');
    titles.setDashboardHeader('Transactions');
    onMoneyMoved(() => this.refresh());
    effect(() => {
      const productType = this.productType();
      // Leaves productType as the sole trigger of the effect. setTableData reads the filters,
      // status and store state; if these were tracked, each change to them would run the effect
      // again and wipe the filters.
      untracked(() => {
        // setTableData takes its default types from the store, so the types for the new product
        // are requested before it runs.
        this.store.dispatch(actions.loadTypes({ productType }));
        // Drops the previous product's filters, including a larger page size from showMore. The
        // status is kept in its own signal and is added again by setTableData.
        this.thTableFilter.set({});
        this.setTableData();
      });
    });
  }

  protected openProduct(productType: string | number): void {
    // Doesn't load anything itself: the new URL changes productType, and the effect in the
    // constructor does the rest.
    void this.router.navigate(['/platform/history', productType]);
  }

  protected fetchWithFilters(filters: THFilters): void {
    // Replaces the whole filter, so pagingInfo set by showMore is dropped and the sources return
    // to their usual size.
    this.thTableFilter.set(filters);
    this.setTableData();
  }

  protected onChangeEntityType(status: string): void {
    this.currentSelectedStatus.set(status);
    this.setTableData();
  }

  protected clearFilters(): void {
    // Comes before clear(), because clear() emits the filters and the load that follows reads the
    // status. No load is started here directly.
    this.currentSelectedStatus.set(THStatusTypes.All);
    this.filters()?.clear();
  }

  protected searchYear(): void {
    this.filters()?.searchYear();
  }

  protected refresh(): void {
    // Sends the filters as they stand, without going through setTableData, so status, types and
    // page size stay the same.
    this.store.dispatch(actions.refreshHistory({ payload: this.thTableFilter() }));
  }

  /** One day can have more transactions than each source returns at first. */
  protected showMore(): void {
    // Doubles the number of transactions asked of each source and starts again at page 1. If the
    // service's size is 50, the first call asks for 100 and the next for 200.
    this.thTableFilter.update(({ pagingInfo, ...filter }) => ({
      ...filter,
      pagingInfo: { page: 1, customPageSize: 2 * (pagingInfo?.customPageSize ?? this.sources.customPageSize) },
    }));
    // Has to follow the update, as refresh reads the signal.
    this.refresh();
  }

  protected setPage(pageNumber: number): void {
    // The page number and page size live in the store, not in thTableFilter. Neither this method
    // nor changeItemsPerPage dispatches a load.
    this.store.dispatch(actions.setPageNumber({ pageNumber }));
  }

  protected changeItemsPerPage(size: number): void {
    this.store.dispatch(actions.setPageSize({ size }));
  }

  /**
   * An open top-up can be opened by those who may continue it. Other rows open by type, except
   * bank_account_to_wallet, for which open() has no case.
   */
  protected readonly canOpen = (row: THItem): boolean =>
    isOpenTopUp(row) ? this.canContinue(row.type) : row.type !== 'bank_account_to_wallet';

  /** Opens a row's details in the panel for its type. */
  protected async handleRowClick(row: THItem): Promise<void> {
    await this.opening.run(async () => {
      this.loader.setBusy();
      try {
        await this.open(row);
      } catch (failure) {
        // Failures from open() end here, including a failed request in selectRequestTO, so callers
        // get no rejection from it.
        this.toaster.error(messageOf(failure, GENERIC_ERROR));
      } finally {
        // In finally, so that a failure doesn't leave the page busy. With refreshAfter the busy
        // state ends once the panel is open, because that method subscribes without waiting for
        // the panel to close.
        this.loader.unsetBusy();
      }
    });
  }

  private setTableData(): void {
    // Fills in what the filters component doesn't know or leaves unset: the status, and the
    // store's types if none is chosen. A chosen type is kept when just the status changes.
    this.thTableFilter.update((filter) => ({
      ...filter,
      status: [this.currentSelectedStatus()],
      types: filter.types?.length ? filter.types : this.state().thTxnTypes,
    }));
    // Reads the signal again after the update, so the payload has the completed filter.
    this.store.dispatch(actions.loadHistory({ payload: this.thTableFilter() }));
  }

  private async open(row: THItem): Promise<void> {
    // The type also narrows the row, so getAPIItem() has the matching record type in each case. A
    // type without a case opens nothing.
    switch (row.type) {
      case 'Exchange Now':
        this.panels.sendMoneyV4({ name: 'existing-fx', id: row.getAPIItem().id });
        // The handle is read from the service after the call that opens the panel. Read earlier,
        // it couldn't belong to this panel.
        return this.refreshAfter(this.panels.bsModalRef);
      case 'Exchange Later': {
        const inputs = { order: row.getAPIItem(), fromComponent: 'marketplace-history' };
        return this.refreshAfter(this.sharedPanels.open('OrderDetailsComponent', { inputs, size: 'md' }));
      }
      case 'OTC Trade': {
        const inputs = { deal: row.getAPIItem(), user: this.user() };
        return this.refreshAfter(this.sharedPanels.open('ViewOtcComponent', { inputs }));
      }
      case 'card_to_wallet':
      case 'account_to_wallet':
        // A card top-up that is Pending is resumed, for example, while a Completed one shows its
        // details.
        return isOpenTopUp(row) ? this.selectRequestTO(row.getAPIItem()) : this.showTransaction(row.getAPIItem());
      case 'wallet_to_wallet':
      case 'admin-initiated':
      case 'wallet_to_account':
      case 'iban_to_wallet':
        return this.showTransaction(row.getAPIItem());
    }
  }

  private canContinue(type: string): boolean {
    // Card top-ups need the company's setting as well as the permission. Without a loaded user
    // they are refused, while a transfer from an account depends on the permission alone.
    return this.canAddFunds && (type !== 'card_to_wallet' || !!this.user()?.companySettings?.allowTopupViaCard);
  }

  /** Resumes a request to fund a wallet. */
  private async selectRequestTO(record: TransferRequest): Promise<void> {
    // The request may have been paid or deleted since the list was loaded.
    const [{ result: activeWallet }, current] = await Promise.all([
      firstValueFrom(this.wallets.getWalletById(`${record.walletId}`)),
      firstValueFrom(this.requests.getRequestById(record.id)),
    ]);
    // The user may have gone elsewhere during the two requests. Without this check, the panel
    // would open over another page.
    if (this.hasLeftPage()) return;
    // The fresh request is spread last, so its values win over those in the list. Fields it lacks
    // keep the row's values.
    this.accounts.addMoney({ activeWallet, previousRequest: { ...record, ...current.request } });
    this.refreshAfter(this.accounts.bsModalRef);
  }

  /** The record behind the row may have been paid, changed or cancelled in the panel. */
  private refreshAfter(panel?: PanelHandle): void {
    // Refreshes however the panel was closed. Without a handle there is nothing to wait for, and
    // the list stays as it is.
    panel?.closed.subscribe(() => this.refresh());
  }

  private async showTransaction(record: TransferRequest): Promise<void> {
    // The details are looked up from this company's side. If company 501 receives a wallet
    // transfer sent by company 7, toWalletId is used; for the sender it is walletId.
    await this.showDetails(ownWalletId(record, this.companyId()), record.reference);
  }
}

/*
 * Lists a client's currencies and the wallets of the selected one, and starts what can be done
 * with them: search, paging, renaming, archiving, adding funds and paying. Nearly all data is read
 * from the NgRx store through signals, and user input goes back as dispatched actions, so the
 * lists change only when the store does. Panels and dialogs are opened through UserAccountsService
 * and WalletModalService. A change of mode, or opening the page again, runs the same refresh,
 * which reloads the currencies, their wallets and the wallets that can be linked to an account.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, effect, inject, input, output, signal, untracked } from '@angular/core';
import { Store } from '@ngrx/store';

import { HandOver } from '@app/core/pages/hand.over';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { Page, UserJourney, UserSubJourney } from '@app/core/analytics/mparticle.events';
import { openAccounts } from '@app/domain/wallets/account.status';
import type { Wallet } from '@app/domain/wallets/wallet';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { ToasterService } from '@app/core/notices/toaster.service';
import { UserAccountsService } from '@app/domain/wallets/user.accounts.service';
import { accountOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import type { WorkflowName } from '@app/domain/wallets/send.workflow';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { moneyText, subtract } from '@app/core/format/amount';
import { nameOfCurrency } from '@app/domain/currencies/currency.name';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { Mparticle } from '@app/core/analytics/mparticle';
import { onOpenedAgain } from '@app/core/lists/opened.again';
import { onSearch } from '@app/core/lists/on.search';
import {
  reloadEWalletsCurrencyList,
  reloadMultiWallets,
  selectWalletCurrency,
  setCurrencyFilter,
  setWalletFilter,
} from '@app/domain/wallets/e-wallet.actions';
import {
  areEWalletsLoading,
  getCurrencyBalances,
  getCurrencyPageNumber,
  getCurrencyPageSize,
  getEWalletError,
  getEWalletItems,
  getEWallets,
  getFilteredWalletsList,
  getSelectedMultiWallets,
  getTotalBalanceForSelectedCurrency,
  getTotalFoundWallets,
  getTotalLockedBalanceForSelectedCurrency,
  getTotalWallets,
  getFailedCurrencies,
  getWalletFilters,
  getWalletPageNumber,
  getShownWalletsLabel,
} from '@app/domain/wallets/e-wallet.feature';
import { getUserProfileData } from '@app/core/session/session.selector';
import { isSameId } from '@app/core/lists/by.id';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioMenuComponent, BrioMenuEntry } from '@brio/menu.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioSplitButtonComponent } from '@brio/split-button.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { BrioTooltipDirective } from '@brio/tooltip.directive';
import { paymentEntries } from './payment.entries';
import { WalletTagsComponent } from '@app/domain/wallets/wallet-tags.component';

/** A client's currencies, and the wallets in the selected one. */
@Component({
  selector: 'v-wallet-details',
  imports: [
    BrioAmountComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioButtonDirective,
    BrioColumnDirective,
    BrioIconComponent,
    BrioInputComponent,
    BrioMenuComponent,
    BrioPaginationComponent,
    BrioRowMenuDirective,
    BrioSkeletonComponent,
    BrioSplitButtonComponent,
    BrioStateComponent,
    BrioTableComponent,
    BrioTooltipDirective,
    NgTemplateOutlet,
    WalletTagsComponent,
  ],
  host: { class: 'flex flex-1 flex-col md:min-h-0 md:flex-row' },
  templateUrl: './wallet-details.component.html',
})
export class WalletDetailsComponent {
  /** Which wallets to list: all active ones, archived ones, or those with one kind of account. */
  readonly mode = input.required<string>();
  /**
   * Switches the page to an operator's view: editing then depends on canEdit, and adding funds and
   * the payment entries are dropped.
   */
  readonly isAdmin = input(false);
  /** Whether an operator may edit the wallets. For clients, their permission decides. */
  readonly canEdit = input(false);
  /**
   * Also decides the text for an empty list: without it, users are told that an administrator can
   * add a wallet.
   */
  readonly canAddWallets = input(false);
  readonly addWallet = output();

  /**
   * This field has to stay above the selectSignal fields, because initializers run from top to
   * bottom and those use the store at once.
   */
  private readonly store = inject(Store);
  private readonly accounts = inject(UserAccountsService);
  private readonly panels = inject(WalletModalService);
  private readonly wallets = inject(WalletService);
  private readonly handOver = inject(HandOver);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly toaster = inject(ToasterService);
  /**
   * Reads a field declared below it. That works because a computed runs on its first read, after
   * all fields are set.
   */
  private readonly settings = computed(() => this.user()?.companySettings);
  private readonly user = this.store.selectSignal(getUserProfileData);
  private readonly appData = inject(AppDataService);

  /**
   * Both permissions are read once, when the component is created. The computed signals that use
   * them react to isAdmin and canEdit, but not to a later change of permissions.
   */
  private readonly canWrite = this.appData.checkIfPermissionExist(CorePermission.writeBeneficiaryMenu);
  private readonly hasAddFundsPermission = this.appData.checkIfPermissionExist(CorePermission.addFunds);
  /**
   * Decides which entries menuOf offers, and is also passed on to the panels that show or change a
   * wallet.
   */
  protected readonly allowEdit = computed(() => (this.isAdmin() ? this.canEdit() : this.canWrite));
  /** Operators don't move the client's money from here. */
  protected readonly canAddFunds = computed(() => !this.isAdmin() && this.hasAddFundsPermission);

  /**
   * Besides the signals for single values, the whole state is kept for the search text and the ID
   * of the selected currency.
   */
  protected readonly state = this.store.selectSignal(getEWallets);
  protected readonly currencies = this.store.selectSignal(getEWalletItems);
  protected readonly currencyTotal = this.store.selectSignal(getTotalWallets);
  protected readonly currencyPage = this.store.selectSignal(getCurrencyPageNumber);
  protected readonly currencyPageSize = this.store.selectSignal(getCurrencyPageSize);
  protected readonly loading = this.store.selectSignal(areEWalletsLoading);
  protected readonly error = this.store.selectSignal(getEWalletError);
  protected readonly balances = this.store.selectSignal(getCurrencyBalances);
  /**
   * The currencies whose wallets couldn't be loaded. One failure concerns one currency, whereas
   * error applies to the list as a whole.
   */
  private readonly failedCurrencies = this.store.selectSignal(getFailedCurrencies);
  protected readonly walletsInCurrency = this.store.selectSignal(getSelectedMultiWallets);
  protected readonly rows = this.store.selectSignal(getFilteredWalletsList);
  protected readonly foundCount = this.store.selectSignal(getTotalFoundWallets);
  protected readonly filters = this.store.selectSignal(getWalletFilters);
  protected readonly walletPage = this.store.selectSignal(getWalletPageNumber);
  protected readonly shownWalletsLabel = this.store.selectSignal(getShownWalletsLabel);
  protected readonly totalBalance = this.store.selectSignal(getTotalBalanceForSelectedCurrency);
  protected readonly lockedBalance = this.store.selectSignal(getTotalLockedBalanceForSelectedCurrency);

  /**
   * Starts with the search that is still in the store, so that the field matches the filtered list
   * when the component is created again.
   */
  protected readonly currencySearch = signal(this.state().searchQuery);
  protected readonly pageSizes = [5, 10, 25].map((value) => ({ value }));
  protected readonly moneyText = moneyText;
  protected readonly nameOf = nameOfCurrency;
  /** More money may be locked than there is. */
  protected readonly availableBalance = computed(() =>
    Math.max(0, subtract(this.totalBalance().amount, this.lockedBalance().amount)),
  );

  /**
   * Any mode other than 'archive' counts as active, including those for one kind of account.
   */
  protected readonly isActive = computed(() => this.mode() !== 'archive');
  /**
   * A search without a match is not an empty list, as the client may well have wallets. Loading
   * and failure are excluded too, so “No wallets yet” isn't shown before that is known.
   */
  protected readonly isEmpty = computed(
    () => !this.loading() && !this.error() && !this.currencies().length && !this.currencySearch(),
  );
  /** Whether the balances on screen may be out of date because they couldn't be refreshed. */
  protected readonly isOutdated = computed(
    () =>
      !this.loading() &&
      ((!!this.error() && !!this.currencies().length) || this.hasFailedToLoad(this.state().selectedCurrencyId)),
  );
  /**
   * Archived wallets come first because the advice on adding a wallet doesn't apply to them. The
   * sentence about an administrator is added only for users who can't add wallets themselves.
   */
  protected readonly emptyText = computed(() => {
    if (!this.isActive()) return { heading: 'No archived wallets', text: 'A wallet that you archive is kept here.' };
    const text = 'A wallet holds money in one currency. You can use it to receive, convert and pay.';
    const adminText = ' An administrator of your company can add one.';
    return { heading: 'No wallets yet', text: this.canAddWallets() ? text : text + adminText };
  });

  protected readonly accountOf = accountOfWallet;
  /** The first entry is the button, the others are in its menu. */
  protected readonly payments = computed(() => (this.isAdmin() ? [] : this.entries()));
  /**
   * Gives the payment entries a callback into open, so tracking and the selected currency are
   * handled in one place. Payments, declared above, reads this field only later, when it is first
   * evaluated.
   */
  private readonly entries = paymentEntries((name, field) => this.open(name, field));

  constructor() {
    // The effect does the first load too, as a required input can't be read yet in the
    // constructor. Only mode may trigger it: refresh also reads the user's settings before its
    // first await, and without untracked a change to the profile would reload all the lists.
    effect(() => {
      const mode = this.mode();
      untracked(() => this.refresh(mode));
    });
    // Uses the mode at the time of opening, through the default value of the parameter.
    onOpenedAgain(() => this.refresh());
    onSearch(this.currencySearch, (text) => this.search(text));
  }

  /**
   * The default is evaluated at each call, so callers without an argument get the current mode.
   * The effect passes the mode that it has just read.
   */
  protected refresh(mode = this.mode()): void {
    this.store.dispatch(reloadEWalletsCurrencyList({ mode }));
    // The wallets of each currency stay in the store, and money may have moved since they were loaded.
    this.store.dispatch(reloadMultiWallets());
    // Not awaited, because the lists don't depend on it. It handles its own failures, so the
    // promise can be dropped here.
    void this.fetchWalletsToLink();
  }

  /**
   * IDs may arrive as numbers or strings, so they are compared with isSameId instead of ===. While
   * no currency is selected, isOutdated passes null.
   */
  protected hasFailedToLoad(currencyId: number | string | null): boolean {
    return this.failedCurrencies().some((id) => isSameId(id, currencyId));
  }

  /** Fewer than three letters match too much. An empty search shows everything again. */
  protected search(text: string): void {
    // For example, “eu” dispatches nothing and leaves the list as it was, while “eur” searches
    // from page 1. Spaces don't count towards the three letters, but a text of spaces isn't empty
    // either, so it doesn't reset the list. The text is sent as typed, untrimmed.
    if (text.trim().length >= 3 || !text) this.store.dispatch(setCurrencyFilter({ page: 1, searchText: text }));
  }

  protected clearSearch(): void {
    // Setting the signal only empties the field. The reset is dispatched directly, so it doesn't
    // depend on onSearch noticing the change.
    this.currencySearch.set('');
    this.search('');
  }

  protected showCurrencies(page: number): void {
    // Carries the page alone. A new search, in contrast, goes back to page 1, since the old page
    // may not exist in a shorter result.
    this.store.dispatch(setCurrencyFilter({ page }));
  }

  protected setActiveCurrency(currencyId: number): void {
    this.store.dispatch(selectWalletCurrency({ currencyId }));
  }

  protected filterWallets(filter: { page?: number; pageSize?: number; searchText?: string }): void {
    // The spread comes last so that a given page wins. A filter of { pageSize: 25 } becomes page 1
    // with 25 rows, because the old page number means something else at a new size, while { page:
    // 3 } stays page 3. A page passed explicitly as undefined would replace the 1.
    this.store.dispatch(setWalletFilter({ page: 1, ...filter }));
  }

  protected selectWallet(wallet: Wallet): void {
    this.trackGA(GA_CATEGORY.E_WALLET_OPTIONS_SIDE_PANEL, GA_EVENTS.OPEN);
    // The mode and the right to edit are passed as plain values, so a panel that is already open
    // keeps those from the moment of the click.
    this.accounts.selectedEWalletOptions(wallet, this.mode(), this.allowEdit());
  }

  /**
   * Builds the row menu from the state of the wallet and the rights of the user. An archived
   * wallet gets just Transactions. An active one gets Receive money if it has an open account or a
   * smartWalletRef, and Rename and Archive wallet if the user may edit.
   */
  protected menuOf(wallet: Wallet): BrioMenuEntry[] {
    const isActive = this.mode() !== 'archive';
    // Conditional entries are spread from an array of one or none, which keeps the order fixed.
    // Inside these arrays, “as const” keeps the icon a literal type, where TypeScript might
    // otherwise widen it to string.
    return [
      { title: 'Transactions', icon: 'swap_horiz', action: () => this.manageTransactions(wallet) },
      ...(isActive && (openAccounts(wallet).length || wallet.smartWalletRef)
        ? [{ title: 'Receive money', icon: 'south_west' as const, action: () => this.accounts.receiveDetails(wallet) }]
        : []),
      ...(this.allowEdit() && isActive
        ? [
            { title: 'Rename', icon: 'edit' as const, action: () => this.editLabel(wallet) },
            {
              title: 'Archive wallet',
              icon: 'archive' as const,
              danger: true,
              // What users know as archiving is called deleting in the code from here on.
              action: () => this.deleteWallet(wallet),
            },
          ]
        : []),
    ];
  }

  protected openAddFundsModal(): void {
    this.track(
      UserJourney.ADD_WALLET_AND_FUNDS,
      UserSubJourney.ADDING_FUNDS,
      Page.COLLECT_AND_HOLD,
      'INITIATED_ADD_FUNDS',
    );
    // Passes the selected currency, so that the dialog can start with it.
    this.accounts.addMoney({ selectedCurrencyId: this.state().selectedCurrencyId });
  }

  protected trackPaymentMenu(): void {
    this.track(UserJourney.PAYMENTS, UserSubJourney.PAY_NOW_2, Page.E_WALLETS, 'INITIATE_PAY_NOW_FROM_E-WALLET_PAGE');
  }

  /**
   * Opens a payment workflow with the selected currency filled in. The caller names the property
   * for it: with 'currencyFrom' and USD selected, the panel receives the name, currencyFrom: 'USD'
   * and fromWallet: true. The currency is undefined if the total has none.
   */
  private open(name: WorkflowName, field: 'currency' | 'currencyFrom'): void {
    // Just these two workflows report a conversion. Any other name opens its panel without an
    // event from here.
    if (name === 'new-send-money')
      this.trackConversion(UserSubJourney.EN_FROM_WALLET, 'INITIATED_EN_FROM_E_WALLET_PAGE');
    if (name === 'new-send-money-within-wallets')
      this.trackConversion(UserSubJourney.WALLET_CONVERSION_2, 'INITIATED_WALLET_CONVERSION_FROM_E_WALLET_PAGE');
    this.panels.sendMoneyV4({ name, [field]: this.totalBalance().currency?.currencyName, fromWallet: true });
  }

  private trackConversion(subJourney: UserSubJourney, eventName: string): void {
    this.track(UserJourney.FX_CONVERSIONS, subJourney, Page.E_WALLETS, eventName);
  }

  private editLabel(wallet: Wallet): void {
    this.trackGA(GA_CATEGORY.ADD_WALLET, GA_EVENTS.CLICK);
    this.accounts.editLabel(wallet, this.allowEdit());
  }

  private deleteWallet(wallet: Wallet): void {
    this.trackGA(GA_CATEGORY.ADD_WALLET, GA_EVENTS.CLICK);
    this.accounts.deleteWallet(wallet, this.allowEdit());
  }

  /**
   * The ID is renamed to wallet because that is the key under which it is handed over to the
   * transactions page, together with the tab to show.
   */
  private manageTransactions({ id: wallet }: Wallet): void {
    void this.handOver.open('/platform/transactions', { tab: 'e-wallets', wallet });
  }

  /** The details panel offers to request an account for the wallets on this list. */
  private async fetchWalletsToLink(): Promise<void> {
    // Ends without a request for companies that aren't eligible, and also while the user's profile
    // or its settings are not there yet.
    if (!this.settings()?.eligibleForGlobalAndLocalAccount) return;
    try {
      // The list is left on the shared UserAccountsService, where the panel can find it. If the
      // request fails, the assignment doesn't happen, so an earlier list stays, and the user gets
      // a message.
      this.accounts.ibanWallet = (await this.wallets.getWalletsToLink()).wallets;
    } catch (failure) {
      this.toaster.error(messageOf(failure, GENERIC_ERROR));
    }
  }

  /**
   * Takes its parameters from Mparticle.track, so the two signatures can't drift apart. The result
   * is dropped, so that no action waits for tracking.
   */
  private track(...event: Parameters<typeof Mparticle.track>): void {
    void Mparticle.track(...event);
  }

  private trackGA(category: string, action: string): void {
    this.analytics.trackEvent(category, action, GA_LABEL.E_WALLETS);
  }
}

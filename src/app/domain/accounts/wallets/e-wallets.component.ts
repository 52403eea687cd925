/*
 * Shows one client's wallets a page at a time, either to the client or to an operator. User input
 * and store events become calls on EWalletFilters, which adds the page, search text, kind and
 * client to each request. Results come back through the store, where a linked signal decides
 * whether they belong on this screen. A client's first request waits until the kinds of wallet
 * have loaded and one is selected, while an operator's goes out as soon as the effects run.
 */
import {
  Component,
  OnInit,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';

import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { onSearch } from '@app/core/lists/on.search';
import { pageToRefill } from '@app/core/lists/paged.list';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { getUserProfileData } from '@app/core/session/session.selector';
import type { UserRecord } from '@app/core/session/user.record';
import { addingWallets } from '@app/domain/wallets/adding.wallets';
import * as actions from '@app/domain/wallets/e-wallet.actions';
import { EWalletAccountMode, getEWallets, requestModeOf } from '@app/domain/wallets/e-wallet.feature';
import type { EWalletState } from '@app/domain/wallets/e-wallet.state';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import type { Wallet } from '@app/domain/wallets/wallet';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioStateComponent } from '@brio/state.component';
import { EWalletListComponent } from './e-wallet-list.component';
import { EWalletFilters } from './e-wallet.filters';
import { walletPermissions } from './wallet.rules';

/**
 * A kind that isn't listed here is shown under its raw value.
 */
const kindNames: Record<string, string> = { LOCAL: 'Local', GLOBAL: 'Global', WALLETS: 'No bank account' };

/** Other screens fill the store with other lists: all wallets, or one per currency. */
const isPaged = ({ loadedQuery }: EWalletState) =>
  !!loadedQuery && !loadedQuery.listAll && !loadedQuery.defaultWalletsOnly;

/** A client's wallets, page by page, for the client or for an operator. */
@Component({
  selector: 'app-e-wallets',
  imports: [
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPaginationComponent,
    BrioPillsComponent,
    BrioStateComponent,
    EWalletListComponent,
  ],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  templateUrl: './e-wallets.component.html',
})
export class EWalletsComponent implements OnInit {
  readonly isAdmin = input(false, { transform: booleanAttribute });
  /** The client whose wallets an operator is viewing. */
  readonly overrideUser = input<UserRecord>();
  /** Applies to operators. Clients need a permission instead. */
  readonly allowEdit = input(false, { transform: booleanAttribute });

  private readonly store = inject(Store);
  private readonly titles = inject(TitleService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly panels = inject(PanelService);
  private readonly walletPanels = inject(WalletModalService);
  private readonly appData = inject(AppDataService);
  private readonly user = this.store.selectSignal(getUserProfileData);
  /**
   * Read once on creation, so permissions that change later don't affect an open list.
   */
  private readonly canWrite = this.appData.checkIfPermissionExist(CorePermission.writeBeneficiaryMenu);

  /**
   * Created in a field initializer because the class calls inject itself. The search text, kind
   * and client belong to this instance, while the page and page size live in the store.
   */
  protected readonly walletFilters = new EWalletFilters();
  protected readonly adding = addingWallets((existingWallets, ownerId) =>
    this.walletFilters.addWallet(existingWallets, `${ownerId}`),
  );
  protected readonly permissions = walletPermissions();
  protected readonly canAddWallets = this.appData.checkIfPermissionExist(CorePermission.addWallets);
  protected readonly canEdit = computed(() => (this.isAdmin() ? this.allowEdit() : this.canWrite));
  /**
   * False until the user's profile has loaded, as the company settings are then missing.
   */
  protected readonly canRequestAccounts = computed(
    () => !this.isAdmin() && this.canAddWallets && !!this.user()?.companySettings?.eligibleForGlobalAndLocalAccount,
  );
  protected readonly searchQuery = signal('');
  protected readonly pageSizes = [10, 25, 50].map((value) => ({ value }));

  protected readonly state = this.store.selectSignal(getEWallets);
  /** Keeps the last page on screen while the store holds another list of the same client. */
  protected readonly list = linkedSignal<EWalletState, { items: Wallet[]; total: number } | undefined>({
    source: this.state,
    // A page from the classic list replaces what is shown. Another list, such as one with listAll
    // set, leaves the previous value in place. A state without a loaded query clears the screen,
    // so one client's wallets don't stay visible under the next client.
    computation: (state, previous) => {
      if (isPaged(state)) return state;
      return state.loadedQuery ? previous?.value : undefined;
    },
  });
  private readonly modes = computed(() => this.state().accountModes);
  protected readonly filterLabels = computed(() =>
    this.modes()
      .filter(({ mode }) => mode !== 'ARCHIVED')
      .map(({ mode }) => ({ name: kindNames[mode] ?? mode, value: mode })),
  );
  /**
   * Undefined while no kind is selected, in which case the effect below requests nothing for a
   * client.
   */
  protected readonly activeFilter = computed(() => this.modes().find(({ selected }) => selected)?.mode);
  /** The other kinds of wallet, as each has its own list. */
  protected readonly otherKinds = computed(() =>
    this.isAdmin() ? [] : this.filterLabels().filter(({ value }) => value !== this.activeFilter()),
  );

  /**
   * The subscriptions and effects are set up here because takeUntilDestroyed without an argument,
   * inject and effect all need an injection context.
   */
  constructor() {
    onSearch(this.searchQuery, (text) => this.search(text));
    onMoneyMoved(() => this.walletFilters.refresh());
    const actions$ = inject(Actions);
    actions$
      .pipe(ofType(actions.updateEWallet, actions.removeEWallet, actions.addEWallet), takeUntilDestroyed())
      .subscribe(() => this.walletFilters.refresh());
    // If the kinds fail to load, show all wallets.
    actions$
      .pipe(ofType(actions.eWalletAccountModesLoadFailure), takeUntilDestroyed())
      .subscribe(() => this.walletFilters.setWalletAccountMode(EWalletAccountMode.ALL));
    // Only the three signals read on the next line should trigger this effect. Building a request
    // also reads the page and page size, so without untracked each page change would run the
    // effect again and jump back to page 1.
    effect(() => {
      const [isAdmin, user, mode] = [this.isAdmin(), this.overrideUser(), this.activeFilter()];
      untracked(() => {
        // The client must be set first, because setting the kind sends a request at once.
        this.walletFilters.overrideUser = user;
        if (isAdmin) this.walletFilters.setWalletAccountMode(EWalletAccountMode.ALL);
        else if (mode) this.walletFilters.setWalletAccountMode(requestModeOf(mode));
      });
    });
    // If the current page has lost its last wallet, show the page before.
    effect(() => {
      // When the total drops from 11 to 10 and page 2 comes back empty, page 1 is requested. Other
      // lists in the store are ignored, as their totals say nothing about this page.
      const state = this.state();
      const { currentPage: pageNumber, currentPageSize: pageSize } = state;
      const lastPage = isPaged(state) && pageToRefill({ ...state, pageNumber, pageSize });
      if (lastPage) untracked(() => this.walletFilters.setPage(lastPage));
    });
  }

  /**
   * Inputs have no values yet in the constructor, so the check for an operator has to wait until
   * here. Operators see all kinds and never load them, and the title is left alone for them.
   */
  ngOnInit(): void {
    if (this.isAdmin()) return;
    this.titles.set('Accounts & Wallets');
    this.titles.setDashboardHeader('Accounts & Wallets');
    this.store.dispatch(actions.loadEWalletAccountModes());
  }

  /**
   * Only changes the selection in the store. The effect in the constructor requests the list once
   * the active kind differs.
   */
  protected filterWallets(type: string): void {
    const payload = this.modes().map(({ mode }) => mode);
    this.store.dispatch(actions.setEWalletAcountModes({ payload, selected: requestModeOf(type) }));
  }

  protected onPageChange(page: number): void {
    this.trackGA('PAGE_CHANGE');
    this.walletFilters.setPage(page);
  }

  /**
   * Returns to page 1, since the same page number covers other wallets at another size.
   */
  protected pageSizeChanged(size: number): void {
    this.trackGA('PAGE_SIZE_CHANGE');
    this.walletFilters.setPageSize(size);
  }

  protected updateSelectedEWallet(wallet: Wallet): void {
    this.trackGA('E_WALLET_OPTIONS_SIDE_PANEL', 'OPEN');
    this.walletFilters.selectedEWalletOptions(wallet, this.canEdit());
  }

  /**
   * Stays on the current page. The kinds are reloaded for clients only, as operators don't use
   * them.
   */
  protected refresh(): void {
    this.trackGA('REFRESH_WALLET');
    this.walletFilters.refresh();
    if (!this.isAdmin()) this.store.dispatch(actions.refreshEWalletAccountModes());
  }

  /**
   * The report is narrowed by the last search text that was accepted, not by the kind or page on
   * screen.
   */
  protected export(): void {
    this.trackGA('EXPORT_WALLET_STATEMENT');
    this.walletFilters.export();
  }

  protected addFunds(): void {
    this.trackGA('ADD_MONEY_TO_WALLET');
    this.walletPanels.addMoney({ isAdmin: this.isAdmin(), overrideUser: this.overrideUser() });
  }

  /**
   * The existing wallets are fetched before the panel opens, through the callback given to
   * addingWallets. Without an owner, for instance before the profile has loaded, the click is
   * tracked but nothing opens.
   */
  protected addWallet(): void {
    this.trackGA('ADD_WALLET');
    const owner = this.isAdmin() ? this.overrideUser() : this.user();
    if (owner) void this.adding.addFor(owner.id);
  }

  protected requestAccount(): void {
    // Checked before tracking, so that only panels that really open are counted.
    if (!this.canRequestAccounts()) return;
    this.trackGA('GET_VIRTUAL_ACCOUNT_SIDE_PANEL', 'OPEN');
    this.panels.open(() => lazy(import('./request-account.component')).then((m) => m.RequestAccountComponent));
  }

  protected clearSearch(): void {
    this.searchQuery.set('');
    // Searches directly so the full list returns at once. If the signal later reports the same
    // empty text, search ignores it as unchanged.
    this.search('');
  }

  /** Searches for three characters or more. An empty text clears the search. */
  private search(text: string): void {
    // Compares with the text last sent, not the text last typed. After "eur", typing "eu" keeps
    // the results for "eur", and an empty text brings back the full list. Spaces don't count
    // towards the three characters, but the text is sent with them.
    const hasChanged = text !== this.walletFilters.searchQuery;
    if (hasChanged && (!text || text.trim().length > 2)) this.walletFilters.setSearchQuery(text);
  }

  private trackGA(category: keyof typeof GA_CATEGORY, event: 'CLICK' | 'OPEN' = 'CLICK'): void {
    this.analytics.trackEvent(GA_CATEGORY[category], GA_EVENTS[event], GA_LABEL.E_WALLETS);
  }
}

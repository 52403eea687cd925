/*
 * Lists ClearBank accounts page by page, with filters for status and currency, a sort by name and
 * a search, and opens panels for an account's details and its form. Each control stores its choice
 * in a signal and then asks the page object for rows; the fetch callback reads those signals when
 * it runs, so a signal must be set before the load starts. Balances aren't part of the fetched
 * rows: they are requested per account, kept by account ID, and requested again when money has
 * moved.
 */
import { Component, booleanAttribute, computed, inject, input, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioInputComponent } from '@brio/input.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioStateComponent } from '@brio/state.component';
import { type BrioSort, BrioTableComponent } from '@brio/table.component';
import { amountText } from '@app/core/format/amount';
import { bankText } from '@app/core/format/bank.text';
import { ClientLinkComponent } from '@app/admin/clients/client-link.component';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { onSearch } from '@app/core/lists/on.search';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { connectionErrorOr, messageOf } from '@app/core/requests/failure';
import { CLEARBANK_SUPPORTED_CURRENCY } from '@app/domain/banks/clearbank.utils';
import {
  AdminVendorService,
  type PartnerAccount,
  type PartnerAccountStatus,
  clientNameOf,
} from '@app/domain/banks/vendors.service';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { currencyOption } from '@app/domain/currencies/currency.option';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { ClearbankLists } from './clearbank.lists';

/**
 * Shorter texts don't start a search; empty text is exempt, as it removes the search.
 */
const MIN_SEARCH_LENGTH = 3;

/** Accounts at ClearBank: of clients, or the platform's own. Balances are loaded one by one, on request. */
@Component({
  selector: 'app-clearbank-dashboard',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioColumnDirective,
    BrioFilterComponent,
    BrioInputComponent,
    BrioPillsComponent,
    BrioStateComponent,
    BrioTableComponent,
    ClientLinkComponent,
    ListPagesComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  templateUrl: './clearbank-dashboard.component.html',
})
export class ClearbankDashboardComponent {
  /** Whether to list the platform's own accounts instead of clients' accounts. */
  readonly adminAccounts = input(false, { transform: booleanAttribute });

  private readonly vendors = inject(AdminVendorService);
  private readonly wallets = inject(WalletService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly panels = inject(PanelService);
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  protected readonly clearbankWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.clearbankWrite);

  /** The partner's names for these statuses differ from ours. */
  protected readonly LABELS: { name: string; value: PartnerAccountStatus }[] = [
    { name: 'Active', value: 'Active' },
    { name: 'Inactive', value: 'Closed' },
    { name: 'Closed', value: 'Terminated' },
  ];
  protected readonly activeFilter = signal<PartnerAccountStatus>('Active');
  /**
   * Only the direction ever changes, and only the direction is sent with the request.
   */
  protected readonly sort = signal<BrioSort>({ key: 'name', descending: false });
  protected readonly selectedCurrency = signal<number | null>(null);
  protected readonly typed = signal('');
  protected readonly searchQuery = signal('');
  /**
   * Covers the search and the currency only. The status and the sort direction are added in the
   * last argument of rows() below.
   */
  protected readonly isFiltered = computed(() => !!this.searchQuery() || !!this.selectedCurrency());
  protected readonly currencyOptions = computed(() =>
    this.currencies()
      .filter(({ currencyName }) => CLEARBANK_SUPPORTED_CURRENCY.includes(currencyName))
      .map(currencyOption),
  );

  /**
   * The first callback picks the list by account owner, and the second fetches a page of it. The
   * last one is true for every view except the default: active accounts in ascending order,
   * without a search or a currency.
   */
  protected readonly page = inject(ClearbankLists).rows(
    () => (this.adminAccounts() ? 'adminAccounts' : 'clientAccounts'),
    async ({ page, customPageSize }) => {
      // No selected currency is sent as 'all', while a selected one is sent as its ID.
      const { accounts: items, metadata } = await firstValueFrom(
        this.vendors.listClearbankAccounts(
          page,
          this.activeFilter(),
          this.searchQuery(),
          this.sort().descending ? 'desc' : 'asc',
          this.adminAccounts() ? 'Admin' : 'Client',
          customPageSize,
          this.selectedCurrency() ?? 'all',
        ),
      );
      return { items, metadata };
    },
    () => this.isFiltered() || this.activeFilter() !== 'Active' || this.sort().descending,
  );
  /** The balances loaded so far, by account ID. */
  protected readonly balances = signal<Readonly<Record<number, number>>>({});

  protected readonly amountText = amountText;
  protected readonly bankText = bankText;
  protected readonly clientNameOf = clientNameOf;

  constructor() {
    void this.wallets.getCurrencies();
    onSearch(this.typed, (text) => this.search(text));
    onMoneyMoved(() => {
      // Collected before the balances are cleared, as the filter would find nothing afterwards.
      // With balances for accounts 7 and 9 but only 7 and 8 on the page, 7 is loaded again, 9
      // loses its outdated balance, and 8 stays without one.
      const shown = [...(this.page.rows() ?? [])].filter(({ id }) => id in this.balances());
      this.balances.set({});
      for (const account of shown) void this.loadBalance(account);
    });
  }

  protected getName(account: PartnerAccount): string {
    // An empty name counts as missing too, because of ||.
    return account.name || clientNameOf(account) || '-';
  }

  protected onFiltersChange(filter: PartnerAccountStatus): void {
    this.activeFilter.set(filter);
    void this.page.restart();
  }

  protected onCurrencyFilter(id: number | null): void {
    this.selectedCurrency.set(id);
    // Goes back to page 1, as the new filter may leave fewer pages than the current page number.
    void this.page.show(1);
  }

  protected toggleSort(): void {
    this.sort.update(({ key, descending }) => ({ key, descending: !descending }));
    void this.page.show(1);
  }

  /**
   * Sets searchQuery directly instead of waiting for onSearch. When the emptied text reaches
   * search() later, it equals searchQuery and is ignored, so the only load is the one that
   * onCurrencyFilter() starts.
   */
  protected clear(): void {
    this.typed.set('');
    this.searchQuery.set('');
    this.onCurrencyFilter(null);
  }

  /**
   * Failures end in a toast instead of a rejection, so callers can start several loads without
   * awaiting them. A balance loaded earlier stays in place if a new request fails.
   */
  protected async loadBalance({ id, accountReference, currency }: PartnerAccount): Promise<void> {
    this.loader.setBusy();
    try {
      const { balance } = await this.wallets.getBalance(accountReference, 'clearbank', currency.currencyName);
      // Builds on the latest map, so balances that arrive from parallel loads don't overwrite each
      // other. The copy is needed for the signal to notice the change.
      this.balances.update((balances) => ({ ...balances, [id]: balance }));
    } catch (failure) {
      const isUnknown = messageOf(failure).includes('404');
      const text = isUnknown ? 'Account does not exist' : 'Error loading balance for this account';
      this.toaster.error(connectionErrorOr(failure, text));
    } finally {
      this.loader.unsetBusy();
    }
  }

  protected onSelectAccount(account: PartnerAccount): void {
    const load = () =>
      lazy(import('./clearbank-account-detail.component')).then((m) => m.ClearbankAccountDetailComponent);
    // The request to edit is only noted here. The form opens once the detail panel has closed, so
    // the two panels don't overlap.
    let isEditRequested = false;
    const outputs = {
      editAccountRequest: () => void (isEditRequested = true),
      onAccountModification: () => void this.page.load(),
    };
    this.panels.open(load, { inputs: { account }, outputs, size: 'md' }).closed.subscribe(() => {
      if (isEditRequested) this.openForm(account);
    });
  }

  protected openForm(account?: PartnerAccount): void {
    const load = () => lazy(import('./clearbank-account-form.component')).then((m) => m.ClearbankAccountFormComponent);
    this.panels.open(load, { inputs: { account }, outputs: { saved: () => void this.page.load() } });
  }

  /**
   * Ignores unchanged text and texts that are too short, which leaves the current rows in place.
   * The length is measured without outer spaces: "ab " counts as 2 and is skipped, "abc" is
   * searched, and an empty text lists everything again.
   */
  private search(text: string): void {
    const isLongEnough = text.trim().length >= MIN_SEARCH_LENGTH;
    if (text === this.searchQuery() || (text && !isLongEnough)) return;
    this.searchQuery.set(text);
    void this.page.show(1);
  }
}

/*
 * Lists the platform's accounts with a search box, two filters, paging, a report and a button to
 * add one. Filters live in signals that are read when a page is requested; an effect then copies
 * the loaded rows into the store, and the table shows the store's accounts, sorted by currency id
 * into a new array. That detour lets accounts saved in the shared panel appear without loading the
 * page again. Until the page has rows, the table gets null, whatever the store holds.
 */
import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioStateComponent } from '@brio/state.component';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { onSearch } from '@app/core/lists/on.search';
import { RowsPage } from '@app/core/lists/rows.page';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { currencyOption } from '@app/domain/currencies/currency.option';
import { ReportService } from '@app/domain/history/report.service';
import { SetAccounts } from '@app/domain/people/admin.action';
import { AdminService } from '@app/domain/people/admin.service';
import { getAdmin } from '@app/domain/people/admin.state';
import { RecipientModalService } from '@app/domain/recipients/recipient.modal.service';
import type { FundType, Recipient } from '@app/domain/wallets/recipient';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { fundTypes } from './fund.types';
import { LumraAccountListComponent } from './lumra-account-list.component';

/**
 * Shorter text is ignored, apart from empty text, which ends the search.
 */
const MIN_SEARCH_LENGTH = 3;

/** The platform's own bank accounts that clients pay into. */
@Component({
  selector: 'app-lumra-accounts',
  imports: [
    BrioButtonComponent,
    BrioFilterComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioStateComponent,
    ListPagesComponent,
    LumraAccountListComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <div class="flex flex-wrap items-center gap-2 px-gutter py-3">
      <br-input
        hideLabel
        class="w-full md:max-w-80"
        type="search"
        label="Search escrow accounts"
        placeholder="Search escrow accounts"
        [(value)]="typed"
      />
      <br-filter
        multiple
        label="Currency"
        [options]="currencyOptions()"
        [value]="currencyId()"
        (valueChange)="currencyId.set($event); applyFilters()"
      />
      <br-filter
        multiple
        label="Takes"
        [options]="fundTypes"
        [value]="fundType()"
        (valueChange)="fundType.set($event); applyFilters()"
      />
      <span class="ml-auto flex items-center gap-2">
        <br-icon-button label="Refresh" icon="refresh" (onClick)="page.load()" />
        <br-button variant="secondary" icon="download" label="Report" (onClick)="exportAsCSV()" />
        @if (lumraAccountWrite) {
          <div class="br-next shrink-0">
            <br-button icon="add" label="Add account" (onClick)="addNewAccount()" />
          </div>
        }
      </span>
    </div>
    <app-lumra-account-list
      class="min-h-0 flex-1"
      [accounts]="accounts()"
      [page]="page"
      [filtered]="isFiltered()"
      (clearFilters)="clear()"
    >
      <br-state
        whenEmpty
        icon="account_balance"
        heading="No escrow accounts yet"
        text="Clients pay into these accounts, each in its currency."
      >
        @if (lumraAccountWrite) {
          <br-button variant="secondary" icon="add" label="Add account" (onClick)="addNewAccount()" />
        }
      </br-state>
    </app-lumra-account-list>
    <app-list-pages class="border-t border-line px-gutter py-3" label="escrow accounts" [list]="page" />
  `,
})
export class LumraAccountsComponent {
  private readonly store = inject(Store);
  private readonly admin = inject(AdminService);
  private readonly recipients = inject(RecipientModalService);
  private readonly reports = inject(ReportService);
  private readonly adminState = this.store.selectSignal(getAdmin);
  private readonly currencies = this.store.selectSignal(getCurrencyData);
  protected readonly lumraAccountWrite = inject(AppDataService).checkIfPermissionExist(
    CorePermission.lumraAccountsWrite,
  );

  protected readonly fundTypes = fundTypes;
  protected readonly currencyOptions = computed(() => this.currencies().map(currencyOption));
  /**
   * What's in the search box. `searchQuery` takes it over once `search` accepts it, so the two can
   * differ.
   */
  protected readonly typed = signal('');
  /** Each filter is left out of the request until it's first set. */
  protected readonly searchQuery = signal<string | undefined>(undefined);
  protected readonly currencyId = signal<number[] | undefined>(undefined);
  protected readonly fundType = signal<FundType[] | undefined>(undefined);
  /**
   * Goes by content, because `clear` leaves empty text and empty lists rather than undefined. Both
   * count as no filter.
   */
  protected readonly isFiltered = computed(
    () => !!this.searchQuery() || !!this.currencyId()?.length || !!this.fundType()?.length,
  );

  /**
   * The filters are read here at the time of the request, so paging and refreshing keep them. Code
   * that sets a filter calls `applyFilters` afterwards to fetch.
   */
  protected readonly page = new RowsPage<Recipient>((query) =>
    firstValueFrom(
      this.admin.getAdminAccounts({
        ...query,
        listAll: false,
        currencyId: this.currencyId(),
        fundType: this.fundType(),
        searchQuery: this.searchQuery(),
      }),
    ),
  );
  /** Read from the store, which the panel for adding and editing accounts updates too. */
  protected readonly accounts = computed(
    () =>
      this.page.rows() && this.adminState().accounts.toSorted((a, b) => Number(a.currencyId) - Number(b.currencyId)),
  );

  constructor() {
    inject(TitleService).setDashboardHeader('Escrow Accounts');
    void inject(WalletService).getCurrencies();
    void this.page.load();
    // Runs again when the page gets new rows. Null rows are skipped, so the store keeps its
    // accounts until a page has loaded.
    effect(() => {
      const accounts = this.page.rows();
      // `untracked` keeps signals read during the dispatch from becoming dependencies; if the
      // effect depended on the store, its own dispatch could set it off again.
      if (accounts) untracked(() => this.store.dispatch(SetAccounts([...accounts])));
    });
    // Trimmed here, so spaces alone count as empty text and don't add to the minimum length.
    onSearch(this.typed, (text) => this.search(text.trim()));
  }

  protected applyFilters(): void {
    // Restarts instead of loading the current page, whose number may not exist in the newly
    // filtered results.
    void this.page.restart();
  }

  protected clear(): void {
    this.typed.set('');
    // Set directly as well as through the box: when the box's change reaches `search`, the text
    // equals the query and no second request is sent.
    this.searchQuery.set('');
    this.currencyId.set([]);
    this.fundType.set([]);
    this.applyFilters();
  }

  /** Opens the panel to request a report, which the back end creates and emails. */
  protected exportAsCSV(): void {
    // The first slot takes currency ids, the second fund types. Filters that haven't been set are
    // sent as empty lists.
    const filter = { selectedOptionsOne: this.currencyId() ?? [], selectedOptionsTwo: this.fundType() ?? [] };
    // Uses the current filters but asks for the whole range of dates and pages, not just the page
    // on screen.
    this.reports.request(
      'Escrow Accounts',
      null,
      {
        dateFilters: { listAll: true, dateFrom: null, dateTo: null },
        pageFilters: { listAllPages: true },
        whereQueryFilters: { search: this.searchQuery() ?? '', filter, nestedFilter: null, modeFilter: null },
        ip: false,
      },
      true,
    );
  }

  protected addNewAccount(): void {
    // Without an account to edit, the shared panel starts a new one.
    this.recipients.show({ inEditMode: false, owner: 'platform', entityName: 'account' });
  }

  private search(text: string): void {
    // Skips text that's already in force and text of one or two characters. After a search for
    // "abc", deleting the c leaves the results for "abc" in place, while an empty box clears the
    // query.
    if (text === (this.searchQuery() ?? '') || (text && text.length < MIN_SEARCH_LENGTH)) return;
    this.searchQuery.set(text);
    this.applyFilters();
  }
}

/*
 * Searches the ledger and shows the result page by page. The filter fields are drafts held in
 * signals: searchLedgerEntries copies them into the query signal, and the page loads its rows from
 * that query alone. Loaded rows trigger the loading of their clients' names, and an entry can be
 * opened in a panel, as can the form for new entries. The rows are also loaded again whenever
 * onMoneyMoved reports a change.
 */
import { Component, computed, effect, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { endOfDay, startOfDay } from 'date-fns';
import { firstValueFrom, map } from 'rxjs';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import type { BrioDateRange } from '@brio/date-range.component';
import { BrioFilterCardComponent } from '@brio/filter-card.component';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { today } from '@brio/now';
import { PickerSearch } from '@app/core/lists/picker.search';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { RowsPage } from '@app/core/lists/rows.page';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { fullNameOf } from '@app/core/helpers/full.name';
import type { UserRecord } from '@app/core/session/user.record';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { currencyCodeOption } from '@app/domain/currencies/currency.option';
import { AdminService } from '@app/domain/people/admin.service';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { ClientNames } from './client.names';
import { type LedgerEntry, registerOptions } from './ledger';
import { type LedgerQuery, LedgerService } from './ledger.service';
import { LedgerLinesComponent } from './ledger-lines.component';

type UserType = 'adminUser' | 'normalUser';

/**
 * Matches the whole text: hexadecimal groups of 8, 4, 4, 4 and 12 digits with hyphens, in upper or
 * lower case.
 */
const UUID = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i;
const anyDay: BrioDateRange = { from: null, to: null };
/**
 * The id becomes text here, since the chosen user is held as a string and options are compared
 * with it strictly.
 */
const optionOf = (user: UserRecord) => ({
  name: fullNameOf(user.profile),
  value: `${user.id}`,
  detail: user.company?.companyName,
});

/** The platform's ledger, searched by chain, by group or with filters. */
@Component({
  selector: 'app-ledger-list',
  imports: [
    BrioButtonComponent,
    BrioDateFilterComponent,
    BrioFilterCardComponent,
    BrioFilterComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioSelectComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    LedgerLinesComponent,
    ListPagesComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  templateUrl: './ledger-list.component.html',
})
export class LedgerListComponent {
  private readonly ledger = inject(LedgerService);
  private readonly admin = inject(AdminService);
  private readonly panels = inject(PanelService);
  protected readonly writeLedger = inject(AppDataService).checkIfPermissionExist(CorePermission.ledgersWrite);

  protected readonly registersArray = registerOptions;
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  protected readonly currencyOptions = computed(() => this.currencies().map(currencyCodeOption));
  protected readonly today = today;

  protected readonly register = signal<string | null>(null);
  protected readonly currency = signal<string | null>(null);
  protected readonly days = signal<BrioDateRange>(anyDay);
  protected readonly txnSearchCodeText = signal('');
  protected readonly grouptxnText = signal('');
  protected readonly selectedUserType = signal<UserType | null>(null);
  protected readonly user = signal<string | null>(null);
  protected readonly userTypes = [
    { name: 'Client User', value: 'normalUser' },
    { name: 'Admin User', value: 'adminUser' },
  ];
  /**
   * Admins and clients have a search each, so the results of one never show up under the other.
   * userSearch picks between them and falls back to clients while no type is chosen.
   */
  protected readonly adminSearch = new PickerSearch((text) => this.optionsOf('getAdminUsers', text), 0);
  protected readonly clientSearch = new PickerSearch((text) => this.optionsOf('getUsers', text), 0);
  protected readonly userSearch = computed(() =>
    this.selectedUserType() === 'adminUser' ? this.adminSearch : this.clientSearch,
  );
  /**
   * The whole option is kept, not just its id, because a later search may no longer return this
   * user while the name is still needed for userText and userOptions.
   */
  private readonly selectedUser = signal<{ name: string; value: string } | null>(null);
  protected readonly userOptions = computed(() => {
    const [matches, selected] = [this.userSearch().list(), this.selectedUser()];
    // Puts the selected user in front if the matches don't contain them, and otherwise leaves the
    // list as it is, so nobody is listed twice.
    return selected && !matches.some(({ value }) => value === selected.value) ? [selected, ...matches] : matches;
  });
  protected readonly userText = computed(() => (this.user() ? (this.selectedUser()?.name ?? '') : ''));

  /**
   * Text made up of spaces counts as no chain search.
   */
  private readonly chainCode = computed(() => this.txnSearchCodeText().trim());
  protected readonly isChainSearch = computed(() => !!this.chainCode());
  /**
   * A chain code takes precedence: with both fields filled in, this is false and isChainSearch is
   * true.
   */
  protected readonly isGroupSearch = computed(() => !this.isChainSearch() && !!this.grouptxnText());
  /**
   * Blocks the search only while a chain code is typed but incomplete. "12ab" disables it; an
   * empty field doesn't.
   */
  protected readonly isSearchDisabled = computed(() => this.isChainSearch() && !UUID.test(this.chainCode()));

  /** The query behind the rows. Paging continues with it, whatever was typed since. */
  protected readonly query = signal<LedgerQuery>({});
  /**
   * Empty texts, null and undefined don't count as filters, so a search with every field blank
   * leaves this false.
   */
  protected readonly isFiltered = computed(() => Object.values(this.query()).some(Boolean));
  protected readonly page = new RowsPage<LedgerEntry>(async ({ page, customPageSize: take }) => {
    // Turns the page number into an offset: page 3 with 20 rows per page skips 40.
    const query = { ...this.query(), take, skip: (page - 1) * take };
    const { response } = await firstValueFrom(this.ledger.getLedgerDetails(query));
    return { items: response.items, metadata: { total: response.metaData.totalItems } };
  });

  constructor() {
    inject(TitleService).setDashboardHeader('Ledgers');
    void inject(WalletService).getCurrencies();
    const names = inject(ClientNames);
    // Runs again for each new set of rows. Passing the same users repeatedly is fine, since load
    // skips ids that have already been requested.
    effect(() => names.load([...(this.page.rows() ?? [])].map(({ userId }) => userId)));
    // The first load uses the empty query, so the list starts unfiltered.
    void this.page.load();
    onMoneyMoved(() => void this.page.load());
  }

  protected searchLedgerEntries(): void {
    // The check is repeated here, so that no way of triggering a search sends an incomplete chain
    // code.
    if (this.isSearchDisabled()) return;
    const { from, to } = this.days();
    // The days are widened to full days: choosing 3 May as both start and end covers that day from
    // its first moment to its last. An open end stays null.
    this.query.set({
      chainCode: this.chainCode(),
      groupTxnId: this.grouptxnText().trim(),
      register: this.register(),
      currency: this.currency(),
      from: from && startOfDay(from),
      to: to && endOfDay(to),
      userId: this.user() ?? undefined,
    });
    // The query must be set first, because the page reads it when it loads. A new search restarts
    // the paging, since the old page number belongs to other results.
    void this.page.restart();
  }

  protected onChangeUserType(type: UserType): void {
    this.selectedUserType.set(type);
    // The chosen user belongs to the previous type's list, so they're cleared. Choosing client
    // users also clears the register filter; choosing admins leaves it.
    this.chooseUser(null);
    if (type === 'normalUser') this.register.set(null);
  }

  protected chooseUser(id: string | null): void {
    // The option is looked up among userOptions, which includes the current selection, so choosing
    // the same user again works even if the latest matches lack them. A null id finds nothing and
    // clears the selection.
    this.selectedUser.set(this.userOptions().find(({ value }) => value === id) ?? null);
    this.user.set(id);
  }

  protected toggleSearchByUser(): void {
    this.selectedUserType.set(null);
    this.chooseUser(null);
  }

  protected refresh(): void {
    // Clears every draft, then searches, so that the rows and the query follow. The chain code is
    // empty by then, so the search can't be blocked by isSearchDisabled.
    this.toggleSearchByUser();
    this.register.set(null);
    this.currency.set(null);
    this.days.set(anyDay);
    this.txnSearchCodeText.set('');
    this.grouptxnText.set('');
    this.searchLedgerEntries();
  }

  protected selectLedgerEntry(selectedLedgerEntry: LedgerEntry): void {
    // The panel's code is imported only when an entry is opened, which keeps it out of the list's
    // own bundle.
    const load = () => lazy(import('./ledger-options.component')).then((m) => m.LedgerOptionsComponent);
    this.panels.open(load, { inputs: { selectedLedgerEntry } });
  }

  protected addLedgerEntry(): void {
    const load = () => lazy(import('./create-ledger-entry.component')).then((m) => m.CreateLedgerEntryComponent);
    this.panels.open(load, { size: 'md' });
  }

  /**
   * Both requests take the same parameters and return items of the same kind, so the method's name
   * is all that differs between the two searches.
   */
  private optionsOf(method: 'getAdminUsers' | 'getUsers', searchQuery: string) {
    return this.admin[method]({ page: 1, searchQuery, listAll: true }).pipe(map(({ items }) => items.map(optionOf)));
  }
}

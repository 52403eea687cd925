/*
 * Shows a searchable, paged list of bank accounts, and is used both by clients and by operators
 * who view a client. The component holds only the typed search text; rows, paging, loading and
 * errors come from `filters.list()`, and every user action goes back through `filters`. A change
 * of client or role sets the client on the filters first and requests the list afterwards. Toolbar
 * and paging handlers also record an analytics event.
 */
import { Component, OnInit, booleanAttribute, effect, inject, input, signal, untracked } from '@angular/core';

import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { environment } from '@env';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { onSearch } from '@app/core/lists/on.search';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { UserRecord } from '@app/core/session/user.record';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioStateComponent } from '@brio/state.component';
import { BankAccountFilters } from './bank-account.filters';
import { BankAccountListComponent } from './bank-account-list.component';

/** A client's accounts at banking partners, for the client or for an operator. */
@Component({
  selector: 'app-bank-accounts',
  imports: [
    BankAccountListComponent,
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPaginationComponent,
    BrioStateComponent,
  ],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: `
    <div class="flex items-center gap-3 px-gutter py-4 max-md:gap-1">
      <br-input
        class="mr-auto w-80 max-md:w-auto max-md:flex-1"
        hideLabel
        type="search"
        label="Search bank accounts"
        placeholder="Name or number"
        [(value)]="searchQuery"
      />
      <br-icon-button label="Refresh" icon="refresh" (onClick)="refresh()" />
      <br-icon-button label="Export" icon="download" (onClick)="export()" />
      @if (isAdmin() && canOpenAccounts && overrideUser()?.companySettings?.eligibleForClearbankUK) {
        <br-button variant="secondary" icon="add" label="New account" (onClick)="createVirtualAccount()" />
      }
    </div>
    <app-bank-account-list
      [filters]="filters"
      [bankAccounts]="filters.list().items"
      [isAdmin]="isAdmin()"
      [allowEdit]="allowEdit()"
      [loading]="filters.list().loading"
      [failed]="filters.list().error"
      [filtered]="!!searchQuery()"
      (retry)="refresh()"
      (clearFilters)="clearSearch()"
      (selectedBankAccountEvent)="track('BANK_ACCOUNT_OPTIONS_SIDE_PANEL', 'OPEN')"
    >
      <br-state whenEmpty icon="account_balance" heading="Nothing to report yet on “Bank Account”.">
        @if (isAdmin()) {
          <p>Accounts that are opened for this client will appear here.</p>
        } @else {
          <p>
            Email <a class="font-bold underline underline-offset-4" [href]="'mailto:' + mailbox">{{ mailbox }}</a> to
            open a bank account.
          </p>
        }
      </br-state>
    </app-bank-account-list>
    @if (filters.list().total > 10 && !filters.list().error) {
      <br-pagination
        class="border-t border-line px-gutter py-3"
        label="Pages of bank accounts"
        [page]="filters.list().pageNumber"
        [pageSize]="filters.list().pageSize"
        [pageSizes]="pageSizes"
        [total]="filters.list().total"
        (pageChange)="onPageChange($event)"
        (pageSizeChange)="pageSizeChanged($event)"
      />
    }
  `,
})
export class BankAccountsComponent implements OnInit {
  /**
   * `booleanAttribute` lets a parent write the bare attribute `isAdmin`, which arrives as an empty
   * string and counts as true.
   */
  readonly isAdmin = input(false, { transform: booleanAttribute });
  /**
   * The client whom an operator is viewing. Without one, the filters get `undefined` as their
   * user.
   */
  readonly overrideUser = input<UserRecord>();
  /** The router sets this to `undefined`, which means true. */
  readonly allowEdit = input(true, { transform: (value?: boolean) => value ?? true });

  private readonly analytics = inject(GoogleAnalytics);
  private readonly titles = inject(TitleService);
  private readonly panels = inject(PanelService);

  /** Whether an operator may open accounts for clients. */
  protected readonly canOpenAccounts = inject(AppDataService).checkIfPermissionExist(CorePermission.clearbankWrite);
  /**
   * Built in a field initialiser, so its constructor runs in an injection context. Creating it
   * later, such as in a click handler, would lose that context.
   */
  protected readonly filters = new BankAccountFilters();
  protected readonly searchQuery = signal('');
  /**
   * The pagination takes objects, so 10 becomes `{ value: 10 }`. The template hides the pagination
   * up to a total of 10, the smallest size, because everything fits on one page then.
   */
  protected readonly pageSizes = [10, 25, 50].map((value) => ({ value }));
  protected readonly mailbox = environment.mailboxes.accounts;

  constructor() {
    onSearch(this.searchQuery, (text) => this.search(text));
    // Both inputs are read before `untracked`, so only they make the effect run again. Signals
    // that the filters read while loading would otherwise become dependencies too, and a change in
    // the list could start another request. The effect first runs after the inputs are set, which
    // the constructor itself couldn't rely on.
    effect(() => {
      const [user, isAdmin] = [this.overrideUser(), this.isAdmin()];
      untracked(() => {
        // A user with ID 7 becomes '7', and no user stays `undefined`. This must come before the
        // request below, which is meant for this client.
        this.filters.setUser(user && `${user.id}`);
        // Operators get a refresh, while clients get a plain load, which can keep matching rows on
        // screen.
        if (isAdmin) this.refresh();
        else this.filters.load();
      });
    });
  }

  ngOnInit(): void {
    // For an operator the list leaves the page title and the dashboard header as they are.
    if (this.isAdmin()) return;
    this.titles.set('Bank Accounts');
    this.titles.setDashboardHeader('Bank Accounts');
  }

  protected refresh(): void {
    this.track('BANK_ACCOUNT_REFRESH');
    this.filters.refresh();
  }

  protected export(): void {
    this.track('BANK_ACCOUNT_EXPORT');
    this.filters.exportBankAccountList();
  }

  protected onPageChange(page: number): void {
    this.track('PAGE_CHANGE');
    this.filters.setPage(page);
  }

  protected pageSizeChanged(size: number): void {
    this.track('PAGE_SIZE_CHANGE');
    this.filters.setPageSize(size);
  }

  /**
   * Calls `search` directly as well as emptying the field, so the full list is requested without
   * waiting for `onSearch` to report the change.
   */
  protected clearSearch(): void {
    this.searchQuery.set('');
    this.search('');
  }

  protected createVirtualAccount(): void {
    // The panel's code is only downloaded when it's opened. The `!` relies on the template, which
    // shows the button only if `overrideUser()` has eligible company settings.
    this.panels.open(() => lazy(import('./new-bank-account.component')).then((m) => m.NewBankAccountComponent), {
      inputs: { user: this.overrideUser()! },
    });
  }

  protected track(category: keyof typeof GA_CATEGORY, event: 'CLICK' | 'OPEN' = 'CLICK'): void {
    this.analytics.trackEvent(GA_CATEGORY[category], GA_EVENTS[event], GA_LABEL.BANK_ACCOUNTS);
  }

  /** Searches for three characters or more. An empty text clears the search. */
  private search(text: string): void {
    // Spaces at the ends don't count: 'abc' searches, but 'ab' and 'ab ' don't. Shortening 'abc'
    // to 'ab' therefore keeps the results for 'abc' until the field is empty. A text that the
    // filters already hold is ignored, so it causes no second request.
    const hasChanged = text !== this.filters.searchQuery;
    if (hasChanged && (!text || text.trim().length > 2)) this.filters.setSearchQuery(text);
  }
}

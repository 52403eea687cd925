/*
 * Puts search, paging, export and an add button around one list of accounts, either the client's
 * own or those of its recipients. User input goes to a BeneficiaryFilters object, which dispatches
 * to the store, and the resulting list comes back through signals. An effect selects the list and
 * loads it at the start, and again when the kind of list, the client or the admin flag changes.
 * User actions are reported to analytics before they are carried out.
 */
import { companyPaymentObstacle } from '@app/domain/payments/company.switches';
import { ownerOf } from '@app/domain/wallets/recipient';
import { Component, booleanAttribute, computed, effect, inject, input, signal, untracked } from '@angular/core';

import { CorePermission } from '@app/core/permissions/core.permissions';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import type { UserRecord } from '@app/core/session/user.record';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { onSearch } from '@app/core/lists/on.search';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import type { BeneficiaryAccount } from './account.rules';
import { BeneficiaryFilters } from './beneficiary.filters';
import { RecipientAccountsListComponent } from './recipient-accounts-list.component';

/** A list of bank accounts, with search, paging, export and a button to add one. */
@Component({
  selector: 'app-recipient-accounts',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPaginationComponent,
    RecipientAccountsListComponent,
  ],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  templateUrl: './recipient-accounts.component.html',
})
export class RecipientAccountsComponent {
  /** Whether to list the client's own accounts instead of those of recipients. */
  readonly selfAccounts = input(false, { transform: booleanAttribute });
  readonly isAdmin = input(false, { transform: booleanAttribute });
  /** The client whose accounts an operator is viewing. */
  readonly overrideUser = input<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });

  private readonly analytics = inject(GoogleAnalytics);
  protected readonly beneficiaryFilters = new BeneficiaryFilters();
  /**
   * The getter reads signals for both the kind of list and its state in the store, so this follows
   * a switch of list as well as newly loaded rows.
   */
  protected readonly list = computed(() => this.beneficiaryFilters.list);
  protected readonly accounts = computed(() => this.list().items as BeneficiaryAccount[]);
  protected readonly newAccountObstacle = companyPaymentObstacle('newRecipient', 'New accounts', () => ({
    isSelfAccount: this.selfAccounts(),
  }));
  protected readonly canAdd = inject(AppDataService).checkIfPermissionExist(CorePermission.addBeneficiaryAccount);
  protected readonly entityName = computed(() => (this.selfAccounts() ? 'account' : 'recipient'));
  protected readonly searchQuery = signal('');
  protected readonly pageSizes = [10, 25, 50].map((value) => ({ value }));

  /**
   * Null stands for the signed-in client's own data. The id is turned into a string because
   * setEntityType compares it strictly with the one in the loaded query, so 7 and "7" would count
   * as different clients.
   */
  private readonly userId = computed(() => {
    const user = this.overrideUser();
    return user ? `${user.id}` : null;
  });
  protected readonly owner = computed(() => ownerOf(this.overrideUser()));

  constructor() {
    onSearch(this.searchQuery, (text) => this.search(text));
    effect(() => {
      // These three reads are what the effect depends on, so they have to stay outside untracked.
      const [selfAccounts, userId, isAdmin] = [this.selfAccounts(), this.userId(), this.isAdmin()];
      // The calls below read the list's page and query from the store. If those reads were
      // tracked, each response would run the effect again and start another load.
      untracked(() => {
        // Has to come before loading, as it decides which list and which client the request is
        // for, and may set the page back to 1.
        this.beneficiaryFilters.setEntityType(selfAccounts, userId);
        // Goes through this class's refresh, so an operator's first load is also tracked as a
        // refresh.
        if (isAdmin) this.refresh();
        else this.beneficiaryFilters.load();
      });
    });
  }

  protected clearSearch(): void {
    this.searchQuery.set('');
    // Searches at once instead of waiting for onSearch. If onSearch reports the emptied text
    // afterwards, it equals the stored query and is dropped, so there is no second request.
    this.search('');
  }

  protected onPageChange(page: number): void {
    this.track(GA_CATEGORY.PAGE_CHANGE);
    this.beneficiaryFilters.setPage(page);
  }

  protected pageSizeChanged(size: number): void {
    this.track(GA_CATEGORY.PAGE_SIZE_CHANGE);
    this.beneficiaryFilters.setPageSize(size);
  }

  protected refresh(): void {
    this.track(GA_CATEGORY.REFRESH_BENEFICIARY);
    this.beneficiaryFilters.refresh();
  }

  protected export(): void {
    this.track(GA_CATEGORY.EXPORT_BENEFICIARY);
    this.beneficiaryFilters.export();
  }

  protected addBeneficiary(): void {
    this.track(GA_CATEGORY.ADD_BENEFICIARY);
    this.beneficiaryFilters.addBeneficiary(this.entityName(), this.owner());
  }

  /** Searches need at least three characters. */
  private search(typed: string): void {
    const text = typed.trim();
    const isNew = text !== this.beneficiaryFilters.searchQuery;
    // "ab" is ignored and the earlier results stay, "abc" starts a search, and an emptied field
    // removes the search. Setting the query also returns to page 1, as the old page may not exist
    // in the new results.
    if (isNew && (!typed || text.length > 2)) this.beneficiaryFilters.setSearchQuery(text);
  }

  private track(category: string): void {
    this.analytics.trackEvent(category, GA_EVENTS.CLICK, GA_LABEL.BENEFICIARY);
  }
}

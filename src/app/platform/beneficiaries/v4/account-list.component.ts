/*
 * Shows one list of bank accounts, with search, paging, export, adding and a menu for each row.
 * The kind of list and the client are derived from the inputs as signals, which BeneficiaryFilters
 * takes to build its queries. Menu entries come from BeneficiaryActions, and the details panel
 * gets the same owner and flags as those entries. The first load waits for ngOnInit because the
 * inputs aren't bound earlier. Typed text stays apart from the applied search, so short input
 * leaves the list as it is.
 */
import { companyPaymentObstacle } from '@app/domain/payments/company.switches';
import { ownerOf } from '@app/domain/wallets/recipient';
import { Component, OnInit, computed, inject, input, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { accountNumberText } from '@app/core/format/bank.text';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import type { UserRecord } from '@app/core/session/user.record';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { BeneficiaryModalService } from '@app/domain/recipients/beneficiary.modal.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { RegistrationService } from '@app/domain/people/registration.service';
import { ReportService } from '@app/domain/history/report.service';
import { onSearch } from '@app/core/lists/on.search';
import { getCountries } from '@app/core/state/interface.selector';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioMenuComponent, BrioMenuEntry } from '@brio/menu.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { BrioTooltipDirective } from '@brio/tooltip.directive';
import { lazy } from '@brio/lazy';
import type { BeneficiaryAccount } from '@app/platform/beneficiaries/classic/account.rules';
import { approvalOf, nameOf } from './account.approval';
import { BeneficiaryActions } from './beneficiary.actions';
import { BeneficiaryFilters } from './beneficiary.filters';

/** The client's own bank accounts, or those of its recipients. */
@Component({
  selector: 'v-account-list',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioButtonDirective,
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioIconComponent,
    BrioInputComponent,
    BrioMenuComponent,
    BrioPaginationComponent,
    BrioRowMenuDirective,
    BrioStateComponent,
    BrioTableComponent,
    BrioTooltipDirective,
  ],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  templateUrl: './account-list.component.html',
})
export class AccountListComponent implements OnInit {
  protected readonly accountNumberText = accountNumberText;
  readonly entityName = input.required<'account' | 'recipient'>();
  readonly isAdmin = input(false);
  /** The client whose accounts an operator is viewing. */
  readonly overrideUser = input<UserRecord>();
  /** Whether an operator may edit and delete accounts. The permission is needed too. */
  readonly allowEdit = input(false);

  private readonly panels = inject(PanelService);
  private readonly modals = inject(BeneficiaryModalService);
  private readonly reports = inject(ReportService);
  private readonly registration = inject(RegistrationService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly countries = inject(Store).selectSignal(getCountries);
  /**
   * Null means that no other client is being viewed. Otherwise the id is passed on as a string.
   */
  private readonly userId = computed(() => (this.overrideUser() ? `${this.overrideUser()!.id}` : null));
  /**
   * Clients may edit regardless of the allowEdit input, which matters only for operators: with
   * isAdmin true and allowEdit false the result is false, with isAdmin false it is true. The row
   * menu and the details panel both use this object, so they agree on what is allowed.
   */
  private readonly viewOptions = computed(() => ({
    owner: ownerOf(this.overrideUser()),
    allowEdit: !this.isAdmin() || this.allowEdit(),
    isAdmin: this.isAdmin(),
  }));
  /**
   * Passes a function and not the value, so the actions see the inputs as they are at the time of
   * use.
   */
  private readonly actions = new BeneficiaryActions(() => this.viewOptions());

  /**
   * The callback uses isSelfAccount, which is assigned further down, so it can't run while the
   * fields are still being initialized.
   */
  protected readonly newAccountObstacle = companyPaymentObstacle('newRecipient', 'New accounts', () => ({
    isSelfAccount: this.isSelfAccount(),
  }));
  protected readonly canAdd = inject(AppDataService).checkIfPermissionExist(CorePermission.addBeneficiaryAccount);
  protected readonly isSelfAccount = computed(() => this.entityName() === 'account');
  /**
   * Takes the signals themselves, not their values. Both have to be declared above this line, or
   * undefined would be passed.
   */
  protected readonly filters = new BeneficiaryFilters(this.isSelfAccount, this.userId);
  protected readonly list = this.filters.list;
  /** `null` until the first response for the current search. */
  protected readonly rows = computed(() =>
    this.list().loadedQuery ? (this.list().items as BeneficiaryAccount[]) : null,
  );
  /** If loading fails, rows of a different query are replaced by the error, as they'd be taken for the result. */
  protected readonly failed = computed(() => this.filters.isOutdated() && this.list().error);
  /**
   * What is in the search field. It becomes the filters' query only once search accepts it.
   */
  protected readonly searchText = signal('');
  protected readonly pageSizes = [10, 25, 50].map((value) => ({ value }));
  protected readonly nameOf = nameOf;
  protected readonly approvalOf = approvalOf;

  constructor() {
    // The callback ignores the text it could be given, since search reads the signal itself.
    onSearch(this.searchText, () => this.search());
  }

  ngOnInit(): void {
    this.registration.getCountryISOCodes();
    // The required entityName can be read from here on, but not in the constructor. An operator's
    // first load goes through refresh and is tracked as one.
    if (this.isAdmin()) this.refresh();
    else this.filters.load();
  }

  protected refresh(): void {
    this.trackGA(GA_CATEGORY.REFRESH_BENEFICIARY);
    this.filters.refresh();
  }

  /** Searches need at least three characters. */
  protected search(): void {
    // Outer spaces don't count, so " ab " has two characters and is too short.
    const text = this.searchText().trim();
    const isNew = text !== this.filters.searchQuery();
    // "ab" leaves the list unchanged, "abc" starts a search and an empty text removes the search.
    // Text equal to the applied query is dropped, which avoids a second request for the same rows.
    if (isNew && (!text || text.length > 2)) this.filters.setSearchQuery(text);
  }

  protected clearSearch(): void {
    // Must be set before the call, as search reads its text from this signal.
    this.searchText.set('');
    this.search();
  }

  protected onPageChange(page: number): void {
    this.trackGA(GA_CATEGORY.PAGE_CHANGE);
    this.filters.setPage(page);
  }

  protected pageSizeChanged(size: number): void {
    this.trackGA(GA_CATEGORY.PAGE_SIZE_CHANGE);
    this.filters.setPageSize(size);
  }

  protected updateSelectedBeneficiary(account: BeneficiaryAccount): void {
    this.trackGA(GA_CATEGORY.BENEFICIARY_OPTIONS_SIDE_PANEL, GA_EVENTS.OPEN);
    // The import sits inside a function, so the code of the details component isn't requested
    // until the panel calls it.
    const load = () => lazy(import('./view-beneficiary.component')).then((m) => m.ViewBeneficiaryComponent);
    // The options are spread into separate inputs: owner, allowEdit and isAdmin. They are the
    // values at the time of the click.
    this.panels.open(load, { inputs: { account, ...this.viewOptions() } });
  }

  protected addBeneficiary(): void {
    this.trackGA(GA_CATEGORY.ADD_BENEFICIARY);
    this.modals.show({ entityName: this.entityName(), owner: this.viewOptions().owner });
  }

  protected export(): void {
    this.trackGA(GA_CATEGORY.EXPORT_BENEFICIARY);
    // Uses the applied search and not the typed text. With "ab" typed after a search for "abc",
    // the report still covers "abc", like the list on the page.
    const whereQueryFilters = { searchQuery: this.filters.searchQuery() };
    this.reports.request('Recipient Report', this.userId(), { whereQueryFilters });
  }

  protected menuOf(account: BeneficiaryAccount): BrioMenuEntry[] {
    // Payments come first, then editing and deleting. Both parts have already been through the
    // account's rules.
    return [...this.actions.paymentEntries(account), ...this.actions.changeEntries(account)];
  }

  protected countryOf({ country, beneficiaryCountryCode }: BeneficiaryAccount): string | undefined {
    // A country on the account itself wins. The lookup by code is the fallback and gives undefined
    // if the code isn't among the loaded countries.
    return country ?? this.countries().find(([, code]) => code === beneficiaryCountryCode)?.[0];
  }

  private trackGA(category: string, event: string = GA_EVENTS.CLICK): void {
    this.analytics.trackEvent(category, event, GA_LABEL.BENEFICIARY);
  }
}

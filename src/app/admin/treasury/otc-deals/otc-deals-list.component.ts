/*
 * Shows the OTC deals held in the store and turns the admin's choices into one `DealFilter`, which
 * it emits for the parent to fetch. The dropdowns, the search and the client suggestions all end
 * in `updateFilter`, which merges their change into the current filter and emits the result. The
 * deals aren't requested here: `rows` reads them from the store once the page passed in has rows.
 * Typed text goes through `search`, which filters by reference or looks up companies, and a
 * request counter discards answers that arrive too late. Details of a deal and the form for a new
 * one open as panels whose code is imported on demand.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { moneyText } from '@app/core/format/amount';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { onSearch } from '@app/core/lists/on.search';
import type { RowsPage } from '@app/core/lists/rows.page';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import type { Company } from '@app/core/session/company';
import { OnboardingModalService } from '@app/admin/clients/onboarding.modal.service';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { currencyCodeOption } from '@app/domain/currencies/currency.option';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { breakString, dealRate } from '@app/domain/marketplace/deal.text';
import { outcomeOf } from '@app/domain/history/outcome';
import { OTC_FEATURE, type OtcDeal, type OtcDealStatus, type OtcState } from '@app/domain/marketplace/otc.state';
import { AdminService } from '@app/domain/people/admin.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import {
  type DealFilter,
  type SettlementChoice,
  type Side,
  noFilter,
  isPaid,
  settlementDateStatus,
  settlementDay,
  settlementFilter,
  hasFallenThrough,
} from './deal.rules';

const statuses: { name: string; value: 'all' | OtcDealStatus }[] = [
  { name: 'All', value: 'all' },
  { name: 'Awaiting Client Response', value: 'awaitingClientResponse' },
  { name: 'Client Accepted', value: 'clientAccepted' },
  { name: 'Client Rejected', value: 'clientRejected' },
  { name: 'Expired', value: 'expired' },
  { name: 'Inward SettlementDone', value: 'inwardSettlementDone' },
  { name: 'Outward SettlementDone', value: 'outwardSettlementDone' },
  { name: 'Settled', value: 'settled' },
];
const settlements: { name: string; value: SettlementChoice }[] = [
  { name: 'All', value: 'all' },
  { name: 'Paid', value: 'paid' },
  { name: 'Due', value: 'due' },
  { name: 'Not Paid', value: 'notPaid' },
];
const badges: Record<string, string> = { Paid: 'success', Due: 'info', 'Not Paid': 'warning' };
/**
 * Applies to client names only. An empty text or a reference is handled in `search` before this
 * length is checked.
 */
const MIN_SEARCH_LENGTH = 3;

/** The deals of all clients, with search and filters. */
@Component({
  selector: 'v-otc-deals-list',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioButtonDirective,
    BrioColumnDirective,
    BrioFilterComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    BrioTableComponent,
    FormatDatePipe,
    ListPagesComponent,
  ],
  host: { class: 'flex flex-col' },
  templateUrl: './otc-deals-list.component.html',
})
export class OtcDealsListComponent {
  readonly page = input.required<RowsPage<OtcDeal>>();
  readonly areNamesLoading = input(false);
  /** Requests the list again with this filter. */
  readonly refreshEvent = output<DealFilter>();

  private readonly admin = inject(AdminService);
  private readonly clients = inject(OnboardingModalService);
  private readonly loader = inject(LoaderService);
  private readonly panels = inject(PanelService);
  private readonly toaster = inject(ToasterService);
  private readonly store = inject(Store);
  /**
   * The cast tells the compiler what the store holds under this key. Nothing checks it at run
   * time.
   */
  private readonly slice = this.store.selectSignal((state) => (state as Record<string, OtcState>)[OTC_FEATURE]);
  protected readonly writeOtcDeal = inject(AppDataService).checkIfPermissionExist(CorePermission.writeOtc);

  /** Waits for the page to load, as the store may still have rows from an earlier visit. */
  protected readonly rows = computed(() => this.page().rows() && this.slice().items);
  protected readonly filter = signal<DealFilter>(noFilter);
  /**
   * Compares by identity, so a copy of `noFilter` with equal fields would count as filtered.
   * `updateFilter` therefore puts back the `noFilter` object itself once every field has its
   * default value.
   */
  protected readonly isFiltered = computed(() => this.filter() !== noFilter);
  /** `status`, `inward` and `outward` all filter by status, so only the last one changed applies and the others are reset. */
  protected readonly status = signal<'all' | OtcDealStatus>('all');
  protected readonly inward = signal<SettlementChoice>('all');
  protected readonly outward = signal<SettlementChoice>('all');

  /**
   * The text in the search box. `selectedCompany` and `clear` write it too, so `search` has to
   * cope with text that nobody typed.
   */
  protected readonly searchQuery = signal('');
  /**
   * `null` means there is nothing to show, whereas an empty array means that a search ran and
   * found nobody.
   */
  protected readonly searchedCompany = signal<Company[] | null>(null);
  protected readonly maxResults = 50;
  /** The name of the selected client, as it appears in the search box. */
  private selectedClientName = '';
  /**
   * Raised by each new search and by `hideSuggestions`. An answer counts only if the number is
   * still the one its request was given.
   */
  private latestRequest = 0;
  private readonly hasLeftPage = watchPageLeave();

  private readonly currencies = this.store.selectSignal(getCurrencyData);
  protected readonly currencyOptions = computed(() => this.currencies().map(currencyCodeOption));
  protected readonly otcStatusList = statuses;
  protected readonly settlements = settlements;
  protected readonly pnlRecordedItems = [
    { name: 'Yes', value: true },
    { name: 'No', value: false },
  ];
  protected readonly sides: Side[] = ['inward', 'outward'];
  protected readonly badges = badges;
  protected readonly breakString = breakString;
  protected readonly outcomeOf = outcomeOf;
  protected readonly dealRate = dealRate;
  protected readonly moneyText = moneyText;
  protected readonly rateFigure = rateFigure;

  constructor() {
    void inject(WalletService).getCurrencies();
    // The result isn't awaited, which works because `search` catches a failed lookup itself.
    onSearch(this.searchQuery, (text) => void this.search(text.trim()));
  }

  protected onDealStatusChange(status: 'all' | OtcDealStatus): void {
    this.showSelected({ status });
    // The fields for a settlement choice of 'all' are spread first and `status` comes last, so the
    // chosen status wins if both set it. In the reverse order, `settlementFilter` could overwrite
    // the choice.
    this.updateFilter({ ...settlementFilter('inward', 'all'), status });
  }

  protected onSettlementChange(side: Side, choice: SettlementChoice): void {
    // The side becomes the key: for 'outward' and 'due' this passes `{ outward: 'due' }`, which
    // puts the status and the inward choice back to 'all'.
    this.showSelected({ [side]: choice });
    this.updateFilter(settlementFilter(side, choice));
  }

  /**
   * Fields missing from the change keep their value, so a selected client stays in the filter when
   * the status changes. It emits on every call, even if the filter is the same as before, so
   * callers that want to avoid a needless request have to compare first.
   */
  protected updateFilter(change: Partial<DealFilter>): void {
    const filter = { ...this.filter(), ...change };
    // Goes through the fields of `noFilter` and compares with `===`, so its values have to be
    // primitives or shared references for a match.
    const isEmpty = Object.entries(noFilter).every(([name, value]) => filter[name as keyof DealFilter] === value);
    this.filter.set(isEmpty ? noFilter : filter);
    this.refreshEvent.emit(this.filter());
  }

  /**
   * Passing `noFilter` as the change overwrites every field it has, including the client and the
   * reference that other changes would keep.
   */
  protected clear(): void {
    this.showSelected({});
    this.searchQuery.set('');
    this.hideSuggestions();
    this.updateFilter(noFilter);
  }

  /** Searches for a deal's reference, or otherwise for clients to select from. */
  protected async search(text: string): Promise<void> {
    // Selecting a client writes the name into the search box, which must not start another search
    // for that name. Empty text always goes on, so that emptying the box also removes the filter.
    if (text === this.selectedClientName && text) return;
    // Counted before any early return, so even a text that is too short makes the answer to an
    // earlier one outdated.
    const requestNumber = ++this.latestRequest;
    // Matches in upper or lower case and needs the hyphen: 'TC-12' and 'tc-' filter by reference,
    // while 'tcx' is looked up as a client.
    if (!text || /^tc-/i.test(text)) {
      this.hideSuggestions();
      const [referenceId, { referenceId: previousId, companyId }] = [text || null, this.filter()];
      // Emits only if the filter would really change. Reference and client replace each other:
      // typing 'TC-7' while client '12' is selected gives `referenceId: 'TC-7'` and `companyId:
      // null`.
      if (referenceId !== previousId || companyId) this.updateFilter({ referenceId, companyId: null });
      return;
    }
    // That nobody was found only applies to the previous text.
    if (!this.searchedCompany()?.length) this.searchedCompany.set(null);
    // Companies found for a longer text stay listed while the text is too short for a new request.
    if (text.length < MIN_SEARCH_LENGTH) return;
    const query = { customPageSize: this.maxResults, page: 1, searchQuery: text };
    // A failed lookup becomes `null` and leaves the suggestions as they are, without a message.
    const response = await firstValueFrom(this.admin.getRegisteredCompanies(query)).catch(() => null);
    // The answer is dropped if a newer search or `hideSuggestions` has raised the counter in the
    // meantime. Otherwise a slow answer could replace the suggestions for newer text.
    if (response && requestNumber === this.latestRequest) this.searchedCompany.set([...response.items]);
  }

  protected selectedCompany({ id, companyName = '' }: Company): void {
    // Stored before the name goes into the search box, so that `search` can recognise the text as
    // the selection and ignore it.
    this.selectedClientName = companyName;
    this.searchQuery.set(companyName);
    this.searchedCompany.set(null);
    // The id becomes a string for the filter, and a reference typed earlier is dropped because it
    // would narrow the client's deals further.
    this.updateFilter({ companyId: `${id}`, referenceId: null });
  }

  /** Deals that ended without being settled have no payment status. */
  protected settlementOf(deal: OtcDeal, side: Side) {
    // The side forms the property name, so 'inward' reads `inwardSettlementTime`. Without a
    // settlement time the date is `undefined`, and the helpers below receive it like that.
    const date = deal[`${side}SettlementTime`]?.date;
    return {
      day: settlementDay(date),
      status: hasFallenThrough(deal) ? null : settlementDateStatus(date, isPaid(deal, side)),
    };
  }

  protected showCreateDealModal(): void {
    // The import sits inside the function, so the form's code is requested when `load` is called
    // and not together with the list.
    const load = () => lazy(import('./otc-deals-create.component')).then((m) => m.OtcDealsCreateComponent);
    this.panels.open(load);
  }

  protected showOtdDealInfoModal(otcDealData: OtcDeal): void {
    const load = () => lazy(import('./otc-deal-info.component')).then((m) => m.OtcDealInfoComponent);
    this.panels.open(load, { size: 'md', inputs: { otcDealData } });
  }

  /** A deal only has its company, but the client's review is opened by user id. */
  protected async routeUser({ companyReference }: OtcDeal): Promise<void> {
    this.loader.setBusy();
    try {
      const { result } = await firstValueFrom(this.admin.getClientByReference(`${companyReference}`));
      // The admin may have gone to another page during the lookup, and the client's review
      // shouldn't open on top of that one.
      if (!this.hasLeftPage()) await this.clients.showSingleClient(`${result.id}`);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      // Runs after success, failure and leaving the page alike, so each `setBusy` has its
      // counterpart.
      this.loader.unsetBusy();
    }
  }

  /**
   * Sets what the three dropdowns show, without touching the filter. A choice that isn't passed
   * goes back to 'all', so `{}` resets all three. Callers update the filter separately.
   */
  private showSelected(selected: {
    status?: 'all' | OtcDealStatus;
    inward?: SettlementChoice;
    outward?: SettlementChoice;
  }): void {
    this.status.set(selected.status ?? 'all');
    this.inward.set(selected.inward ?? 'all');
    this.outward.set(selected.outward ?? 'all');
  }

  private hideSuggestions(): void {
    // Makes the answer to a running lookup outdated. Without this, the suggestions could reappear
    // after they were hidden.
    this.latestRequest++;
    // Once the name is forgotten, typing it again starts a normal search.
    this.selectedClientName = '';
    this.searchedCompany.set(null);
  }
}

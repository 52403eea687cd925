/*
 * Draws the controls above a list of wallet requests and turns their use into calls on the
 * `TransferRequestFilters` object that it is given. That object owns the parameters, and the
 * controls read them back through `params`, so a status set from the table's empty message shows
 * here too. The text in the search box is kept here, because typing alone sends no query; `search`
 * moves it into the parameters. The parent calls `pills`, `isFiltered` and `clear` through a
 * template reference.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';

import { today } from '@brio/now';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { currencyOption } from '@app/domain/currencies/currency.option';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { type RequestParams, type TransferRequestFilters, reportOf } from './transfer.request.filters';

/**
 * Compared with the trimmed length. Empty text is exempt, since it removes the search.
 */
const MIN_SEARCH_LENGTH = 3;
/**
 * Each `value` goes to the back end unchanged as the `state` parameter. The entry for all states
 * is added in `pills`, where it depends on the list.
 */
const states = [
  { name: 'Requested', value: 'requested' },
  { name: 'Disputed', value: 'disputed' },
  { name: 'Completed', value: 'completed' },
  { name: 'Refunded', value: 'refunded' },
  { name: 'Archived', value: 'archived' },
  { name: 'Assigned', value: 'assignedToMe' },
  { name: 'Scheduled', value: 'scheduled' },
];

/** The search, filters and export of a list of wallet requests. */
@Component({
  selector: 'app-transfer-request-filters',
  imports: [
    BrioButtonComponent,
    BrioDateFilterComponent,
    BrioFilterComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPillsComponent,
  ],
  host: { class: 'flex flex-col gap-3 px-gutter py-3' },
  template: `
    <div class="flex items-center gap-3">
      <br-pills
        class="mr-auto -ml-3"
        label="Status"
        [options]="pills()"
        [value]="params().state"
        (onChange)="transferRequest().applyFilters({ state: $event.value })"
      />
      <br-icon-button label="Refresh" icon="refresh" (onClick)="transferRequest().show(1)" />
      <br-button
        class="shrink-0 max-md:hidden"
        variant="secondary"
        icon="download"
        label="Export"
        (onClick)="exportAsCSV()"
      />
      <br-icon-button class="md:hidden" label="Export" icon="download" (onClick)="exportAsCSV()" />
    </div>
    <div class="-m-1 br-filters p-1">
      <form class="w-72 shrink-0" role="search" (submit)="$event.preventDefault(); search()">
        <br-input
          hideLabel
          type="search"
          label="Search requests"
          placeholder="Reference, client or amount"
          [value]="text()"
          (valueChange)="onSearchInput($event)"
        />
      </form>
      @if (text().trim() && text() !== params().searchQuery) {
        <br-button class="shrink-0" variant="secondary" label="Search" (onClick)="search()" />
      }
      @if (initialParams().type === 'add-funds') {
        <br-filter
          label="Type"
          [options]="transactionTypes"
          [value]="params().transactionType"
          (valueChange)="transferRequest().applyFilters({ transactionType: $event })"
        />
      }
      <br-filter
        multiple
        label="Currency"
        [options]="currencyOptions()"
        [value]="params().currencyId"
        (valueChange)="transferRequest().applyFilters({ currencyId: $event })"
      />
      <br-date-filter
        label="Date"
        [max]="today()"
        [value]="params().days"
        (valueChange)="transferRequest().applyFilters({ days: $event })"
      />
    </div>
  `,
})
export class TransferRequestFiltersComponent {
  readonly transferRequest = input.required<TransferRequestFilters>();
  /** The filters that the list starts with. */
  readonly initialParams = input.required<RequestParams>();
  /**
   * Seeds the search box without filtering anything until the operator submits it.
   */
  readonly searchQuery = input('');

  private readonly panels = inject(SharedPanels);
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  protected readonly params = computed(() => this.transferRequest().requestParams());
  /**
   * Typing overwrites it, and a new `searchQuery` input resets it.
   */
  protected readonly text = linkedSignal(() => this.searchQuery());
  protected readonly today = today;
  /**
   * "All" is offered only where the list starts without a status: wallet-to-wallet gets eight
   * pills, add-funds starts with `requested` and gets seven. The list holds one status at a time,
   * so its count can be shown on the selected pill alone.
   */
  readonly pills = computed(() =>
    [...(this.initialParams().state ? [] : [{ name: 'All', value: '' }]), ...states].map((state) => ({
      ...state,
      badge: state.value === this.params().state ? this.transferRequest().count() : undefined,
    })),
  );
  /**
   * Offered for add-funds only. `listOf` puts these four types in that list, as `listByType` has
   * no entry for them.
   */
  protected readonly transactionTypes = [
    { name: 'Account To Wallet', value: 'account_to_wallet' },
    { name: 'IBAN To Wallet', value: 'iban_to_wallet' },
    { name: 'Card To Wallet', value: 'card_to_wallet' },
    { name: 'Bank Account To Wallet', value: 'bank_account_to_wallet' },
  ];
  protected readonly currencyOptions = computed(() => this.currencies().map(currencyOption));
  /**
   * Status and type don't count as filters, as they say which list is open. A date range counts
   * once it has a start.
   */
  readonly isFiltered = computed(() => {
    const { searchQuery, days, currencyId, transactionType } = this.params();
    return !!(searchQuery || days.from || currencyId.length || transactionType);
  });

  constructor() {
    // The result isn't used here: the options come from the store through `currencies`.
    void inject(WalletService).getCurrencies();
  }

  protected onSearchInput(text: string): void {
    this.text.set(text);
    // Emptying the box removes an applied search at once, without a submit. `text` has to be set
    // first, because `search` reads it.
    if (!text && this.params().searchQuery) this.search();
  }

  /** Text of one or two characters doesn't change the search. */
  protected search(): void {
    // "ab" and " ab " both trim to two characters and give an empty change, "abc" is applied, and
    // blanks alone give ''. Text that is long enough is sent as typed, with its outer spaces. Even
    // an empty change restarts the list from page 1.
    const text = this.text();
    const length = text.trim().length;
    this.transferRequest().applyFilters(
      length && length < MIN_SEARCH_LENGTH ? {} : { searchQuery: length ? text : '' },
    );
  }

  /** Keeps the status, which is the list that the operator is in. */
  clear(): void {
    // Clearing the parameters doesn't touch the box, which follows the input and typing only.
    this.text.set('');
    // `state` must come after the spread, or the initial status would win. With `disputed` and
    // currencies 1 and 3 chosen, the currencies go and `disputed` stays.
    this.transferRequest().applyFilters({ ...this.initialParams(), state: this.params().state });
  }

  /**
   * Built from the applied parameters, so text still waiting in the box isn't part of the report.
   */
  protected exportAsCSV(): void {
    const inputs = { reportPayload: reportOf(this.params()), isCustomizable: true };
    this.panels.open('ReportGenerationModalComponent', { inputs });
  }
}

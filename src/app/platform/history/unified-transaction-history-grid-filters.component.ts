/*
 * Collects search text, dates, currency, type and amounts in signals and emits them together as
 * one payload. A change of date, currency or type emits at once, and the search text goes through
 * onSearch. Amounts take a longer path: the fields fill minAmount and maxAmount, and emitFilters
 * copies them to appliedRange if they are valid. Payloads read appliedRange, so half-typed amounts
 * never reach the list through another filter.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { endOfDay, endOfMonth, startOfDay, startOfMonth, subMonths } from 'date-fns';

import type { Currency } from '@app/domain/currencies/currency';
import type { THFilters } from '@app/domain/history/unified.history';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { nameOfCurrency } from '@app/domain/currencies/currency.name';
import { onSearch } from '@app/core/lists/on.search';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import { type BrioDateRange, defaultPresets } from '@brio/date-range.component';
import { BrioFilterCardComponent } from '@brio/filter-card.component';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioInputComponent } from '@brio/input.component';
import { today } from '@brio/now';

/**
 * The ranges are functions so that today is read when a preset is used, not when the module loads.
 */
const lastYear = () => ({ from: subMonths(today(), 12), to: today() });
const lastMonth = () => {
  // subMonths stops at the last day of a shorter month: 31 March becomes 28 or 29 February, so the
  // range is still February.
  const day = subMonths(today(), 1);
  // endOfMonth gives the last millisecond of the month. startOfDay takes it back to midnight, so
  // both ends are plain days; emitOtherFilters extends the end again.
  return { from: startOfMonth(day), to: startOfDay(endOfMonth(day)) };
};
/**
 * The name has to match a preset in defaultPresets, because the class calls range() on the result
 * as soon as it is created.
 */
const defaultPreset = defaultPresets.find(({ name }) => name === 'This Month')!;
const presets = [
  ...defaultPresets,
  { name: 'Last Month', range: lastMonth },
  { name: 'Last 12 Months', range: lastYear },
];

/** Filters for the list of transactions, apart from the status. */
@Component({
  selector: 'v-unified-transaction-history-grid-filters',
  imports: [
    BrioButtonDirective,
    BrioDateFilterComponent,
    BrioFilterCardComponent,
    BrioFilterComponent,
    BrioInputComponent,
  ],
  host: { class: 'contents' },
  template: `
    <br-input
      class="w-48 shrink-0 xl:w-64"
      hideLabel
      label="Search transactions"
      type="search"
      placeholder="Name or reference"
      [(value)]="searchTerm"
    />
    <br-date-filter
      label="Date"
      placeholder="last 30 days"
      [presets]="presets"
      [defaultRange]="defaultRange"
      [value]="dateRange()"
      (valueChange)="dateRange.set($event); emitOtherFilters()"
    />
    <br-filter
      label="Currency"
      [options]="currencies()"
      [value]="activeCurrency()"
      (valueChange)="onCurrencySelect($event)"
    />
    <br-filter
      label="Type"
      [options]="typeOptions()"
      [value]="currentSelectedType()"
      (valueChange)="currentSelectedType.set($event); emitOtherFilters()"
    />
    <br-filter-card label="Amount" [text]="amountText()" (cleared)="clearAmounts()">
      <form class="flex w-72 max-w-full flex-col gap-4" (submit)="$event.preventDefault(); emitFilters()">
        <div class="grid grid-cols-2 gap-3">
          <br-input label="From" [figure]="2" [(value)]="minAmount" />
          <br-input label="To" [figure]="2" [(value)]="maxAmount" />
        </div>
        @if (isReversed()) {
          <p class="text-sm text-error" role="alert">The first amount is above the second.</p>
        }
        <button brButton variant="secondary" class="self-start">Show</button>
      </form>
    </br-filter-card>
  `,
})
export class UnifiedTransactionHistoryGridFiltersComponent {
  /** The transaction types to choose from. */
  readonly types = input.required<readonly string[]>();
  /**
   * Carries the full set of filters each time, so a listener can replace what it had.
   */
  readonly filterPayload = output<THFilters>();

  private readonly currencyData = inject(Store).selectSignal(getCurrencyData);

  protected readonly presets = presets;
  protected readonly defaultRange = defaultPreset.range();
  protected readonly searchTerm = signal('');
  protected readonly dateRange = signal<BrioDateRange>({ from: null, to: null });
  protected readonly activeCurrency = signal<Currency | null>(null);
  protected readonly currentSelectedType = signal<string | null>(null);
  protected readonly minAmount = signal<number | null>(null);
  protected readonly maxAmount = signal<number | null>(null);

  protected readonly currencies = computed(() =>
    this.currencyData().map((value) => ({ name: value.currencyName, detail: nameOfCurrency(value), value })),
  );
  protected readonly typeOptions = computed(() => this.types().map((value) => ({ name: value, value })));
  /**
   * Zero and NaN become null here, which means no limit. A first amount of 0 is thus the same as
   * an empty field.
   */
  private readonly amountRange = computed(() => ({ from: this.minAmount() || null, to: this.maxAmount() || null }));
  protected readonly isReversed = computed(() => {
    const { from, to } = this.amountRange();
    // Both ends must be set for the check to apply. Equal amounts pass: 1000 to 1000 is a valid
    // range.
    return !!from && !!to && from > to;
  });
  /** The range applied to the list. The fields may contain amounts that aren't applied yet. */
  private readonly appliedRange = signal(this.amountRange());
  /**
   * Built from the applied range, so the card's text doesn't change during typing. With 1000 and
   * null it reads "from 1000", with null and 3000 "up to 3000".
   */
  protected readonly amountText = computed(() => {
    const { from, to } = this.appliedRange();
    if (from == null && to == null) return '';
    return to == null ? `from ${from}` : from == null ? `up to ${to}` : `${from} to ${to}`;
  });

  constructor() {
    void inject(WalletService).getCurrencies();
    onSearch(this.searchTerm, () => this.emitOtherFilters());
  }

  /** Applies the typed amounts too. */
  emitFilters(): void {
    // NaN is tested on the fields themselves, because amountRange has already turned it into null
    // and would apply it as no limit. A refused range leaves the applied one in place.
    if (this.isReversed() || Number.isNaN(this.minAmount()) || Number.isNaN(this.maxAmount())) return;
    // Has to come before the emit, which reads appliedRange.
    this.appliedRange.set(this.amountRange());
    this.emitOtherFilters();
  }

  /** Leaves out amounts that were typed but not applied. */
  protected emitOtherFilters(): void {
    // The end date is moved to the last millisecond of its day, so that transactions later on that
    // day are included. An open end stays null.
    const { from, to } = this.dateRange();
    this.filterPayload.emit({
      searchTerm: this.searchTerm(),
      currency: this.activeCurrency(),
      dateRange: { from, to: to && endOfDay(to) },
      amountRange: this.appliedRange(),
      types: this.currentSelectedType() ? [this.currentSelectedType()!] : '',
    });
  }

  /** Keeps the search text and the other filters. */
  searchYear(): void {
    this.dateRange.set(lastYear());
    this.emitOtherFilters();
  }

  /**
   * clearAmounts comes last because it emits: by then the other signals are reset, and the payload
   * holds no old choice.
   */
  clear(): void {
    this.searchTerm.set('');
    this.dateRange.set({ from: null, to: null });
    this.activeCurrency.set(null);
    this.currentSelectedType.set(null);
    this.clearAmounts();
  }

  /**
   * Null passes both checks in emitFilters, so clearing is applied even if the typed range was
   * reversed.
   */
  protected clearAmounts(): void {
    this.minAmount.set(null);
    this.maxAmount.set(null);
    this.emitFilters();
  }

  protected onCurrencySelect(currency: Currency | null): void {
    this.activeCurrency.set(currency);
    this.emitOtherFilters();
  }
}

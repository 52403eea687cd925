/*
 * Shows transfer tables, the states a table can be in, a filter bar and pagination, all fed from
 * six fixed rows and local signals. A sort chosen in the first table lands in the sort signal, and
 * sorted() then computes a fresh row order for that table. The compact table beside it gets the
 * plain sample order and has no sort binding. The filter and paging signals only hold what their
 * own controls show, since sorted() reads none of them and the rows stay the same whatever is
 * picked.
 */
import { Component, computed, signal } from '@angular/core';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import type { BrioDateRange } from '@brio/date-range.component';
import { BrioFilterCardComponent } from '@brio/filter-card.component';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioSort, BrioTableComponent } from '@brio/table.component';
import { currencies } from './samples';

/**
 * Fields other than id are display text, dates and amounts included, so cells print them as they
 * stand and sorting has to work on strings. The badge value becomes the end of a class name, for
 * example 'warning' gives br-badge-warning, so it has to match an existing badge style.
 */
interface Transfer {
  id: number;
  date: string;
  name: string;
  note: string;
  status: string;
  badge: string;
  amount: string;
  code: string;
}

/**
 * Each tuple is read by position, so its values must keep the order of the destructuring below.
 * All seven are strings, which means the compiler would not notice two of them swapped. The id is
 * the index in this list, 0 for Oakline up to 5 for Marlow, and so doubles as the record of the
 * original order.
 */
const transfers: Transfer[] = [
  ['12 Jun 2026', 'Oakline Packaging GmbH', 'Order OL-7734', 'Needs approval', 'warning', '6,480.50', 'EUR'],
  ['11 Jun 2026', 'Payroll, June', '34 recipients', 'In progress', 'info', '48,912.00', 'GBP'],
  ['10 Jun 2026', 'Tallow & Finch Studio', 'Retainer, June', 'Returned', 'error', '2,400.00', 'GBP'],
  ['09 Jun 2026', 'Nordhavn Textiles AB', 'Invoice 20587', 'Completed', 'success', '126,300.00', 'SEK'],
  ['09 Jun 2026', 'Kestrel Retail Group', 'Payment link PL-0192', 'Completed', 'success', '3,975.00', 'GBP'],
  ['08 Jun 2026', 'Marlow Freight Sp. z o.o.', 'Waybill 55-1208', 'Cancelled', 'error', '41,870.90', 'PLN'],
].map(([date, name, note, status, badge, amount, code], id) => ({ id, date, name, note, status, badge, amount, code }));

/** Tables in each state, and pagination. */
@Component({
  selector: 'sheet-tables',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioColumnDirective,
    BrioDateFilterComponent,
    BrioFilterCardComponent,
    BrioFilterComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPaginationComponent,
    BrioRowMenuDirective,
    BrioStateComponent,
    BrioTableComponent,
  ],
  template: `
    <h2 class="mb-6 text-xl font-black">Tables</h2>
    <div class="grid gap-8 xl:grid-cols-[1.32fr_1fr]">
      <div>
        <br-table
          label="Transfers"
          selectable
          [rows]="sorted()"
          [filtered]="false"
          [(selected)]="selected"
          [(sort)]="sort"
          (opened)="openedName.set($event.name)"
        >
          <br-button chosenActions label="Approve" variant="quiet" size="sm" />
          <br-button chosenActions label="Export" variant="quiet" size="sm" />
          <ng-template brColumn="Date" sortKey="date" [of]="rows" let-row>{{ row.date }}</ng-template>
          <ng-template brColumn="Recipient" sortKey="name" phone="title" [of]="rows" let-row>
            <span class="font-bold">{{ row.name }}</span>
            <span class="block text-sm text-ink-soft max-md:hidden">{{ row.note }}</span>
          </ng-template>
          <ng-template brColumn="Status" [of]="rows" let-row>
            <span class="br-badge" [class]="'br-badge-' + row.badge">{{ row.status }}</span>
          </ng-template>
          <ng-template brColumn="Amount" align="amount" sortKey="amount" [of]="rows" let-row>
            <br-amount [text]="row.amount" [code]="row.code" />
          </ng-template>
          <ng-template brRowMenu [of]="rows" let-row>
            <br-icon-button size="sm" icon="more_vert" [label]="'More for ' + row.name" />
          </ng-template>
        </br-table>
        <p class="mt-3 text-sm text-ink-soft" aria-live="polite">Opened: {{ openedName() || 'none' }}</p>
      </div>
      <div data-density="compact">
        <br-table label="Orders" selectable [rows]="rows" [filtered]="false">
          <br-input tableTools hideLabel label="Search" type="search" placeholder="Search" class="w-52" />
          <ng-template brColumn="Date" [of]="rows" let-row>{{ row.date }}</ng-template>
          <ng-template brColumn="Recipient" phone="title" [of]="rows" let-row>
            <span class="font-bold">{{ row.name }}</span>
          </ng-template>
          <ng-template brColumn="Status" [of]="rows" let-row>
            <span class="br-badge" [class]="'br-badge-' + row.badge">{{ row.status }}</span>
          </ng-template>
          <ng-template brColumn="Amount" align="amount" [of]="rows" let-row>
            <br-amount [text]="row.amount" [code]="row.code" />
          </ng-template>
        </br-table>
        <p class="mt-3 text-xs text-ink-faint">Compact density: 36 rows, 32 controls, 13 text</p>
      </div>
    </div>

    <div class="mt-8 grid gap-5 md:grid-cols-2 xl:grid-cols-4">
      <br-table class="rounded-lg border border-line" label="Recipients" [rows]="[]" [filtered]="false">
        <br-state
          whenEmpty
          icon="groups"
          heading="No recipients yet"
          text="Add the businesses you pay, and send in two steps."
        >
          <br-button label="Add recipient" icon="add" />
        </br-state>
      </br-table>
      <br-table class="rounded-lg border border-line" label="Transactions" filtered [rows]="[]" />
      <br-table
        class="rounded-lg border border-line px-4"
        label="Wallets"
        loading
        [placeholderRows]="3"
        [rows]="null"
        [filtered]="false"
      >
        <ng-template brColumn="Wallet" />
        <ng-template brColumn="Account" />
        <ng-template brColumn="Balance" align="amount" />
      </br-table>
      <br-table
        class="rounded-lg border border-line"
        label="Transactions"
        failed="Your money is not affected."
        [rows]="null"
        [filtered]="false"
      />
    </div>

    <h3 class="mt-8 mb-3 text-sm font-bold text-ink-soft">Filters</h3>
    <div class="-m-1 flex items-center gap-2 overflow-x-auto p-1 [scrollbar-width:none]">
      <br-input hideLabel class="w-56 shrink-0" label="Search" type="search" placeholder="Name or reference" />
      <br-date-filter label="Date" [(value)]="days" />
      <br-filter label="Status" [options]="statuses" [(value)]="status" />
      <br-filter label="Currency" multiple searchable [options]="currencies" [(value)]="selectedCurrencies" />
      <br-filter-card label="Amount" [text]="minAmount() && 'from ' + minAmount()" (cleared)="minAmount.set('')">
        <br-input label="From" [(value)]="minAmount" />
      </br-filter-card>
      <br-filter label="Wallet" disabled [options]="[]" />
    </div>

    <h3 class="mt-8 mb-3 text-sm font-bold text-ink-soft">Pages</h3>
    <div class="grid gap-x-12 gap-y-5 xl:grid-cols-2">
      <br-pagination
        label="Pages of transfers"
        [total]="148"
        [page]="page()"
        [pageSize]="size()"
        [pageSizes]="sizes"
        (pageChange)="page.set($event)"
        (pageSizeChange)="size.set($event); page.set(1)"
      />
      <br-pagination
        label="Pages of clients"
        [total]="14800"
        [page]="typedPage()"
        (pageChange)="typedPage.set($event)"
      />
      <br-pagination label="Pages of wallets" [total]="6" [page]="1" />
    </div>
  `,
})
export class TableSectionComponent {
  /**
   * Bound as the data of the compact table, and also passed to [of] in the row templates of both
   * tables, even where the table itself shows sorted().
   */
  protected readonly rows = transfers;
  /**
   * Starts with the Oakline and Payroll rows ticked. These are the same objects the table
   * receives, because sorted() copies the array but not the rows in it.
   */
  protected readonly selected = signal<readonly Transfer[]>(transfers.slice(0, 2));
  /**
   * Newest first at the start, which happens to equal the sample order. Null is allowed and means
   * that no column is sorted.
   */
  protected readonly sort = signal<BrioSort | null>({ key: 'date', descending: true });
  /**
   * Recomputed when the sort signal changes, the only signal it reads.
   */
  protected readonly sorted = computed(() => {
    // Without a sort the rows go by ascending id, which brings back the order of the sample list.
    const { key, descending } = this.sort() ?? { key: 'id', descending: false };
    // Sort keys come from the sortKey attributes in the template, here date, name and amount, and
    // the cast does not check them. A key that is no field of the row would read as 'undefined'
    // for every row, making all of them equal and leaving the order alone.
    const sortValueOf = (row: Transfer) => String(row[key as keyof Transfer]);
    // Sorting works in place, so the copy keeps the shared sample list intact for the compact
    // table. Descending swaps the two operands instead of reversing the result, so ties keep their
    // sample order: Nordhavn stays ahead of Kestrel in both directions, as both are dated 09 Jun
    // 2026. Numeric collation compares runs of digits as numbers, so 9 comes before 12. Dates
    // start with the day, which orders them properly while all samples share one month.
    return [...transfers].sort((a, b) =>
      sortValueOf(descending ? b : a).localeCompare(sortValueOf(descending ? a : b), 'en', { numeric: true }),
    );
  });
  /**
   * Set to the recipient name when a row is opened; while it is empty the line under the table
   * reads 'none'.
   */
  protected readonly openedName = signal('');

  /**
   * Name and value are the same text, so the initial status below must be spelled exactly like one
   * of these.
   */
  protected readonly statuses = ['Completed', 'In progress', 'Returned'].map((name) => ({ name, value: name }));
  protected readonly status = signal<string | null>('Completed');
  protected readonly currencies = currencies;
  /**
   * An array because this filter is marked multiple; empty means no currency is picked.
   */
  protected readonly selectedCurrencies = signal<string[]>([]);
  /**
   * Months count from zero in the Date constructor, so 5 is June and the range runs from 1 to 12
   * June 2026 in local time.
   */
  protected readonly days = signal<BrioDateRange>({ from: new Date(2026, 5, 1), to: new Date(2026, 5, 12) });
  /**
   * Shared by the input inside the card and the card's summary. Typing 500 makes the summary 'from
   * 500', and clearing the card sets the text back to empty, which drops the summary too.
   */
  protected readonly minAmount = signal('');

  /**
   * Goes back to 1 whenever the page size changes, since the old page may no longer exist: 148
   * entries make 15 pages of 10 but only 6 pages of 25.
   */
  protected readonly page = signal(1);
  /**
   * Kept apart from page so that the two paginations move independently.
   */
  protected readonly typedPage = signal(7);
  /**
   * The starting size is one of the choices in sizes.
   */
  protected readonly size = signal(10);
  protected readonly sizes = [5, 10, 15, 20, 25].map((value) => ({ value }));
}

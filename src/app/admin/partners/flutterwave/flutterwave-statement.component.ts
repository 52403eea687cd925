/*
 * Shows one kind of movement, with the differences between kinds supplied by the `statement`
 * input: field names, request, period format and export columns. Dates, currency and status are
 * signals that `filter` turns into request parameters, and changing one restarts the paged list.
 * The download sends the same filter with the statement's own parameters for fetching everything,
 * then builds a CSV file from the statement's columns. Opening a row passes the movement and its
 * statement to a side panel.
 */
import { Component, OnInit, computed, inject, input, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { subDays } from 'date-fns';
import { firstValueFrom } from 'rxjs';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import type { BrioDateRange } from '@brio/date-range.component';
import { BrioFilterComponent } from '@brio/filter.component';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { today } from '@brio/now';
import { amountText } from '@app/core/format/amount';
import { MomentComponent } from '@app/core/format/moment.component';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { UnnumberedPagesComponent, unnumbered } from '@app/core/lists/unnumbered-pages.component';
import { AdminVendorService } from '@app/domain/banks/vendors.service';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { currencyCodeOption } from '@app/domain/currencies/currency.option';
import { CSVUtils } from '@app/domain/exports/csv.utils';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { MovementPanelComponent } from './movement-panel.component';
import { type Movement, type Statement, rowsOf } from './statements';

/**
 * Keys are in upper case because `badgeOf` converts the status before looking it up.
 */
const badges: Record<string, string> = { SUCCESSFUL: 'success', PENDING: 'warning', FAILED: 'error' };

/** Lists one type of movement on the Flutterwave account by period, and downloads the list. */
@Component({
  selector: 'app-flutterwave-statement',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioColumnDirective,
    BrioDateFilterComponent,
    BrioFilterComponent,
    BrioStateComponent,
    BrioTableComponent,
    MomentComponent,
    UnnumberedPagesComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @let rows = page.rows();
    @let fields = statement();
    <div class="flex flex-wrap items-center gap-2 px-gutter py-3">
      <br-date-filter label="Date" [max]="today()" [value]="dateRange()" (valueChange)="onDateChange($event)" />
      <br-filter
        label="Currency"
        [options]="currencies()"
        [value]="currency()"
        (valueChange)="currency.set($event); page.restart()"
      />
      <br-filter
        label="Status"
        [options]="statuses"
        [value]="status()"
        (valueChange)="status.set($event); page.restart()"
      />
      <br-button
        class="ml-auto"
        variant="secondary"
        icon="download"
        label="Download"
        [busy]="download.busy()"
        (onClick)="downloadFile()"
      />
    </div>
    <br-table
      flush
      class="min-h-0 flex-1"
      [label]="fields.heading"
      [rows]="rows"
      [loading]="page.loading()"
      [failed]="page.failure()"
      [filtered]="!!currency() || !!status()"
      (retry)="page.load()"
      (clearFilters)="clear()"
      (opened)="open($event)"
    >
      <ng-template brColumn="Name" phone="title" [of]="rows" let-row>
        <b>{{ row[fields.party] || '-' }}</b>
      </ng-template>
      <ng-template brColumn="Reference" phone="hidden" [of]="rows" let-row>{{
        row[fields.reference] || '-'
      }}</ng-template>
      <ng-template brColumn="Date" phone="note" [of]="rows" let-row
        ><app-moment inLine [at]="$any(row[fields.date])"
      /></ng-template>
      <ng-template brColumn="Status" phone="unusual" [of]="rows" let-row>
        <span [class]="'br-badge br-badge-' + badgeOf(row)">{{ statusOf(row) }}</span>
      </ng-template>
      <ng-template brColumn="Fee" align="amount" phone="hidden" [of]="rows" let-row>
        <br-amount [text]="amountText(row[fields.fee])" [code]="$any(row['currency'])" />
      </ng-template>
      <ng-template brColumn="Amount" align="amount" phone="end" [of]="rows" let-row>
        <br-amount [text]="amountText(row['amount'])" [code]="$any(row['currency'])" />
      </ng-template>
      <br-state
        whenEmpty
        icon="receipt_long"
        [heading]="'No ' + fields.itemLabel + ' in this period'"
        text="Choose other dates to look further back."
      />
    </br-table>
    <app-unnumbered-pages class="border-t border-line px-gutter py-3" [list]="page" />
  `,
})
export class FlutterwaveStatementComponent implements OnInit {
  /**
   * Required, so reading it before Angular has set it throws; that is why the first load waits for
   * `ngOnInit`.
   */
  readonly statement = input.required<Statement>();

  private readonly vendors = inject(AdminVendorService);
  private readonly panels = inject(PanelService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly allCurrencies = inject(Store).selectSignal(getCurrencyData);
  /**
   * Its `busy` signal drives the button's busy state while a download runs.
   */
  protected readonly download = oneAtATime();

  protected readonly today = today;
  /**
   * Computed from the store, so the options fill in once the currencies requested in the
   * constructor arrive.
   */
  protected readonly currencies = computed(() => this.allCurrencies().map(currencyCodeOption));
  protected readonly statuses = [
    { name: 'Success', value: 'SUCCESSFUL' },
    { name: 'Pending', value: 'PENDING' },
    { name: 'Failed', value: 'FAILED' },
  ];
  /**
   * Runs from 30 days ago to today, which is 31 calendar days with both ends counted: on the 31st
   * of a month it starts on the 1st.
   */
  protected readonly dateRange = signal<BrioDateRange>({ from: subDays(today(), 30), to: today() });
  protected readonly currency = signal<string | null>(null);
  protected readonly status = signal<string | null>(null);
  /**
   * The callback reads the statement and the filter signals each time a page is requested, so it
   * needs no rebuilding when they change.
   */
  protected readonly page = unnumbered<Movement>((page) =>
    firstValueFrom(this.statement().list(this.vendors, this.filter(page))),
  );
  protected readonly amountText = amountText;

  constructor() {
    void inject(WalletService).getCurrencies();
  }

  ngOnInit(): void {
    void this.page.load();
  }

  /**
   * Compares without regard to case: 'successful' becomes 'SUCCESSFUL' and shows as 'Success'. A
   * status that isn't among the options is shown as received, and a missing one as '-'.
   */
  protected statusOf({ status }: Movement): string {
    const option = this.statuses.find(({ value }) => value === `${status}`.toUpperCase());
    return option?.name ?? `${status ?? '-'}`;
  }

  /**
   * A status without an entry gets 'secondary'. A missing one becomes the text 'UNDEFINED' or
   * 'NULL' and ends up there too.
   */
  protected badgeOf({ status }: Movement): string {
    return badges[`${status}`.toUpperCase()] ?? 'secondary';
  }

  protected onDateChange(range: BrioDateRange): void {
    this.dateRange.set(range);
    void this.page.restart();
  }

  /**
   * The dates are kept, in line with the table's `filtered` flag, which looks at currency and
   * status alone. Both signals are set before the single restart, so one request carries both
   * changes.
   */
  protected clear(): void {
    this.currency.set(null);
    this.status.set(null);
    void this.page.restart();
  }

  protected open(movement: Movement): void {
    const inputs = { statement: this.statement(), movement };
    // The inputs are the values at the time of the click, so the panel keeps showing this movement
    // if the list is reloaded behind it.
    this.panels.open(async () => MovementPanelComponent, { inputs });
  }

  protected downloadFile(): Promise<void> {
    return this.download.run(async () => {
      // Taken before the request is awaited, so the columns and the file name still match the
      // requested data if the user changes the dates meanwhile.
      const [statement, { from, to }] = [this.statement(), this.dateRange()];
      this.loader.setBusy();
      try {
        // `allEntries` is spread last so that it wins over the filter. On page 3 of the transfers,
        // the filter gives `page: 3` and `allEntries` replaces it with `page: 1`; otherwise the
        // file would be requested from the page on screen.
        const movements = await firstValueFrom(
          statement.list(this.vendors, { ...this.filter(this.page.page()), ...statement.allEntries }),
        );
        // With either end of the range missing, the name carries no period, just as `filter` then
        // sends none.
        const period = from && to ? ` ${from.toDateString()} to ${to.toDateString()}` : '';
        const headers = statement.columns.map(([header]) => header);
        CSVUtils.downloadAsCSV(headers, rowsOf(statement, movements), `${statement.fileName}${period}.csv`);
      } catch (failure) {
        // Caught here so that a failed request or export ends in a message; `finally` then clears
        // the loader in both cases.
        this.toaster.error(messageOf(failure));
      } finally {
        this.loader.unsetBusy();
      }
    });
  }

  /**
   * Builds the parameters shared by the list and the download. An incomplete date range leaves
   * `from` and `to` out altogether, whereas an unchosen currency or status is sent as an empty
   * string.
   */
  private filter(page: number): object {
    const { from, to } = this.dateRange();
    const period = from && to ? this.statement().period(from, to) : {};
    return { ...period, page, currency: this.currency() ?? '', status: this.status() ?? '' };
  }
}

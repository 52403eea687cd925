/*
 * Lists invoices from whatever source implements InvoiceRows, with a date filter, paging, a status
 * badge and a download button. User input goes to the source's methods, and its signals bring back
 * the new rows, so this component keeps no copy of them. Its own state is whether the download
 * links have expired: an effect works that out from the newest row, and a refresh of the source
 * brings new links. A parent can add actions to a row through a template named "more".
 */
import { NgTemplateOutlet, formatDate } from '@angular/common';
import { Component, TemplateRef, contentChild, effect, input, signal } from '@angular/core';

import { now, today } from '@brio/now';
import { moneyText } from '@app/core/format/amount';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { readDate } from '@app/core/format/read.date';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import type { InvoiceRows } from './company.invoices';
import type { Invoice } from './invoices.service';

/** Badges by `isPaid` and `isRefunded`. A refund without a payment has none. */
const statuses: Record<string, { name: string; badgeClass: string }> = {
  'true,true': { name: 'Refunded', badgeClass: 'br-badge-info' },
  'true,false': { name: 'Paid', badgeClass: 'br-badge-success' },
  'false,false': { name: 'Unpaid', badgeClass: 'br-badge-warning' },
};

/** The invoices for a company's plan, each with its file. */
@Component({
  selector: 'app-invoice-list',
  imports: [
    BrioAmountComponent,
    BrioBannerComponent,
    BrioColumnDirective,
    BrioDateFilterComponent,
    BrioIconButtonComponent,
    BrioPaginationComponent,
    BrioRowMenuDirective,
    BrioStateComponent,
    BrioTableComponent,
    FormatDatePipe,
    NgTemplateOutlet,
  ],
  host: { class: 'block' },
  template: `
    <div class="mb-3 flex items-center justify-between gap-2">
      <br-date-filter
        label="Date"
        [max]="today()"
        [value]="filters().days()"
        (valueChange)="filters().setDays($event)"
      />
      <br-icon-button label="Refresh" icon="refresh" (onClick)="filters().refresh()" />
    </div>
    @let state = filters().state();
    @if (downloadIsDisabled() && filters().rows()?.length && !state.loading) {
      <br-banner
        class="mb-3"
        text="The links to these files have expired."
        action="Renew links"
        (onAction)="filters().refresh()"
      />
    }
    <br-table
      label="Invoices"
      [rows]="filters().rows()"
      [loading]="state.loading"
      [placeholderRows]="state.pageSize"
      [failed]="state.error"
      [filtered]="filters().isFiltered()"
      (retry)="filters().refresh()"
      (clearFilters)="filters().setDays()"
    >
      <ng-template brColumn="Month" phone="title" [of]="filters().rows()" let-row>
        <span class="font-bold">{{ getMonthAndYear(row.createdAt) }}</span>
      </ng-template>
      <ng-template brColumn="Invoice" [of]="filters().rows()" let-row>{{ row.id }}</ng-template>
      <ng-template brColumn="Date" phone="hidden" [of]="filters().rows()" let-row>{{
        row.createdAt | formatDate
      }}</ng-template>
      <ng-template brColumn="Status" phone="unusual" [of]="filters().rows()" let-row>
        @if (getStatus(row); as status) {
          <span class="br-badge" [class]="status.badgeClass">{{ status.name }}</span>
        }
      </ng-template>
      <ng-template brColumn="Amount" align="amount" [of]="filters().rows()" let-row>
        <br-amount [text]="moneyText('', row.amount)" [code]="row.currency" />
      </ng-template>
      <ng-template brRowMenu [of]="filters().rows()" let-row>
        @if (actionsTemplate(); as template) {
          <ng-container [ngTemplateOutlet]="template" [ngTemplateOutletContext]="{ $implicit: row }" />
        }
        <br-icon-button
          class="align-middle"
          size="sm"
          icon="download"
          [label]="'Download ' + row.id"
          [disabled]="!row.url || downloadIsDisabled()"
          (onClick)="download(row)"
        />
      </ng-template>
      <br-state
        whenEmpty
        icon="receipt_long"
        heading="No invoices yet"
        text="The first one will appear with the first charge for a plan."
      />
    </br-table>
    @if (state.total > 10 && !state.error) {
      <br-pagination
        class="mt-3"
        label="Pages of invoices"
        [page]="state.pageNumber"
        [pageSize]="state.pageSize"
        [pageSizes]="pageSizes"
        [total]="state.total"
        (pageChange)="filters().setPage($event)"
        (pageSizeChange)="filters().setPageSize($event)"
      />
    }
  `,
})
export class InvoiceListComponent {
  /**
   * Read again wherever it is used, so replacing the source also switches the table, the filter
   * and the expiry timer to the new one.
   */
  readonly filters = input.required<InvoiceRows>();
  /** The template for further actions on an invoice. */
  protected readonly actionsTemplate = contentChild<TemplateRef<{ $implicit: Invoice }>>('more');
  /** Set once the link of the newest invoice has expired, which then counts for all rows. */
  protected readonly downloadIsDisabled = signal(false);
  protected readonly today = today;
  /**
   * The pagination appears above 10 invoices, the smallest size here, since fewer fit on one page
   * at any of these sizes.
   */
  protected readonly pageSizes = [10, 25, 50].map((value) => ({ value }));
  protected readonly moneyText = moneyText;

  constructor() {
    // Runs again when the source or its rows change, so links renewed by a refresh enable the
    // downloads again and get a new timer.
    effect((onCleanup) => {
      // Takes the first row for the newest, so the source must deliver its rows newest first. Rows
      // that haven't loaded count as an empty list.
      const [newest] = this.filters().rows() ?? [];
      // Without rows the flag keeps its last value. That doesn't show, as the banner also requires
      // rows.
      if (!newest) return;
      const timeLeft = readDate(newest.urlActiveTillApprox).getTime() - now();
      // Written as a negation so that NaN, which fails every comparison, counts as expired too.
      // With timeLeft > 0 turned round into timeLeft <= 0, an invalid date would leave the
      // downloads enabled.
      this.downloadIsDisabled.set(!(timeLeft > 0));
      // No timer is needed for links that have expired already. The cap is the longest delay
      // setTimeout can hold, about 24.8 days in milliseconds; a larger number overflows and fires
      // at once.
      const timer =
        timeLeft > 0 && setTimeout(() => this.downloadIsDisabled.set(true), Math.min(timeLeft, 2 ** 31 - 1));
      // Runs before the next run of the effect and when the component is destroyed. Without it, a
      // timer for the old rows could disable links that were just renewed. The fallback turns the
      // false of a skipped timer into a value that clearTimeout accepts.
      onCleanup(() => clearTimeout(timer || undefined));
    });
  }

  protected getStatus({ isPaid, isRefunded }: Invoice) {
    // A missing flag counts as false, so an invoice with isPaid true and no isRefunded gives the
    // key "true,false" and reads Paid. A key that isn't in the table gives undefined, and the
    // template then leaves the badge out.
    return statuses[`${!!isPaid},${!!isRefunded}`];
  }

  protected getMonthAndYear(date: string): string {
    // The locale is fixed, so a date in March 2026 reads "March 2026" whatever the language of the
    // browser.
    return formatDate(readDate(date), 'MMMM y', 'en-US');
  }

  protected download({ url }: Invoice): void {
    // The row's button is disabled without a url, so one is present here. The file opens in a new
    // tab and the list stays where it is.
    window.open(url, '_blank', 'noopener');
  }
}

/*
 * Shows one page of a card's transactions with controls for moving through them. The parent owns
 * the list, which holds the rows, the page and the state of loading. The table reads these as
 * signals and calls the list's `load` to retry and its `show` to change page, after which the new
 * rows arrive through the same signals. Filters belong to the parent as well, so clearing them is
 * only passed on as an event.
 */
import { Component, input, output } from '@angular/core';

import { MomentComponent } from '@app/core/format/moment.component';
import type { RowsPage } from '@app/core/lists/rows.page';
import { amountOfTransaction } from '@app/domain/company-cards/card.transactions';
import type { CardTransaction } from '@app/domain/company-cards/corporate.card';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';

/** A table of a card's transactions. */
@Component({
  selector: 'app-card-transactions-table',
  imports: [
    BrioAmountComponent,
    BrioColumnDirective,
    BrioPaginationComponent,
    BrioStateComponent,
    BrioTableComponent,
    MomentComponent,
  ],
  host: { class: 'block' },
  template: `
    @let transactions = list();
    <br-table
      label="Transactions"
      rowKey="reference"
      [rows]="transactions.rows()"
      [loading]="transactions.loading()"
      [failed]="transactions.failure()"
      [placeholderRows]="transactions.pageSize()"
      [filtered]="filtered()"
      (retry)="transactions.load()"
      (clearFilters)="filtersCleared.emit()"
    >
      <ng-template brColumn="Date" phone="note" width="8rem" [of]="transactions.rows()" let-row>
        <app-moment [at]="row.createdAt" />
      </ng-template>
      <ng-template brColumn="Details" phone="title" [of]="transactions.rows()" let-row>
        <span class="block truncate font-bold">{{ row.merchantName || '-' }}</span>
        <span class="block truncate text-sm text-ink-soft max-md:hidden">{{ merchantDetails(row) }}</span>
      </ng-template>
      <ng-template brColumn="Amount" align="amount" [of]="transactions.rows()" let-row>
        @let amount = amountOf(row);
        <br-amount [text]="amount.text" [code]="amount.code" [direction]="amount.direction" />
      </ng-template>
      <br-state whenEmpty heading="No transactions yet" text="Payments made with this card will appear here." />
    </br-table>
    @if (transactions.total() && !transactions.failure()) {
      <br-pagination
        class="mt-3"
        label="Pages of transactions"
        [page]="transactions.page()"
        [pageSize]="transactions.pageSize()"
        [pageSizes]="pageSizes"
        [total]="transactions.total()"
        (pageChange)="transactions.show($event)"
        (pageSizeChange)="transactions.show(1, $event)"
      />
    }
  `,
})
export class CardTransactionsTableComponent {
  /**
   * The page controls appear only if the total isn't zero and loading hasn't failed, so an empty
   * or failed list shows the table's own state alone.
   */
  readonly list = input.required<RowsPage<CardTransaction>>();
  /**
   * Only tells the table that filters apply. The rows have to be filtered already.
   */
  readonly filtered = input(false);
  readonly filtersCleared = output<void>();

  /**
   * Choosing another size also returns to page 1, as the old page may no longer exist: 30 rows
   * fill 6 pages of 5, but only 2 pages of 25.
   */
  protected readonly pageSizes = [5, 10, 15, 20, 25].map((value) => ({ value }));
  /**
   * The template keeps the result in a variable for each row, so text, currency code and direction
   * come from a single call.
   */
  protected readonly amountOf = amountOfTransaction;
  /**
   * Leaves out missing parts before joining, so no stray comma remains: 'Leeds' and 'Groceries'
   * give 'Leeds, Groceries', 'Leeds' alone gives 'Leeds', and neither gives an empty text.
   */
  protected readonly merchantDetails = ({ merchantPlace, merchantCategory }: CardTransaction) =>
    [merchantPlace, merchantCategory].filter(Boolean).join(', ');
}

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
    @let page = list();
    <br-table
      label="Transactions"
      rowKey="reference"
      [rows]="page.rows()"
      [loading]="page.loading()"
      [failed]="page.failure()"
      [expected]="page.pageSize()"
      [filtered]="filtered()"
      (retry)="page.load()"
      (clearFilters)="cleared.emit()"
    >
      <ng-template brColumn="Date" phone="note" width="8rem" [of]="page.rows()" let-row>
        <app-moment [at]="row.createdAt" />
      </ng-template>
      <ng-template brColumn="Details" phone="title" [of]="page.rows()" let-row>
        <span class="block truncate font-bold">{{ row.merchantName || '-' }}</span>
        <span class="block truncate text-sm text-ink-soft max-md:hidden">{{ placeOf(row) }}</span>
      </ng-template>
      <ng-template brColumn="Amount" align="amount" [of]="page.rows()" let-row>
        @let amount = amountOf(row);
        <br-amount [text]="amount.text" [code]="amount.code" [direction]="amount.direction" />
      </ng-template>
      <br-state whenEmpty heading="No transactions yet" text="Payments made with this card will appear here." />
    </br-table>
    @if (page.total() && !page.failure()) {
      <br-pagination
        class="mt-3"
        label="Pages of transactions"
        [page]="page.page()"
        [pageSize]="page.pageSize()"
        [pageSizes]="pageSizes"
        [total]="page.total()"
        (pageChange)="page.show($event)"
        (pageSizeChange)="page.show(1, $event)"
      />
    }
  `,
})
export class CardTransactionsTableComponent {
  readonly list = input.required<RowsPage<CardTransaction>>();
  readonly filtered = input(false);
  readonly cleared = output<void>();

  protected readonly pageSizes = [5, 10, 15, 20, 25].map((value) => ({ value }));
  protected readonly amountOf = amountOfTransaction;
  protected readonly placeOf = ({ merchantPlace, merchantCategory }: CardTransaction) =>
    [merchantPlace, merchantCategory].filter(Boolean).join(', ');
}

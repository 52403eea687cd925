/*
 * Lists the partner bank's transactions page by page. `unnumbered` supplies the list state that
 * the table and the pager below it share, and calls back here for each page it needs. The two
 * helper methods pick the amount and the other party out of a record, whose place depends on the
 * direction of the payment.
 */
import { Component, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { amountText } from '@app/core/format/amount';
import { MomentComponent } from '@app/core/format/moment.component';
import { AdminService } from '@app/domain/people/admin.service';
import type { BankingCircleTransaction } from '@app/domain/people/operator.records';
import { UnnumberedPagesComponent, unnumbered } from '@app/core/lists/unnumbered-pages.component';

/**
 * Only the exact status "Processed" gets the green badge. For the arrow, anything that isn't
 * "Incoming" counts as outgoing, including a missing classification.
 */
@Component({
  selector: 'app-transactions',
  imports: [
    BrioAmountComponent,
    BrioColumnDirective,
    BrioStateComponent,
    BrioTableComponent,
    MomentComponent,
    UnnumberedPagesComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @let rows = page.rows();
    <br-table
      flush
      class="min-h-0 flex-1"
      label="Transactions"
      rowKey="transactionReference"
      [rows]="rows"
      [filtered]="false"
      [loading]="page.loading()"
      [failed]="page.failure()"
      (retry)="page.load()"
    >
      <ng-template brColumn="Counterparty" phone="title" [of]="rows" let-row>
        <b>{{ counterpartyOf(row) || '-' }}</b>
      </ng-template>
      <ng-template brColumn="Reference" phone="hidden" [of]="rows" let-row>{{
        row.transactionReference || '-'
      }}</ng-template>
      <ng-template brColumn="Date" phone="note" [of]="rows" let-row
        ><app-moment inLine [at]="row.processedTimestamp"
      /></ng-template>
      <ng-template brColumn="Status" phone="unusual" [of]="rows" let-row>
        <span [class]="'br-badge br-badge-' + (row.status === 'Processed' ? 'success' : 'warning')">{{
          row.status || '-'
        }}</span>
      </ng-template>
      <ng-template brColumn="Amount" align="amount" phone="end" [of]="rows" let-row>
        @let amount = amountOf(row);
        <br-amount
          [text]="amountText(amount?.amount)"
          [code]="amount?.currency"
          [direction]="row.classification === 'Incoming' ? 'in' : 'out'"
        />
      </ng-template>
      <br-state
        whenEmpty
        icon="receipt_long"
        heading="No transactions yet"
        text="Payments in and out of the platform’s accounts at Banking Circle appear here."
      />
    </br-table>
    <app-unnumbered-pages class="border-t border-line px-gutter py-3" [list]="page" />
  `,
})
export class TransactionsComponent {
  private readonly admin = inject(AdminService);
  /**
   * The parameters are capitalised because the shorthand object below makes their names the keys
   * of the request. Renaming them would change what is sent.
   */
  protected readonly page = unnumbered<BankingCircleTransaction>(
    async (PageNumber, PageSize) =>
      (await firstValueFrom(this.admin.getBankingCircleTransactions({ PageNumber, PageSize }))).transactions.result,
  );
  protected readonly amountText = amountText;

  constructor() {
    // Not awaited, as a constructor can't wait. The template follows the progress through
    // `page.loading()` and `page.failure()`.
    void this.page.load();
  }

  /**
   * A transfer's own amount goes first, whatever the direction. Otherwise an outgoing payment
   * takes the amount debited from the debtor, and an incoming one the amount credited to the
   * creditor. Any other classification gives `undefined`, which the template passes on with
   * optional chaining.
   */
  protected amountOf({ classification, transfer, ...parties }: BankingCircleTransaction) {
    if (transfer) return transfer.amount;
    if (classification === 'Outgoing') return parties.debtorInformation?.debitAmount;
    return classification === 'Incoming' ? parties.creditorInformation?.creditAmount : undefined;
  }

  /**
   * Names the side that isn't the platform: the debtor, who paid, for incoming money, and the
   * creditor for the rest. Unlike `amountOf`, it treats an unknown classification as outgoing. A
   * missing name gives `undefined`, shown as "-".
   */
  protected counterpartyOf({ classification, ...parties }: BankingCircleTransaction): string | undefined {
    return classification === 'Incoming'
      ? parties.debtorInformation?.debtorName
      : parties.creditorInformation?.creditorName;
  }
}

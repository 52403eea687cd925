/*
 * Shows bank transactions in a table and loads nothing itself. The parent passes in the rows and
 * the loading, failure and filter states, and the table's requests to retry or to clear the
 * filters go back to it as outputs. The reference of a transaction decides its type label, which
 * also serves as the title of a row when no name is known.
 */
import { Component, input, output } from '@angular/core';

import { moneyText } from '@app/core/format/amount';
import { MomentComponent } from '@app/core/format/moment.component';
import type { BankTransaction } from '@app/domain/wallets/wallet';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioTableComponent } from '@brio/table.component';

/** By the first two letters of the reference. */
const types: Record<string, string> = {
  EN: 'Exchange Now',
  EL: 'Exchange Later',
  WR: 'Withdrawal',
  MT: 'Manual Transfer',
};

/**
 * Looks up the first two characters exactly as written, so `EL-7` gives `Exchange Later`, while
 * `en-7`, `E` and a missing reference give `NA`. Accepts a partial transaction because the
 * reference is the one field it reads.
 */
export function getTransactionType({ transactionReference }: Partial<BankTransaction>): string {
  return types[transactionReference?.slice(0, 2) ?? ''] ?? 'NA';
}

/** The transactions of one bank account. */
@Component({
  selector: 'app-bank-transactions',
  imports: [BrioAmountComponent, BrioColumnDirective, BrioTableComponent, MomentComponent],
  host: { class: 'flex min-h-0 flex-col' },
  template: `
    <br-table
      flush
      class="min-h-0 flex-1"
      label="Transactions"
      rowKey="transactionReference"
      [rows]="transactions()"
      [loading]="loading()"
      [placeholderRows]="placeholderRows()"
      [failed]="failed()"
      [filtered]="filtered()"
      (retry)="retry.emit()"
      (clearFilters)="clearFilters.emit()"
    >
      <ng-template brColumn="Date" phone="note" [of]="transactions()" let-row>
        <app-moment [at]="row.transactionTime" />
      </ng-template>
      <ng-template brColumn="Details" phone="title" [of]="transactions()" let-row>
        <span class="block truncate font-bold">{{ otherSideOf(row) }}</span>
        <span class="block truncate text-sm text-ink-soft max-md:hidden">{{ row.transactionReference }}</span>
      </ng-template>
      <ng-template brColumn="Type" phone="hidden" [of]="transactions()" let-row>{{ typeOf(row) }}</ng-template>
      <ng-template brColumn="Amount" align="amount" [of]="transactions()" let-row>
        <br-amount
          [text]="moneyText('', row.amount.instructedAmount)"
          [code]="row.amount.currency"
          [direction]="row.debitCreditCode === 'CRDT' ? 'in' : 'out'"
        />
      </ng-template>
    </br-table>
  `,
})
export class BankTransactionsComponent {
  /** `undefined` until the first response arrives. */
  readonly transactions = input.required<readonly BankTransaction[] | undefined>();
  readonly loading = input(false);
  readonly placeholderRows = input(10);
  /**
   * Holds text instead of a flag; the empty default stands for no failure.
   */
  readonly failed = input('');
  readonly filtered = input(false);
  readonly retry = output();
  readonly clearFilters = output();

  /**
   * Templates can reach members of the class but not imports, so both functions are exposed as
   * fields.
   */
  protected readonly moneyText = moneyText;
  protected readonly typeOf = getTransactionType;

  /**
   * Takes the first name present: the counterpart account, then the remitter, then the
   * beneficiary. Without any of them the type fills the title, so `EN-7` is shown as `Exchange
   * Now`. `??` passes over null and undefined alone, so an empty name would be used as it is.
   */
  protected otherSideOf(transaction: BankTransaction): string {
    const { counterpartAccount, ultimateRemitter, ultimateBeneficiary } = transaction;
    const name = counterpartAccount?.identification?.accountName;
    return name ?? ultimateRemitter?.payerName ?? ultimateBeneficiary?.payeeName ?? getTransactionType(transaction);
  }
}

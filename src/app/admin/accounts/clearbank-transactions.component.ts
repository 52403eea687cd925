import { Component, computed, input } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import { accountNumberText } from '@app/core/format/bank.text';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { ClearBankDetailPipe } from '@app/domain/banks/clear-bank-detail.pipe';
import type { BankTransaction } from '@app/domain/wallets/wallet';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioStateComponent } from '@brio/state.component';
import { type AnyBankTransaction, getCounterpartDetails, getTransactionType } from './bank.transaction';

const party = new ClearBankDetailPipe();

/** A page of what has moved on a bank account. */
@Component({
  selector: 'app-clearbank-transactions',
  imports: [BrioAmountComponent, BrioStateComponent, FormatTimePipe],
  host: { class: 'block' },
  template: `
    <ul class="divide-y divide-line">
      @for (one of rows(); track $index) {
        <li class="flex items-center gap-x-4 py-2">
          <div class="min-w-0 flex-1">
            <p class="font-bold wrap-anywhere">{{ one.name }}</p>
            <p class="text-sm text-ink-soft wrap-anywhere">{{ one.details }}</p>
          </div>
          <div class="text-right">
            <br-amount [text]="one.amount" [code]="one.code" [direction]="one.direction" />
            <p class="text-sm text-ink-soft">{{ one.type }}, {{ one.time | formatTime: 'day' }}</p>
          </div>
        </li>
      }
    </ul>
    @if (!rows().length) {
      <br-state icon="receipt_long" heading="No transactions" text="Nothing has moved in this time." />
    }
  `,
})
export class ClearbankTransactionsComponent {
  readonly transactions = input.required<readonly AnyBankTransaction[]>();

  protected readonly rows = computed(() =>
    this.transactions().map((one) => {
      const known = one as BankTransaction;
      const amount = one.amount as BankTransaction['amount'] | number | string | undefined;
      const isSplit = typeof amount === 'object';
      return {
        type: getTransactionType(one),
        name: party.transform(known, 'descriptor') as string,
        details: accountNumberText(getCounterpartDetails(party.transform(known, 'counterpartDetails') as object)),
        amount: amountText(isSplit ? amount.instructedAmount : amount),
        code: (isSplit ? amount.currency : undefined) ?? one.currency,
        direction: one.debitCreditCode === 'CRDT' ? ('in' as const) : ('out' as const),
        time: one.transactionTime,
      };
    }),
  );
}

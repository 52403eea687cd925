/*
 * Lists a bank account's transactions page by page and turns each record into the texts its row
 * shows. The account and the chosen month decide which request `list` makes. An effect restarts
 * the list whenever either changes, and a movement of money loads it again. `rows` is derived from
 * the loaded records, so the template does no conversion except for the time. A failure is shown
 * before anything else, then the skeleton while loading, then the rows or a notice that there are
 * none.
 */
import { Component, computed, effect, inject, input, linkedSignal, untracked } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import { accountNumberText } from '@app/core/format/bank.text';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { UnnumberedPagesComponent, unnumbered } from '@app/core/lists/unnumbered-pages.component';
import { ClearBankDetailPipe } from '@app/domain/banks/clear-bank-detail.pipe';
import type { PartnerAccount } from '@app/domain/banks/vendors.service';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import type { BankTransaction } from '@app/domain/wallets/wallet';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { type AnyBankTransaction, getCounterpartDetails, getTransactionType } from './bank.transaction';
import { isMonth, recentMonths } from './recent.months';
import { VirtualAccountRequests } from './virtual-account.requests';

/**
 * Called directly from code rather than in the template, so one instance serves all rows.
 */
const detailPipe = new ClearBankDetailPipe();
/** By `debitCreditCode`, which not every record has. */
const directions = { CRDT: 'in', DBIT: 'out' } as const;

/**
 * A bank account's transactions by month or, for multi-currency accounts, of the last 31 days. The host can add content beside
 * the month.
 */
@Component({
  selector: 'app-clearbank-transactions',
  imports: [
    BrioAmountComponent,
    BrioSelectComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    FormatTimePipe,
    UnnumberedPagesComponent,
  ],
  host: { class: 'block' },
  template: `
    <div class="mb-3 flex flex-wrap items-end gap-3">
      @if (account().isMCCY) {
        <p class="text-ink-soft">Last 31 days</p>
      } @else {
        <br-select class="w-60" label="Month" [options]="months" [compareWith]="isMonth" [(value)]="month" />
      }
      <ng-content />
    </div>
    @if (list.failure(); as text) {
      <br-state
        kind="failed"
        heading="Error loading transactions for this account"
        [text]="text"
        (action)="list.load()"
      />
    } @else if (list.loading() || !list.rows()) {
      <br-skeleton rows="4" />
    } @else {
      <ul class="divide-y divide-line">
        @for (row of rows(); track $index) {
          <li class="py-2">
            <div class="flex items-baseline gap-x-4">
              <p class="min-w-0 flex-1 font-bold wrap-anywhere">{{ row.name }}</p>
              <br-amount [text]="row.amount" [code]="row.code" [direction]="row.direction" />
            </div>
            <p class="flex flex-wrap justify-between gap-x-4 text-sm text-ink-soft">
              <span class="wrap-anywhere">{{ row.details }}</span>
              <span class="ml-auto">{{ row.type }}, {{ row.time | formatTime: 'day' }}</span>
            </p>
          </li>
        }
      </ul>
      @if (!rows().length) {
        <br-state icon="receipt_long" heading="No transactions" text="No transactions in this period." />
      }
      <app-unnumbered-pages class="mt-3" [list]="list" />
    }
  `,
})
export class ClearbankTransactionsComponent {
  readonly account = input.required<PartnerAccount>();

  private readonly requests = inject(VirtualAccountRequests);
  protected readonly months = recentMonths();
  /**
   * Templates can reach only members of the class, hence this alias of the imported function.
   */
  protected readonly isMonth = isMonth;
  /**
   * Narrows the account to its id. A new object for the same account leaves the id equal, so the
   * chosen month stays and the list isn't restarted.
   */
  private readonly accountId = computed(() => this.account().id);
  /**
   * Another account starts again at the current month, while the select can still write to this
   * signal.
   */
  protected readonly month = linkedSignal({ source: this.accountId, computation: () => this.months[0].value });
  /**
   * The account and month are read when a page is requested, so a reload uses the current choice.
   * Multi-currency accounts ignore the month.
   */
  protected readonly list = unnumbered<AnyBankTransaction>((page, size) =>
    this.account().isMCCY
      ? this.requests.latestTransactions(this.account(), page, size)
      : this.requests.transactions(this.account(), this.month(), page, size),
  );

  protected readonly rows = computed(() =>
    (this.list.rows() ?? []).map((transaction) => {
      // The records may come from other sources and lack fields; the cast is only for the pipe's
      // parameter type.
      const bankTransaction = transaction as BankTransaction;
      // The amount comes as an object or as a bare value. `{ instructedAmount: 25, currency: 'GBP'
      // }` gives 25 and 'GBP'; a bare 25 takes its code from the transaction's `currency`.
      const amount = transaction.amount as BankTransaction['amount'] | number | string | undefined;
      const isObject = typeof amount === 'object';
      return {
        type: getTransactionType(transaction),
        name: detailPipe.transform(bankTransaction, 'descriptor') as string,
        details: accountNumberText(
          getCounterpartDetails(detailPipe.transform(bankTransaction, 'counterpartDetails') as object),
        ),
        amount: amountText(isObject ? amount.instructedAmount : amount),
        code: (isObject ? amount.currency : undefined) ?? transaction.currency,
        direction: transaction.debitCreditCode && directions[transaction.debitCreditCode],
        time: transaction.transactionTime,
      };
    }),
  );

  constructor() {
    // The two bare reads register the dependencies. The restart is untracked, as signals read
    // inside it would otherwise trigger the effect as well.
    effect(() => {
      this.accountId();
      this.month();
      untracked(() => void this.list.restart());
    });
    // Uses `load`, like the retry button, not `restart`, as the account and month are still the
    // same.
    onMoneyMoved(() => void this.list.load());
  }
}

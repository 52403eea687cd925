/*
 * Turns one transaction into labelled rows in two steps. `bullets` builds a flat list from the
 * inputs, and `groups` cuts that list at its headings into the columns that the template draws.
 * Both are computed signals, so a change of transaction, currency or order passes through to the
 * page without further calls.
 */
import { Component, computed, input } from '@angular/core';

import { amountText, fixed, readAmount } from '@app/core/format/amount';
import { bankText } from '@app/core/format/bank.text';
import type { Order, OrderTransaction } from '@app/domain/orders/order';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { AccountUtils } from '@app/domain/recipients/account.utils';

/**
 * The template tracks rows by `key`, so keys must be unique within a group. "Bank name" occurs
 * twice in the flat list, but under different headings.
 */
interface Bullet {
  key: string;
  /** Shown in bold or, without a value, as the heading of the rows that follow. */
  head?: boolean;
  /**
   * What counts is whether the property is present, not what it holds. A row with `value:
   * undefined` is still a row and shows "-".
   */
  value?: string;
}

/** One movement of an order's money: how much, from which account and into which. */
@Component({
  selector: 'app-transaction-detail',
  host: { class: 'block' },
  template: `
    <div class="grid grid-cols-[repeat(auto-fit,minmax(15rem,1fr))] gap-x-10 gap-y-4 text-control">
      @for (group of groups(); track $index) {
        <div>
          @if (group.heading) {
            <p class="flex min-h-8 items-center font-bold">{{ group.heading }}</p>
          }
          <dl>
            @for (row of group.rows; track row.key) {
              <div class="flex min-h-8 items-center gap-3" [class.font-bold]="row.head">
                <dt class="shrink-0" [class.text-ink-soft]="!row.head">{{ row.key }}</dt>
                <dd class="ml-auto min-w-0 text-right wrap-anywhere">
                  {{ bankText(row.key, row.value ?? '') || '-' }}
                </dd>
              </div>
            }
          </dl>
        </div>
      }
    </div>
  `,
})
export class TransactionDetailComponent {
  readonly transaction = input.required<OrderTransaction>();
  /** The currency's code. */
  readonly currency = input.required<string>();
  /** Set for incoming money, to show the included fee separately. */
  readonly order = input<Order | null>();

  protected readonly bankText = bankText;
  protected readonly bullets = computed((): Bullet[] => {
    const [{ isInitiatedFromWallet, amount, accountFrom, accountTo, ...ids }, code] = [
      this.transaction(),
      this.currency(),
    ];
    // A wallet transaction ends here with a single row, so neither the order nor any bank account
    // is shown for it.
    if (isInitiatedFromWallet) return [{ key: 'e-Wallet amount', value: `${fixed(amount)} ${code}` }];
    const order = this.order();
    // Without an order, or with a fee that doesn't read as a number, such as an empty one, the
    // transaction's own amount is the only amount row.
    const amounts: Bullet[] =
      !order || Number.isNaN(readAmount(order.overageFee))
        ? [{ key: 'Amount', head: true, value: amountText(amount, code) }]
        : [
            { key: 'Amount', value: amountText(fxAmount(order), code) },
            { key: 'Overage Fees', value: amountText(order.overageFee, code) },
            { key: 'Total', head: true, value: amountText(order.amountFrom, code) },
          ];
    const client: Bullet[] = [
      { key: 'User Account Details', head: true },
      { key: 'Reference / Transaction ID', value: ids.transactionID },
      { key: 'Bank name', value: accountFrom?.bankName ?? '' },
    ];
    // The client's block is left out as a whole when the sending bank has no name, even if there
    // is a transaction ID.
    return [
      ...amounts,
      ...(accountFrom?.bankName ? client : []),
      { key: 'Lumra Account Details', head: true },
      { key: 'Account name', value: AccountUtils.getTitle(accountTo) },
      { key: 'Account number', value: accountTo?.accountNumber ?? '' },
      { key: 'Bank name', value: accountTo?.bankName ?? '' },
      { key: 'Transaction ID', value: ids.gatewayTransactionID },
    ];
  });

  /** Each account is shown beside the amount, under its own heading. */
  protected readonly groups = computed(() => {
    // Starts with one group without a heading, which takes the amounts. It also means that
    // `at(-1)` below always finds a group.
    const groups: { heading?: string; rows: Bullet[] }[] = [{ rows: [] }];
    for (const row of this.bullets()) {
      // "User Account Details" has no `value` and opens a group, while "Total" is bold but has
      // one, so it stays a row among the amounts.
      if (row.head && !('value' in row)) groups.push({ heading: row.key, rows: [] });
      else groups.at(-1)!.rows.push(row);
    }
    return groups;
  });
}

/*
 * Shows a corporate card transaction as labelled rows. The computed list turns each missing part
 * into an empty string, and its last step removes the rows that ended up empty, so the template
 * needs no conditions of its own.
 */
import { Component, computed, input } from '@angular/core';

import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { amountOfTransaction } from '@app/domain/company-cards/card.transactions';
import type { CardTransaction } from '@app/domain/company-cards/corporate.card';
import { type DetailRow, DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';

/**
 * Shared by all instances and built without the injector, so the pipe must not inject anything.
 */
const timeFormatter = new FormatTimePipe();

/** A corporate card transaction, as recorded by the card's processor. */
@Component({
  selector: 'app-card-transaction',
  imports: [DetailRowsComponent],
  host: { class: 'block' },
  template: '<app-detail-rows [rows]="rows()" />',
})
export class CardTransactionComponent {
  readonly transaction = input.required<CardTransaction>();

  protected readonly rows = computed((): DetailRow[] => {
    const transaction = this.transaction();
    const { text, code } = amountOfTransaction(transaction);
    // Without a currency code, "12.50 " is trimmed to "12.50". A merchant without a place gives
    // just the name, since `filter(Boolean)` runs before the join and leaves no stray comma.
    return [
      { key: 'Amount', value: `${text} ${code ?? ''}`.trim() },
      { key: 'Where', value: [transaction.merchantName, transaction.merchantPlace].filter(Boolean).join(', ') },
      { key: 'When', value: transaction.createdAt ? timeFormatter.transform(transaction.createdAt, 'day') : '' },
      { key: 'Reference', value: transaction.reference ?? '', isCopyable: true },
    ].filter(({ value }) => value);
  });
}

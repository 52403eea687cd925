/*
 * Arranges a page of ledger entries into groups for display and emits the entry that the user
 * opens. The groups are computed again whenever the entries input changes, and the order of the
 * entries is kept.
 */
import { Component, computed, inject, input, output } from '@angular/core';

import { BrioAmountComponent } from '@brio/amount.component';
import { isPhone } from '@brio/phone';
import { moneyText } from '@app/core/format/amount';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import type { PageRows } from '@app/core/requests/responses';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { ClientNames } from './client.names';
import { type LedgerEntry, NO_RATE, nameOfRegister } from './ledger';

/** Ledger lines. Consecutive lines of a group show their date, client and group only once. */
@Component({
  selector: 'app-ledger-lines',
  imports: [BrioAmountComponent, FormatDatePipe, FormatTimePipe],
  host: { class: 'block overflow-auto text-control' },
  templateUrl: './ledger-lines.component.html',
})
export class LedgerLinesComponent {
  readonly entries = input.required<PageRows<LedgerEntry>>();
  readonly opened = output<LedgerEntry>();

  protected readonly clientNames = inject(ClientNames);
  protected readonly isPhone = isPhone();
  protected readonly groups = computed(() => {
    const groups: { key: string; lines: LedgerEntry[] }[] = [];
    for (const entry of this.entries()) {
      // An entry without a group gets its own id as the key, so it forms a group of one.
      const key = entry.groupTxnId ?? `${entry.id}`;
      // Compares with the last group only, so entries are never moved: the keys A, A, B, A give
      // three groups, with A appearing twice.
      if (groups.at(-1)?.key === key) groups.at(-1)!.lines.push(entry);
      else groups.push({ key, lines: [entry] });
    }
    return groups;
  });
  protected readonly moneyText = moneyText;
  protected readonly nameOfRegister = nameOfRegister;

  protected rateText(rate: LedgerEntry['fxRate'], { isConversionRequired }: LedgerEntry): string {
    // Lines without a conversion get an empty text, even if they carry a rate.
    return isConversionRequired && rate && rate !== NO_RATE ? rateFigure(rate) : '';
  }

  protected openEntry(event: Event, entry: LedgerEntry): void {
    // A click that ends a text selection doesn't open the entry, so its text can be selected and
    // copied.
    if (getSelection()?.type === 'Range') return;
    // The details panel returns the focus to this button.
    (event.currentTarget as HTMLElement).querySelector('button')?.focus({ preventScroll: true });
    this.opened.emit(entry);
  }
}

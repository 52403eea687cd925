/*
 * Shows one ledger entry as a heading and a list of labelled rows. Both are computed from the
 * selected entry, and the client's rows fill in once ClientNames has loaded the name, because
 * reading it there makes the rows depend on it.
 */
import { Component, computed, effect, inject, input } from '@angular/core';

import { BrioPanelComponent } from '@brio/panel.component';
import { amountText } from '@app/core/format/amount';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { ClientNames } from './client.names';
import { type LedgerEntry, type LedgerRate, NO_RATE, nameOfRegister } from './ledger';

/**
 * A missing rate becomes an empty text here, not NO_RATE.
 */
const rateText = (rate?: LedgerRate) => (rate && rate !== NO_RATE ? rateFigure(rate) : '');

/** The details of one ledger line. */
@Component({
  selector: 'app-ledger-options',
  imports: [BrioPanelComponent, DetailRowsComponent],
  template: `
    <br-panel [heading]="heading()">
      <app-detail-rows [rows]="rows()" />
    </br-panel>
  `,
})
export class LedgerOptionsComponent {
  readonly selectedLedgerEntry = input.required<LedgerEntry>();

  private readonly clientNames = inject(ClientNames);
  protected readonly heading = computed(() => {
    const { transactionType, amount, currency } = this.selectedLedgerEntry();
    return `${transactionType === 'DEBIT' ? 'Debit' : 'Credit'} of ${amountText(amount, currency)}`;
  });
  protected readonly rows = computed(() => {
    const entry = this.selectedLedgerEntry();
    // Undefined until the name has been loaded, and after a failed request, which is why the
    // client and user rows fall back to empty texts.
    const client = this.clientNames.of(entry.userId);
    const { account } = entry;
    const conversion = [
      { key: 'Converted from', value: amountText(entry.sourceAmount, entry.sourceCurrency ?? '') },
      { key: 'Rate', value: rateText(entry.fxRate) },
      { key: 'Market rate', value: rateText(entry.marketFxRate) },
    ];
    // The conversion rows appear only for converted entries and the account row only if there's an
    // account. The other rows are included even when their value is empty.
    return [
      { key: 'Client', value: client?.name ?? '' },
      { key: 'User', value: [client?.person, client?.reference].filter(Boolean).join(', ') },
      { key: 'Register', value: nameOfRegister(entry.register) },
      { key: 'Booked', value: new FormatTimePipe().transform(entry.createdAt, 'day') },
      ...(entry.isConversionRequired ? conversion : []),
      { key: 'Rate to USD', value: rateText(entry.usdEquivalentFxRate) },
      ...(account ? [{ key: 'Account', value: [account.name, account.bankName].filter(Boolean).join(', ') }] : []),
      { key: 'Group transaction', value: entry.groupTxnId ?? '', isCopyable: true },
      { key: 'Chain code', value: entry.chainCode ?? '', isCopyable: true },
    ];
  });

  constructor() {
    // A required input can't be read while the constructor runs. The effect runs later, once the
    // input is set, and again if another entry is passed in.
    effect(() => this.clientNames.load([this.selectedLedgerEntry().userId]));
  }
}

/*
 * Lists the details of one bank account as label and value rows in a panel.
 */
import { Component, computed, input } from '@angular/core';

import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import type { BankAccount } from '@app/domain/wallets/wallet';
import { BrioPanelComponent } from '@brio/panel.component';

@Component({
  selector: 'app-account-details-panel',
  imports: [BrioPanelComponent, DetailRowsComponent],
  template: `<br-panel heading="Bank account"><app-detail-rows [rows]="rows()" /></br-panel>`,
})
export class AccountDetailsPanelComponent {
  readonly account = input.required<BankAccount>();

  protected readonly rows = computed(() => {
    const { currency, status, accountNumber, iban, sortCode, accountReference } = this.account();
    // The filter drops rows whose value is empty, so an account with only an IBAN and a currency
    // shows two rows. The fallbacks turn null and undefined into empty text first, which keeps
    // `value` a plain string.
    return [
      { key: 'Account number', value: accountNumber ?? '', isCopyable: true },
      { key: 'IBAN', value: iban ?? '', isCopyable: true },
      { key: 'Sort Code', value: sortCode ?? '', isCopyable: true },
      { key: 'Currency', value: currency?.currencyName ?? '' },
      { key: 'Reference', value: accountReference ?? '' },
      { key: 'Status', value: status ?? '' },
    ].filter(({ value }) => value);
  });
}

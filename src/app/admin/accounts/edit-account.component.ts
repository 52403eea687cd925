/*
 * Lists an account's details as rows that can be copied one by one. The rows are computed from the
 * three inputs, and a detail without a value gets no row. The currency input goes before the one
 * stored with the account, both for its own row and for the name of the bank code.
 */
import { Component, computed, input } from '@angular/core';

import { bankCodeName } from '@app/core/format/bank.text';
import type { Currency } from '@app/domain/currencies/currency';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { type DetailRow, DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import type { Recipient } from '@app/domain/wallets/recipient';

/** All known details of an account in one currency, to copy into a bank's form. */
@Component({
  selector: 'app-edit-account',
  imports: [DetailRowsComponent],
  host: { class: 'block' },
  template: '<app-detail-rows [rows]="rows()" />',
})
export class EditAccountComponent {
  readonly account = input.required<Recipient>();
  readonly currency = input<Currency | null>();
  /** The payment's reference. The one stored with the account belongs to other payments. */
  readonly reference = input.required<string>();

  protected readonly rows = computed((): DetailRow[] => {
    const [account, currency] = [this.account(), this.currency()];
    // The address parts are taken out here and joined into one row below. A city 'Lagos' without
    // street or postcode gives 'Lagos', with no stray commas.
    const { beneficiaryAddress, beneficiaryCity, beneficiaryPostcode, ...accountFields } = account;
    const entries: [string, string | null | undefined][] = [
      ['Account name', AccountUtils.getTitle(account)],
      ['Account number', accountFields.accountNumber],
      [bankCodeName({ ...accountFields, currency: currency ?? accountFields.currency }), accountFields.nationalId],
      ['Bank name', accountFields.bankName],
      ['Currency', currency?.currencyName ?? accountFields.currency?.currencyName],
      ['Address', [beneficiaryAddress, beneficiaryCity, beneficiaryPostcode].filter(Boolean).join(', ')],
      ['Country', accountFields.country ?? accountFields.beneficiaryCountryCode],
      ['Reference', this.reference()],
    ];
    // Drops `null`, `undefined` and empty texts alike, such as the address if all its parts are
    // missing.
    return entries.flatMap(([key, value]) => (value ? [{ key, value, isCopyable: true }] : []));
  });
}

/*
 * Turns a bank account into labelled rows and passes them to the detail list. The account feeds
 * entries, and rows puts the payment reference in front of them when there is one. With neither an
 * account nor a reference there are no rows, and the host element is hidden.
 */
import { Component, booleanAttribute, computed, input } from '@angular/core';

import { bankCodeName } from '@app/core/format/bank.text';
import type { Recipient } from '@app/domain/wallets/recipient';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { readAmount } from '@app/core/format/amount';
import { DetailRow, DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';

/** Details of a bank account, for a client who pays into it or for an operator. */
@Component({
  selector: 'app-admin-bank-info',
  imports: [DetailRowsComponent],
  host: {
    class: 'block rounded-lg',
    '[class]': "darkShade() ? 'bg-sunken' : 'border border-line bg-raised'",
    '[class.hidden]': '!rows().length',
  },
  template: '<app-detail-rows class="px-4 py-1" [rows]="rows()" />',
})
export class AdminBankInfoComponent {
  readonly account = input<Recipient>();
  /** The reference that the client puts in the payment. */
  readonly reference = input<string>();
  /** Uses a darker background, to stand out from a white page. */
  readonly darkShade = input(false, { transform: booleanAttribute });

  /**
   * The first four rows stay even when their value is empty. The others go through filledRows,
   * which drops the empty ones.
   */
  readonly entries = computed((): DetailRow[] => {
    const account = this.account();
    if (!account) return [];
    const { beneficiaryFirstName: first, beneficiaryLastName: last } = account;
    // An amount that reads as zero becomes an empty string, so its row is dropped: 100 gives
    // "100", while "0.00" gives no row.
    const amount = (value: Recipient['rangeMinimumAmount']) => (readAmount(value) ? `${value}` : '');
    return [
      { key: 'Account Number', value: account.accountNumber ?? '', isCopyable: true },
      { key: 'Account Name', value: AccountUtils.getTitle(account), isCopyable: true },
      { key: 'Bank Name', value: account.bankName ?? '' },
      { key: bankCodeName(account), value: account.nationalId ?? '', isCopyable: true },
      ...filledRows({
        'Beneficiary Name': first && last && `${first} ${last}`,
        'Email Address': account.beneficiaryEmail,
        Address: account.beneficiaryAddress,
        City: account.beneficiaryCity,
        'Post Code': account.beneficiaryPostcode,
        Country: account.country,
        Narration: account.customLabel,
        'Minimum Amount': amount(account.rangeMinimumAmount),
        'Maximum Amount': amount(account.rangeMaximumAmount),
      }),
    ];
  });
  protected readonly rows = computed(() => {
    const value = this.reference();
    // A reference without an account still gives one row, which keeps the component visible.
    return value ? [{ key: 'Payment Reference', value, isCopyable: true }, ...this.entries()] : this.entries();
  });
}

function filledRows(entries: Record<string, string | null | undefined>): DetailRow[] {
  // flatMap removes an entry by returning an empty array for it, and the remaining rows keep the
  // order of the object's keys.
  return Object.entries(entries).flatMap(([key, value]) => (value ? [{ key, value }] : []));
}

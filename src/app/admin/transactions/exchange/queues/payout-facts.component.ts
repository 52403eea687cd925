import { Component, computed, input } from '@angular/core';

import { bankCodeName } from '@app/core/format/bank.text';
import { AccountDetailComponent } from '@app/admin/accounts/account-detail.component';
import { moneyText } from '@app/core/format/amount';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { partnerName } from '@app/domain/banks/partners';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { BrioAmountComponent } from '@brio/amount.component';

const timeFormatter = new FormatTimePipe();

/** A payout's amount and recipient, and when it was queued. */
@Component({
  selector: 'app-payout-facts',
  imports: [AccountDetailComponent, BrioAmountComponent, DetailRowsComponent],
  host: { class: 'flex flex-col gap-5' },
  template: `
    @let payout = approval();
    <br-amount
      class="self-start"
      size="headline"
      [text]="moneyText('', payout.amount)"
      [code]="payout.currency?.currencyName"
    />
    <app-account-detail [account]="payout.account" />
    <app-detail-rows [rows]="rows()" />
  `,
})
export class PayoutFactsComponent {
  readonly approval = input.required<PaymentApproval>();
  /** The reference that the recipient should see on the statement, for operators who pay by hand. */
  readonly paymentReference = input<string>();
  /** Whether there may be a payment reference that could not be read. */
  readonly isReferenceUnread = input(false);

  protected readonly moneyText = moneyText;
  protected readonly rows = computed(() => {
    const { reference, vendor, account, createdAt, updatedAt } = this.approval();
    const paymentReference = this.isReferenceUnread() ? 'Could not be read' : this.paymentReference();
    return [
      { key: 'Reference', value: reference, isCopyable: true },
      { key: 'Account number', value: account?.accountNumber ?? '', isCopyable: true },
      { key: bankCodeName(account ?? {}), value: account?.nationalId ?? '', isCopyable: true },
      // Comes after the other rows with a copy button, which must not move under the pointer when this one appears.
      ...(paymentReference
        ? [{ key: 'Payment reference', value: paymentReference, isCopyable: !this.isReferenceUnread() }]
        : []),
      { key: 'Paid', value: vendor === 'Manual' ? 'By hand' : `By ${partnerName(vendor ?? 'a partner')}` },
      { key: 'Queued', value: timeFormatter.transform(createdAt, 'day') },
      ...(updatedAt === createdAt ? [] : [{ key: 'Last change', value: timeFormatter.transform(updatedAt, 'day') }]),
    ];
  });
}

import { Component, computed, input, linkedSignal } from '@angular/core';

import { DetailLinesComponent } from '@app/domain/wallets/detail-lines.component';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { AccountLine } from '@app/domain/wallets/account.details';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';

/** One of the platform's own accounts, paid with the wallet's reference. */
@Component({
  selector: 'v-smart-wallet-details',
  imports: [BrioRadioComponent, BrioRadioGroupComponent, DetailLinesComponent],
  host: { class: 'flex flex-col gap-4' },
  template: `
    @if (bankDetail().length > 1) {
      <br-radio-group label="Bank" [(value)]="bank">
        @for (account of bankDetail(); track account.id) {
          <br-radio [value]="account.id" [label]="account.bankName ?? ''" />
        }
      </br-radio-group>
    }
    @if (lines(); as lines) {
      <p class="text-sm text-ink-soft">
        Smart Wallet ID must be included in the reference/narrative field of any payments made to this bank account.
        Failure to include this may result in the payments be returned.
      </p>
      <app-detail-lines [lines]="lines" />
    }
  `,
})
export class SmartWalletDetailsComponent {
  /** The accounts that can be chosen. */
  readonly bankDetail = input<readonly Recipient[]>([]);
  readonly primaryRef = input<string>();

  protected readonly bank = linkedSignal(() => this.bankDetail()[0]?.id);
  protected readonly lines = computed((): AccountLine[] | undefined => {
    const account = this.bankDetail().find(({ id }) => id === this.bank());
    return (
      account && [
        { label: 'Smart wallet ID', value: this.primaryRef() ?? '' },
        { label: 'Account Number', value: account.accountNumber ?? '' },
        { label: 'Bank Name', value: account.bankName ?? '' },
        { label: 'Sort Code', value: account.nationalId ?? '' },
      ]
    );
  });
}

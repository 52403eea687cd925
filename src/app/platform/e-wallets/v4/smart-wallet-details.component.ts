import { Component, computed, input, linkedSignal, signal } from '@angular/core';

import { DetailLinesComponent } from '@app/domain/wallets/detail-lines.component';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { AccountLine } from '@app/domain/wallets/account.lines';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';

const addressOf = ({ bankAddress, bankCity, bankPostcode, bankCountryCode }: Recipient) =>
  [bankAddress, bankCity, bankPostcode, bankCountryCode].filter(Boolean).join(', ');

/** One of the platform's own accounts, which takes payments with the wallet's reference. */
@Component({
  selector: 'v-smart-wallet-details',
  imports: [BrioButtonComponent, BrioRadioComponent, BrioRadioGroupComponent, DetailLinesComponent],
  host: { class: 'flex flex-col gap-4' },
  template: `
    @if (isRevealed() && bankDetail().length > 1) {
      <br-radio-group label="Bank" [(value)]="bank">
        @for (account of bankDetail(); track account.id) {
          <br-radio [value]="account.id" [label]="account.bankName ?? ''" />
        }
      </br-radio-group>
    }
    @if (lines(); as lines) {
      <p class="text-sm text-ink-soft">
        Smart Wallet ID must be included in the reference/narrative field of any payments made to this bank account.
        Failure to include this may result in the payments being returned.
      </p>
      @if (isRevealed()) {
        <app-detail-lines [lines]="lines" />
      } @else {
        <dl class="divide-y divide-line">
          @for (line of lines; track line.label) {
            <div class="grid min-h-12 content-center py-1.5">
              <dt class="text-xs text-ink-soft">{{ line.label }}</dt>
              <dd class="font-bold"><span aria-hidden="true">••••••••</span><span class="sr-only">Hidden</span></dd>
            </div>
          }
        </dl>
        <br-button class="w-fit" variant="secondary" label="Show details" (onClick)="isRevealed.set(true)" />
      }
    }
  `,
})
export class SmartWalletDetailsComponent {
  /** The accounts to choose from. */
  readonly bankDetail = input<readonly Recipient[]>([]);
  readonly primaryRef = input<string>();

  /** Details stay hidden from people nearby until the user asks for them. */
  protected readonly isRevealed = signal(false);
  protected readonly bank = linkedSignal(() => this.bankDetail()[0]?.id);
  protected readonly lines = computed((): AccountLine[] | undefined => {
    const account = this.bankDetail().find(({ id }) => id === this.bank());
    return (
      account && [
        { label: 'Smart wallet ID', value: this.primaryRef() ?? '' },
        { label: 'Account Number', value: account.accountNumber ?? '' },
        { label: 'Bank Name', value: account.bankName ?? '' },
        { label: 'Sort Code', value: account.nationalId ?? '' },
        { label: 'Bank Address', value: addressOf(account) },
      ]
    );
  });
}

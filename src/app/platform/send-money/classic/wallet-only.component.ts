/*
 * Shows a banner and a check for a wallet in the bought currency while the company's settings have
 * payments to accounts switched off. Otherwise it renders nothing and its host element is hidden.
 * The parent reads `hasNoDestination`, which combines both conditions.
 */
import { Component, computed, inject, input, viewChild } from '@angular/core';
import { Store } from '@ngrx/store';

import { getUserProfileData } from '@app/core/session/session.selector';
import type { Currency } from '@app/domain/currencies/currency';
import { isSwitchedOff } from '@app/domain/payments/company.switches';
import { MissingWalletComponent } from '@app/domain/wallets/missing-wallet.component';
import { BrioBannerComponent } from '@brio/banner.component';

/** Warns before a conversion is booked if operators have stopped payments to bank accounts. */
@Component({
  selector: 'app-wallet-only',
  imports: [BrioBannerComponent, MissingWalletComponent],
  host: { class: 'flex flex-col gap-5 empty:hidden' },
  template: `
    @if (isWalletOnly()) {
      <br-banner text="You can’t send this money to a bank account. It can only go to your own wallet." />
      <app-missing-wallet [currency]="currency()" />
    }
  `,
})
export class WalletOnlyComponent {
  /** The bought currency. */
  readonly currency = input.required<Currency>();

  private readonly user = inject(Store).selectSignal(getUserProfileData);
  /**
   * Exists only while the banner is shown. `hasNoDestination` is therefore false whenever bank
   * accounts can be paid, without having to check the switch itself.
   */
  private readonly missingWallet = viewChild(MissingWalletComponent);
  protected readonly isWalletOnly = computed(() => isSwitchedOff('toAccount', this.user()?.companySettings));
  /** Whether the money would have nowhere to go. */
  readonly hasNoDestination = computed(() => !!this.missingWallet()?.isMissing());
}

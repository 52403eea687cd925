/*
 * Lets a client fill in a trade and books it through the utilities object passed in by the parent.
 * That object holds the amounts, currencies and displayed rate, while the form itself keeps only
 * the rate as a number and whether booking was tried. The error texts are computed from both and
 * stay empty until `book()` runs for the first time.
 */
import { Component, computed, input, linkedSignal, signal } from '@angular/core';

import { BrioBannerComponent } from '@brio/banner.component';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioSelectComponent } from '@brio/select.component';
import { CurrencySelectorComponent } from '@app/domain/currencies/currency-selector/currency-selector.component';
import type { TradeSource } from '@app/domain/marketplace/marketplace.constants';
import { moneyText, readTypedAmount } from '@app/core/format/amount';
import { companyPaymentObstacle } from '@app/domain/payments/company.switches';
import { MissingWalletComponent } from '@app/domain/wallets/missing-wallet.component';
import { decimalsOf } from '@app/domain/currencies/currency';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import type { MarketplaceOrdersUtils } from './marketplace-orders.utils';
import { SuggestedRateComponent } from './suggested-rate.component';
import { WalletBalanceSectionComponent } from './wallet-balance-section.component';
import { WhatHappensNextComponent } from './what-happens-next.component';

/** The form to post a trade: the amount, both currencies and the client's own rate. */
@Component({
  selector: 'v-trade-form',
  imports: [
    BrioBannerComponent,
    BrioAmountInputComponent,
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioSelectComponent,
    CurrencySelectorComponent,
    MissingWalletComponent,
    SuggestedRateComponent,
    WalletBalanceSectionComponent,
    WhatHappensNextComponent,
  ],
  host: { class: 'flex flex-col gap-6', '[inert]': 'booking.busy()' },
  templateUrl: './trade-form.component.html',
})
export class TradeFormComponent {
  readonly marketplaceOrdersUtils = input.required<MarketplaceOrdersUtils>();
  protected readonly utils = computed(() => this.marketplaceOrdersUtils());
  readonly currentPage = input.required<TradeSource>();
  protected readonly decimalsOf = decimalsOf;

  protected readonly paymentObstacle = companyPaymentObstacle('byTrade', 'Trades');
  /**
   * While a booking runs, `busy()` makes the host inert, so the fields can't change under the
   * order being sent.
   */
  protected readonly booking = oneAtATime();
  private readonly submitted = signal(false);
  /**
   * Follows the shared rate text but can also be set by hand. Text that can't be read as a number
   * gives null.
   */
  protected readonly rate = linkedSignal(() => readTypedAmount(this.utils().currentRateToDisplay()) ?? null);
  protected readonly amountError = computed(() =>
    this.submitted() && !readTypedAmount(this.utils().sellAmount()) ? 'Enter how much you sell.' : '',
  );
  protected readonly rateError = computed(() => (this.submitted() && !this.rate() ? 'Enter your rate.' : ''));
  /**
   * For a currency without decimals, only a fraction of zeros is cut: '1,500.00' becomes '1,500',
   * but '1,500.50' would stay whole.
   */
  protected readonly youGet = computed(() => {
    const text = moneyText('', this.utils().buyAmount());
    return decimalsOf(this.utils().currencyToSelector()) ? text : text.replace(/\.0+$/, '');
  });
  protected readonly expiries = computed(() => this.utils().expiryTimeValues);

  protected setRate(rate: number | null): void {
    this.utils().currentRateToDisplay.set(rate ? `${rate}` : '');
    // Set after the shared text, because a change of that text makes this linked signal start over
    // from the text read back.
    this.rate.set(rate);
  }

  protected async book(): Promise<void> {
    // Must come before the check below, since both errors are empty until this is true.
    this.submitted.set(true);
    if (this.amountError() || this.rateError() || this.paymentObstacle() || !this.utils().isSufficient()) return;
    await this.booking.run(() => this.utils().bookOrder());
    // Hides the errors again for the next trade. It is reached only if `run()` settles without
    // throwing.
    this.submitted.set(false);
  }
}

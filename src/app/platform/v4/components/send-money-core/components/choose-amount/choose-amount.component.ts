/*
 * Declares what the amount step of sending money takes in and reports back, on top of what it
 * inherits from SendStep. Choices leave it as events, with separate ones for a payment in the same
 * currency and for an exchange.
 */
import { Component, input, output } from '@angular/core';

import type { IBankAccount } from '@app/shared/models/bank.account';
import type { Order } from '@app/shared/models/money';
import type { Wallet } from '@app/shared/models/wallet';
import { FundSource, SameCurrencyPayload, SendStep, UnifiedRequestPayload, Workflow } from '../../send.types';

/** How much is sent, from which wallet, and at which live rate. */
@Component({ selector: 'v-choose-amount', template: '<ng-template #footer />' })
export class ChooseAmountComponent extends SendStep {
  readonly workflow = input.required<Workflow>();
  readonly isFromWallet = input(false);
  readonly currencyFrom = input<string>();
  readonly currencyTo = input<string>();
  /**
   * May be text as well as a number. Convert it before calculating: `'10' + 5` gives `'105'`, not
   * 15.
   */
  readonly amount = input<number | string>();
  readonly beneficiary = input<IBankAccount>();
  readonly sourceWallet = input<Wallet>();
  readonly walletFX = input(false);
  readonly isSameCurrency = input(false);
  readonly whitelistedCurrencies = input<readonly string[]>([]);
  readonly updateSourceType = output<FundSource>();
  readonly onSelectSameCurrencyAmount = output<SameCurrencyPayload>();
  readonly updateFxRequestPayload = output<UnifiedRequestPayload>();
  readonly onUpdateOrder = output<Order>();
}

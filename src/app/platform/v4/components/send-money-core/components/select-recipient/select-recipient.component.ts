/*
 * Declares what the recipient step takes in and reports back. Changes to the order and to the
 * request leave it as two separate events, so the parent can hold both.
 */
import { Component, input, output } from '@angular/core';

import type { IBankAccount } from '@app/shared/models/bank.account';
import type { AnyRecord, Order } from '@app/shared/models/money';
import type { Wallet } from '@app/shared/models/wallet';
import { SameCurrencyPayload, SendStep, UnifiedRequestPayload } from '../../send.types';

/** Who receives the money, what it is for, and the payment itself. */
@Component({ selector: 'v-select-recipient', template: '<ng-template #footer />' })
export class SelectRecipientComponent extends SendStep {
  readonly order = input<Order>();
  readonly sourceWallet = input<Wallet>();
  readonly account = input<IBankAccount>();
  /**
   * Starts as an empty object, so its fields can be read without a check. `unifiedRequestPayload`
   * starts as undefined and needs one.
   */
  readonly sameCurrencyPayload = input<SameCurrencyPayload>({});
  readonly unifiedRequestPayload = input<UnifiedRequestPayload>();
  readonly wallet = input<Wallet | null>();
  readonly amount = input<number | string>();
  readonly onUpdateOrder = output<Order>();
  readonly onUpdateRequest = output<AnyRecord>();
}

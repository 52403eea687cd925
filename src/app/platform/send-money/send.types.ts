import { Directive, Signal, TemplateRef, inject, signal, viewChild } from '@angular/core';

import type { ConversionPayment } from '@app/domain/orders/order';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { Wallet } from '@app/domain/wallets/wallet';

/** Where the money comes from: a chosen wallet, or a transfer from the client's bank. */
export enum ConversionSourceType {
  Wallet = 'wallet',
  Currency = 'currency',
}

export interface FundSource {
  sourceType: ConversionSourceType;
  sourceWallet?: Wallet;
  /** What an order can be paid from that was booked earlier: nobody knows which wallet was meant then. */
  offered?: readonly Wallet[];
}

/** An amount that is paid out as it is. */
export interface SameCurrencyPayload {
  amount?: number | string;
  /** Its code. */
  currency?: string;
  wallet?: Wallet | null;
}

/** A booked conversion, which lacks only which wallet pays, and where the money goes. */
export type UnifiedRequestPayload = Omit<ConversionPayment, 'sourceWalletId' | 'targetWalletId'>;

/** Whether the user may send money at all; others only look at orders. */
export function mayPay(): boolean {
  const { makePaymentToAccount, makePaymentToWallet } = CorePermission;
  return inject(AppDataService).checkIfPermissionExist([...makePaymentToAccount, ...makePaymentToWallet]);
}

/** A step of the stepper. Its template holds the buttons for the frame's footer in `<ng-template #footer>`. */
@Directive()
export abstract class SendStep {
  readonly footer = viewChild.required<TemplateRef<unknown>>('footer');
  /** Something is being booked or paid: the panel stays open until the answer. */
  readonly busy: Signal<boolean> = signal(false);
  /** A booked payment may be paid already, so it cannot be given up for another amount. */
  readonly isFinal: Signal<boolean> = signal(false);
}

import { Directive, Signal, TemplateRef, inject, signal, viewChild } from '@angular/core';

import type { ConversionPayment } from '@app/domain/orders/order';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { Wallet } from '@app/domain/wallets/wallet';

/** Where the money comes from: a selected wallet, or a transfer from the client's bank. */
export enum ConversionSourceType {
  Wallet = 'wallet',
  Currency = 'currency',
}

export interface FundSource {
  sourceType: ConversionSourceType;
  sourceWallet?: Wallet;
  /** The wallets that can pay an order that was booked earlier, as orders don't say which one was intended. */
  offeredWallets?: readonly Wallet[];
}

/** An amount that's paid without conversion. */
export interface SameCurrencyPayload {
  amount?: number | string;
  /** Currency code. */
  currency?: string;
  wallet?: Wallet | null;
}

/** A booked conversion without the paying wallet and the destination. */
export type UnifiedRequestPayload = Omit<ConversionPayment, 'sourceWalletId' | 'targetWalletId'>;

/** Whether the user may send money at all. Others can only view orders. */
export function canPay(): boolean {
  const { makePaymentToAccount, makePaymentToWallet } = CorePermission;
  return inject(AppDataService).checkIfPermissionExist([...makePaymentToAccount, ...makePaymentToWallet]);
}

/** A step of the stepper. Its template provides the buttons for the frame's footer in `<ng-template #footer>`. */
@Directive()
export abstract class SendStep {
  readonly footer = viewChild.required<TemplateRef<unknown>>('footer');
  /** Whether something is being booked or paid, which keeps the panel open until the response arrives. */
  readonly busy: Signal<boolean> = signal(false);
  /** Whether the payment may already have been made, so that it can't be given up for another amount. */
  readonly isFinal: Signal<boolean> = signal(false);
}

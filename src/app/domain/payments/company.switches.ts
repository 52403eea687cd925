import type { CompanySettings } from '@app/core/session/user.record';

/** What stops each kind of payment. Menus, panels and the back end ask the same. */
const stoppedBy = {
  fromWallet: ['walletOutDisabled'],
  toAccount: ['bankOutDisabled'],
  fromWalletToAccount: ['walletOutDisabled', 'bankOutDisabled'],
  toBusiness: ['blockB2BTransfer'],
} as const;

export type PaymentKind = keyof typeof stoppedBy;

export const SWITCHED_OFF = 'Switched off for your company';

/** Whether operators have stopped such payments for the company. */
export function isSwitchedOff(kind: PaymentKind, settings?: CompanySettings): boolean {
  return stoppedBy[kind].some((name) => !!settings?.[name]);
}

/** What an entry says in place of its own second line while it rests. */
export const restingIf = (isOff: boolean) => (isOff ? { disabled: true, text: SWITCHED_OFF } : {});

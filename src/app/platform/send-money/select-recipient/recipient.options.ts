import { CorePermission } from '@app/core/permissions/core.permissions';
import type { CompanySettings } from '@app/core/session/user.record';
import { paymentObstacle } from '@app/domain/payments/payment.stops';

/** A bank account, one of the client's own wallets, or another business on the platform. */
export type RecipientKind = 'account' | 'wallet' | 'business';

export interface RecipientOption {
  kind: RecipientKind;
  label: string;
  submitLabel: string;
  /** Why money can't be sent this way now. */
  obstacle?: string;
}

interface PayerContext {
  settings?: CompanySettings;
  /** Whether the money is in an FX balance, which never goes to others. */
  isFromFxBalance?: boolean;
  hasPermission: (permissions: readonly string[]) => boolean;
}

export const FX_BALANCE_OBSTACLE = 'This wallet holds money for conversions. It can only go to your own accounts.';

const { makePaymentToAccount, makePaymentToWallet } = CorePermission;
const optionsByKind = {
  account: {
    label: 'Bank account',
    submitLabel: 'Send to bank account',
    permission: makePaymentToAccount,
    payment: 'fromWalletToAccount',
  },
  wallet: {
    label: 'My own wallet',
    submitLabel: 'Send to wallet',
    permission: makePaymentToWallet,
    payment: undefined,
  },
  business: {
    label: 'Another business on Lumra',
    submitLabel: 'Send to another business',
    permission: makePaymentToWallet,
    payment: 'toBusiness',
  },
} as const;

/** The ways to pay out an order's money or, if it isn't an order, an amount without conversion. */
export function recipientOptions(
  isOrder: boolean,
  { settings, isFromFxBalance, hasPermission }: PayerContext,
): RecipientOption[] {
  const kinds: RecipientKind[] = ['account', isOrder ? 'wallet' : 'business'];
  return kinds.map((kind) => {
    const { label, submitLabel, permission, payment } = optionsByKind[kind];
    const reasons = [
      payment && paymentObstacle(payment, { settings }),
      kind === 'business' && isFromFxBalance && FX_BALANCE_OBSTACLE,
      !hasPermission(permission) &&
        'You don’t have the permission to send money this way. An administrator of your company can give it to you.',
    ];
    return { kind, label, submitLabel, obstacle: reasons.find((reason) => !!reason) || undefined };
  });
}

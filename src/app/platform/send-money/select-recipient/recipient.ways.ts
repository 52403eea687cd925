import { CorePermission } from '@app/core/permissions/core.permissions';
import type { CompanySettings } from '@app/core/session/user.record';
import { paymentObstacle } from '@app/domain/payments/payment.stops';

/** A bank account, one of the client's own wallets, or another business on the platform. */
export type RecipientKind = 'account' | 'wallet' | 'business';

export interface RecipientWay {
  kind: RecipientKind;
  label: string;
  /** Label of the button that sends the money. */
  action: string;
  /** Why money can't be sent this way now. */
  refusal?: string;
}

interface Rights {
  settings?: CompanySettings;
  /** Whether the money is in an FX balance, which never goes to others. */
  isOwnOnly?: boolean;
  holds: (permissions: readonly string[]) => boolean;
}

export const OWN_ONLY = 'This wallet holds money for conversions. It can only go to your own accounts.';

const { makePaymentToAccount, makePaymentToWallet } = CorePermission;
const ways = {
  account: {
    label: 'Bank account',
    action: 'Send to bank account',
    permission: makePaymentToAccount,
    payment: 'fromWalletToAccount',
  },
  wallet: { label: 'My own wallet', action: 'Send to wallet', permission: makePaymentToWallet, payment: undefined },
  business: {
    label: 'Another business on Lumra',
    action: 'Send to another business',
    permission: makePaymentToWallet,
    payment: 'toBusiness',
  },
} as const;

/** The ways to pay out an order's money or, if it isn't an order, an amount without conversion. */
export function recipientWays(isOrder: boolean, { settings, isOwnOnly, holds }: Rights): RecipientWay[] {
  const kinds: RecipientKind[] = ['account', isOrder ? 'wallet' : 'business'];
  return kinds.map((kind) => {
    const { label, action, permission, payment } = ways[kind];
    const reasons = [
      payment && paymentObstacle(payment, { settings }),
      kind === 'business' && isOwnOnly && OWN_ONLY,
      !holds(permission) &&
        'You don’t have the permission to send money this way. An administrator of your company can give it to you.',
    ];
    return { kind, label, action, refusal: reasons.find((reason) => !!reason) || undefined };
  });
}

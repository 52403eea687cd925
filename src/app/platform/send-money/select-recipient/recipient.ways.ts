import { CorePermission } from '@app/core/permissions/core.permissions';
import type { CompanySettings } from '@app/core/session/user.record';

/** A bank account, one of the client's own wallets, or another business on the platform. */
export type RecipientKind = 'account' | 'wallet' | 'business';

export interface RecipientWay {
  kind: RecipientKind;
  label: string;
  /** On the button that sends the money. */
  action: string;
  /** Why money cannot go this way now. */
  refusal?: string;
}

interface Rights {
  settings?: CompanySettings;
  holds: (permissions: readonly string[]) => boolean;
}

const { makePaymentToAccount, makePaymentToWallet } = CorePermission;
const ways = {
  account: {
    label: 'Bank account',
    action: 'Send to bank account',
    permission: makePaymentToAccount,
    blockedBy: 'walletOutDisabled',
  },
  wallet: { label: 'My own wallet', action: 'Send to wallet', permission: makePaymentToWallet, blockedBy: undefined },
  business: {
    label: 'Another business on Lumra',
    action: 'Send to another business',
    permission: makePaymentToWallet,
    blockedBy: 'blockB2BTransfer',
  },
} as const;

/** Where the money of an order can go, or else an amount that is paid out as it is. */
export function recipientWays(isOrder: boolean, { settings, holds }: Rights): RecipientWay[] {
  const kinds: RecipientKind[] = ['account', isOrder ? 'wallet' : 'business'];
  return kinds.map((kind) => {
    const { label, action, permission, blockedBy } = ways[kind];
    const isBlocked = !!blockedBy && !!settings?.[blockedBy];
    const refusal = isBlocked
      ? 'Your company cannot send money this way at the moment. Please contact us.'
      : holds(permission)
        ? undefined
        : 'You don’t have the permission to send money this way. An administrator of your company can give it to you.';
    return { kind, label, action, refusal };
  });
}

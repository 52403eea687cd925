/*
 * Turns an account's review status into the text, colours and notice to show for it, and picks the
 * name an account goes by. The results are shared constants, so callers must not change them.
 */
import type { Recipient } from '@app/domain/wallets/recipient';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import type { MessageKind } from '@brio/message-kinds';

interface Approval {
  text: string;
  badge: string;
  kind: MessageKind;
  /** What the status means for payments; absent if money can be sent. */
  notice?: string;
}

const inReview: Approval = {
  text: 'In review',
  badge: 'br-badge-warning',
  kind: 'warning',
  notice: 'We are checking this account. You can send money to it once it is approved.',
};

/**
 * The satisfies check makes compilation fail if a status has no entry here.
 */
const approvals = {
  pending: inReview,
  approved: { text: 'Approved', badge: 'br-badge-success', kind: 'success' },
  rejected: {
    text: 'Rejected',
    badge: 'br-badge-error',
    kind: 'error',
    notice: 'We could not approve this account, so no money can go to it. Check its details or ask our team.',
  },
} satisfies Record<NonNullable<Recipient['adminVerified']>, Approval>;

export function approvalOf({ adminVerified }: Recipient): Approval {
  // An account without a status counts as pending. The last fallback covers a status at runtime
  // that the type doesn't list.
  return approvals[adminVerified ?? 'pending'] ?? inReview;
}

/** Accounts held with a provider have a name of their own. */
export function nameOf(account: Recipient): string {
  // An empty name also ends up as "Unnamed account", because || is used and not ??.
  return (account.provider ? account.name : AccountUtils.getTitle(account)) || 'Unnamed account';
}

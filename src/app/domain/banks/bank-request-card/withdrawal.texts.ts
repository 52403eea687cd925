/*
 * Derives the card's texts and badge class from a withdrawal request.
 */
import type { BadgeKind } from '@app/core/helpers/status.badge';
import type { WithdrawalRequest } from './bank-request-card.component';
import type { WithdrawalState } from './withdrawal.actions';

const badges: Record<WithdrawalState, BadgeKind> = {
  requested: 'warning',
  processing: 'warning',
  hold: 'light',
  disputed: 'error',
  rejected: 'error',
  completed: 'success',
};

export const stateText = (state?: string): string => (state === 'disputed' ? 'pending review' : (state ?? ''));
/**
 * "hold" gives "br-badge-light", and a missing or unknown state gives "br-badge-secondary".
 */
export const badgeOf = (state?: WithdrawalState): string => `br-badge-${badges[state!] ?? 'secondary'}`;

/** The operator who acknowledged the request. */
export function acknowledgedBy({ audits }: WithdrawalRequest): string {
  const audit = audits?.find(({ subType }) => subType === 'Acknowledge Withdrawal Request');
  // The profile takes precedence over the nested user. Without either, the name is an empty
  // string.
  const { firstName, lastName } = audit?.userRecord?.profile ?? audit?.user?.user ?? {};
  // Leaves no stray space when one name is missing.
  return [firstName, lastName].filter(Boolean).join(' ');
}

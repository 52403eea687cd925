/*
 * Turns an account's review state into a label and a badge class, both taken from one table so
 * that they always match.
 */
import { type Badges, badgeOf } from '@app/core/helpers/status.badge';
import type { Recipient } from '@app/domain/wallets/recipient';

type Reviewed = Pick<Recipient, 'adminVerified'>;
const badges = {
  pending: ['Pending', 'warning'],
  approved: ['Approved', 'success'],
  rejected: ['Rejected', 'error'],
} satisfies Badges<NonNullable<Recipient['adminVerified']>>;
/**
 * An account without a review state counts as pending.
 */
const badge = ({ adminVerified }: Reviewed) => badgeOf(badges, adminVerified ?? 'pending');

export const reviewName = (recipient: Reviewed) => badge(recipient)[0];
/**
 * "approved" gives "br-badge br-badge-success".
 */
export const reviewBadge = (recipient: Reviewed) => `br-badge br-badge-${badge(recipient)[1]}`;

import type { Recipient } from '@app/domain/wallets/recipient';

type Reviewed = Pick<Recipient, 'adminVerified'>;
const names = { pending: 'Pending', approved: 'Approved', rejected: 'Rejected' };
const kinds = { pending: 'warning', approved: 'success', rejected: 'error' };

export const reviewName = ({ adminVerified }: Reviewed) => names[adminVerified ?? 'pending'];
export const reviewBadge = ({ adminVerified }: Reviewed) => `br-badge br-badge-${kinds[adminVerified ?? 'pending']}`;

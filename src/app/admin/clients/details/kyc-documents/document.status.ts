import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import type { KycDocument } from '@app/domain/documents/document';

type Status = NonNullable<KycDocument['status']>;

export const statuses: Record<Status, { name: string; look: string; notice: string }> = {
  pending: { name: 'To review', look: 'br-badge-warning', notice: 'Document Reverted' },
  approved: { name: 'Approved', look: 'br-badge-success', notice: 'Document Approved' },
  disapproved: { name: 'Rejected', look: 'br-badge-error', notice: 'Document Rejected' },
};

export const statusOf = ({ status = 'pending' }: KycDocument): { name: string; look: string } =>
  statuses[status] ?? { name: new EnumFormatterPipe().transform(status), look: 'br-badge-error' };

/** Notice shown when a change decides the client's verification as a whole. */
export const verdict = (isDone: boolean) =>
  isDone ? 'KYC approved and user moved to Verified list' : 'KYC rejected and user moved to Unverified list';

/*
 * Maps a document's status to its label, badge and notices. The panel takes the badge from
 * statusOf() and the notice after a decision from statuses.
 */
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import type { KycDocument } from '@app/domain/documents/document';

type Status = NonNullable<KycDocument['status']>;

export const statuses: Record<Status, { name: string; badgeClass: string; notice: string }> = {
  pending: { name: 'To review', badgeClass: 'br-badge-warning', notice: 'Document Reverted' },
  approved: { name: 'Approved', badgeClass: 'br-badge-success', notice: 'Document Approved' },
  disapproved: { name: 'Rejected', badgeClass: 'br-badge-error', notice: 'Document Rejected' },
};

/**
 * A missing status counts as pending. One that isn't in the table still gets a readable name, with
 * the error badge, instead of breaking the template.
 */
export const statusOf = ({ status = 'pending' }: KycDocument): { name: string; badgeClass: string } =>
  statuses[status] ?? { name: new EnumFormatterPipe().transform(status), badgeClass: 'br-badge-error' };

/** Notice shown when a change decides the client's verification as a whole. */
export const verificationMessage = (isVerified: boolean) =>
  isVerified ? 'KYC approved and user moved to Verified list' : 'KYC rejected and user moved to Unverified list';

import type { Badges } from '@app/core/helpers/status.badge';
import { EDocumentStatus } from './document';

/** Document statuses as clients see them. */
export const documentBadges = {
  [EDocumentStatus.APPROVED]: ['Approved', 'success'],
  [EDocumentStatus.PENDING]: ['Approval Pending', 'warning'],
  [EDocumentStatus.DISAPPROVED]: ['Rejected', 'error'],
} satisfies Badges<EDocumentStatus>;

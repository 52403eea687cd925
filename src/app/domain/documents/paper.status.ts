import type { Badges } from '@app/core/helpers/status.badge';
import { EDocumentStatus } from './document';

/** What has become of a paper, as clients read it. */
export const paperBadges = {
  [EDocumentStatus.APPROVED]: ['Approved', 'success'],
  [EDocumentStatus.PENDING]: ['Approval Pending', 'warning'],
  [EDocumentStatus.DISAPPROVED]: ['Rejected', 'error'],
} satisfies Badges<EDocumentStatus>;

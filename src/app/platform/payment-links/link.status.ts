/*
 * Maps the status of a link to the name and badge class that the interface shows for it.
 */
import { EPaymentLinkStatus as Status } from '@app/domain/payment-links/payment.link';

/** The statuses of a link, as named in lists, filters and details. */
export const statuses: { value: Status; name: string; badgeClass: string }[] = [
  { value: Status.ACTIVE, name: 'Pending', badgeClass: 'br-badge-warning' },
  { value: Status.PAID, name: 'Completed', badgeClass: 'br-badge-success' },
  { value: Status.EXPIRED, name: 'Expired', badgeClass: 'br-badge-error' },
  { value: Status.CANCELLED, name: 'Cancelled', badgeClass: 'br-badge-light' },
];

export function statusOf(status: string): { name: string; badgeClass: string } {
  // An unknown status appears under its own raw value with the light badge, so callers needn't
  // handle a missing entry.
  return statuses.find(({ value }) => value === status) ?? { name: status, badgeClass: 'br-badge-light' };
}

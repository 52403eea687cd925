import { EPaymentLinkStatus as Status } from '@app/domain/payment-links/payment.link';

/** The statuses of a link, as named in lists, filters and details. */
export const statuses: { value: Status; name: string; look: string }[] = [
  { value: Status.ACTIVE, name: 'Pending', look: 'br-badge-warning' },
  { value: Status.PAID, name: 'Completed', look: 'br-badge-success' },
  { value: Status.EXPIRED, name: 'Expired', look: 'br-badge-error' },
  { value: Status.CANCELLED, name: 'Cancelled', look: 'br-badge-light' },
];

export function statusOf(status: string): { name: string; look: string } {
  return statuses.find(({ value }) => value === status) ?? { name: status, look: 'br-badge-light' };
}

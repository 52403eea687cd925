/**
 * Heading and badge classes for the outcome of a check, looked up in a fixed table by the name of
 * the vendor's event.
 */
export interface VerificationStatus {
  heading: string;
  classes: string;
}

/** Status shown for each of the identity vendor's events. */
const statuses: Record<string, VerificationStatus> = {
  'verification.cancelled': { heading: 'Verification Cancelled', classes: 'br-badge-warning' },
  'verification.accepted': { heading: 'Verification Accepted', classes: 'br-badge-success' },
  'verification.declined': { heading: 'Verification Declined', classes: 'br-badge-error' },
  'request.pending': { heading: 'Verification Pending', classes: 'br-badge-info' },
  'request.invalid': { heading: 'Verification Invalid', classes: 'br-badge-error' },
};

/**
 * An event that the table lacks gives undefined, and the panel then has no badge.
 */
export function getShuftiVerificationStatus(event?: string | null): VerificationStatus | undefined {
  return statuses[event ?? ''];
}

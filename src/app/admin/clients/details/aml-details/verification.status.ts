export interface VerificationStatus {
  heading: string;
  look: string;
}

/** Status shown for each of the identity vendor's events. */
const statuses: Record<string, VerificationStatus> = {
  'verification.cancelled': { heading: 'Verification Cancelled', look: 'br-badge-warning' },
  'verification.accepted': { heading: 'Verification Accepted', look: 'br-badge-success' },
  'verification.declined': { heading: 'Verification Declined', look: 'br-badge-error' },
  'request.pending': { heading: 'Verification Pending', look: 'br-badge-info' },
  'request.invalid': { heading: 'Verification Invalid', look: 'br-badge-error' },
};

export function getShuftiVerificationStatus(event?: string | null): VerificationStatus | undefined {
  return statuses[event ?? ''];
}

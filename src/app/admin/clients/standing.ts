import { Company, EClientStatus } from '@app/core/session/company';
import { EArchiveLevel, EMiscLabel, EUserAction } from '@app/domain/people/admin.action.request';

export type UserActionName = 'revoke' | 'archive' | 'delete';

/** What an action means for a client in its current status. */
export interface Standing {
  title: string;
  action: EUserAction;
  /** Whether the action is already in force, so that the request lifts it. */
  inForce: boolean;
  levels: { name: string; value: string }[];
  preset: string | null;
  suggestions: string[];
  /** Whether it takes something away from the client. */
  isHarsh: boolean;
  /** What it means for the company's users. */
  means: string;
  /** The client's status afterwards. */
  after: EClientStatus;
}

const SHUT_OUT = 'Everyone at the company is signed out at once, and cannot sign in again.';
const LET_IN = 'Its users can sign in again.';

const { SOFT_ARCHIVE, HARD_ARCHIVE } = EArchiveLevel;

export function standingFor(action: UserActionName, status?: EClientStatus | null): Standing {
  const out = Company.lockoutReason(status) ? 'Its users still can’t sign in.' : SHUT_OUT;
  if (action === 'revoke') {
    const inForce = Company.isBlocked(status);
    return {
      title: inForce ? 'Restore access' : 'Revoke access',
      action: EUserAction.INACTIVE,
      inForce,
      levels: [],
      preset: EMiscLabel.OTHER,
      suggestions: inForce
        ? []
        : [
            "Haven't logged in since last 1 year",
            'No transactions since last 1 year',
            'Fraud Activity',
            'Reported',
            'Need investigation',
          ],
      isHarsh: !inForce,
      means: inForce ? LET_IN : out,
      after: inForce ? EClientStatus.ACTIVE : EClientStatus.BLOCKED,
    };
  }
  if (action === 'archive') {
    const inForce = Company.isArchive(status);
    const verb = inForce ? 'Unarchive' : 'Archive';
    return {
      title: `${verb} client`,
      action: EUserAction.ARCHIVE,
      inForce,
      levels: [
        { name: `Soft ${verb}`, value: SOFT_ARCHIVE },
        { name: `Hard ${verb}`, value: HARD_ARCHIVE },
      ],
      preset: null,
      suggestions: inForce ? [] : ['Duplicate Profile', 'Offboard Business', 'Individual Profile'],
      isHarsh: !inForce,
      means: inForce ? LET_IN : out,
      after: inForce ? EClientStatus.ACTIVE : EClientStatus.INACTIVE,
    };
  }
  return {
    title: 'Delete client',
    action: EUserAction.DELETE,
    // Deletions are always sent with `state: false`.
    inForce: true,
    levels: [{ name: 'Delete', value: 'hard_delete' }],
    preset: null,
    suggestions: ['Requested by client', 'Invalid Business'],
    isHarsh: true,
    means: out,
    after: EClientStatus.DELETED,
  };
}

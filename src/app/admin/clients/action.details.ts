/*
 * Works out what revoking, archiving or deleting means for a client, given its current status.
 * Revoking and archiving are switches: if they are already in force, the same action name yields
 * the details for undoing them. The results supply the form's wording and choices, the direction
 * of the request and the status to expect afterwards.
 */
import { Company, EClientStatus } from '@app/core/session/company';
import { EArchiveLevel, EMiscLabel, EUserAction } from '@app/domain/people/admin.action.request';

export type UserActionName = 'revoke' | 'archive' | 'delete';

/** What an action means for a client in its current status. */
export interface ActionDetails {
  title: string;
  action: EUserAction;
  /** Whether the action is already in force, so that the request lifts it. */
  inForce: boolean;
  levels: { name: string; value: string }[];
  /**
   * Null makes the operator choose a level. Revoking has no levels to choose from, so it needs a
   * value here, as the form isn't sent without one.
   */
  defaultLevel: string | null;
  suggestions: string[];
  /** Whether it takes something away from the client. */
  isRestrictive: boolean;
  /** What it means for the company's users. */
  consequence: string;
  /**
   * The status that shows that the request took effect. The names cross over: the action INACTIVE
   * leads to the status BLOCKED, while ARCHIVE leads to the status INACTIVE.
   */
  resultingStatus: EClientStatus;
}

const SIGNED_OUT = 'Everyone at the company is signed out at once, and cannot sign in again.';
const CAN_SIGN_IN = 'Its users can sign in again.';

const { SOFT_ARCHIVE, HARD_ARCHIVE } = EArchiveLevel;

export function actionDetailsFor(action: UserActionName, status?: EClientStatus | null): ActionDetails {
  // A client that is locked out already loses nothing more, so the text says that this stays so
  // instead of announcing a sign-out.
  const lockoutText = Company.lockoutReason(status) ? 'Its users still can’t sign in.' : SIGNED_OUT;
  if (action === 'revoke') {
    const inForce = Company.isBlocked(status);
    return {
      title: inForce ? 'Restore access' : 'Revoke access',
      action: EUserAction.INACTIVE,
      inForce,
      levels: [],
      defaultLevel: EMiscLabel.OTHER,
      suggestions: inForce
        ? []
        : [
            "Haven't logged in since last 1 year",
            'No transactions since last 1 year',
            'Fraud Activity',
            'Reported',
            'Need investigation',
          ],
      isRestrictive: !inForce,
      consequence: inForce ? CAN_SIGN_IN : lockoutText,
      resultingStatus: inForce ? EClientStatus.ACTIVE : EClientStatus.BLOCKED,
    };
  }
  if (action === 'archive') {
    // For an archived client this gives "Unarchive client", the levels "Soft Unarchive" and "Hard
    // Unarchive", no suggested reasons and the expected status ACTIVE.
    const inForce = Company.isArchive(status);
    const label = inForce ? 'Unarchive' : 'Archive';
    return {
      title: `${label} client`,
      action: EUserAction.ARCHIVE,
      inForce,
      levels: [
        { name: `Soft ${label}`, value: SOFT_ARCHIVE },
        { name: `Hard ${label}`, value: HARD_ARCHIVE },
      ],
      defaultLevel: null,
      suggestions: inForce ? [] : ['Duplicate Profile', 'Offboard Business', 'Individual Profile'],
      isRestrictive: !inForce,
      consequence: inForce ? CAN_SIGN_IN : lockoutText,
      resultingStatus: inForce ? EClientStatus.ACTIVE : EClientStatus.INACTIVE,
    };
  }
  return {
    title: 'Delete client',
    action: EUserAction.DELETE,
    // Deletions are always sent with `state: false`.
    inForce: true,
    levels: [{ name: 'Delete', value: 'hard_delete' }],
    defaultLevel: null,
    suggestions: ['Requested by client', 'Invalid Business'],
    isRestrictive: true,
    consequence: lockoutText,
    resultingStatus: EClientStatus.DELETED,
  };
}

import { type Badge, type Badges, badgeOf } from '@app/core/helpers/status.badge';
import { EUserProfileType, EUserStatus } from '@app/core/session/user.profile';
import type { UserRecord } from '@app/core/session/user.record';

export type StatusAction = 'Block' | 'Unblock' | 'Archive' | 'Unarchive';
export type MemberAction = StatusAction | 'edit' | 'verificationLink' | 'passwordMail' | 'newPassword';

interface Actor {
  /** Whether an operator is working on a client's team. */
  isAdmin: boolean;
  loggedInUser?: Pick<UserRecord, 'id'>;
}

/** Clients can't lock themselves or the owner out of their team. */
export function canArchiveOrSendPasswordMail(member: UserRecord, { isAdmin, loggedInUser }: Actor): boolean {
  const isOwner = member.profile?.userType === EUserProfileType.CLIENT_SUPER_ADMIN;
  return isAdmin || (member.id !== loggedInUser?.id && !isOwner);
}

/** What a user who may change the team can do with a member. */
export function actionsOn(member: UserRecord, actor: Actor): MemberAction[] {
  const { status, isEmailVerified } = member.profile ?? {};
  const canLockOut = canArchiveOrSendPasswordMail(member, actor);
  if (status === EUserStatus.DELETED) return [];
  if (status === EUserStatus.INACTIVE) return canLockOut ? ['Unarchive'] : [];
  const emailActions: MemberAction[] = isEmailVerified ? [] : ['verificationLink'];
  if (!canLockOut) return ['edit', ...emailActions];
  const blockAction = status === EUserStatus.BLOCKED ? 'Unblock' : 'Block';
  return ['edit', ...emailActions, 'passwordMail', 'newPassword', blockAction, 'Archive'];
}

export const statusAfter: Record<StatusAction, EUserStatus> = {
  Block: EUserStatus.BLOCKED,
  Unblock: EUserStatus.ACTIVE,
  Archive: EUserStatus.INACTIVE,
  Unarchive: EUserStatus.ACTIVE,
};

/** Whether the member has the status that the action leads to. Unarchived members may still be blocked. */
export function hasStatusAfter(action: StatusAction, { profile }: UserRecord): boolean {
  const isUnarchived = action === 'Unarchive' && profile?.status === EUserStatus.BLOCKED;
  return isUnarchived || profile?.status === statusAfter[action];
}

/** What an action means for the member. */
export const meaningOf: Record<StatusAction, string> = {
  Block: 'They cannot sign in until you unblock them. A company card keeps working until you block it too.',
  Unblock: 'They can sign in again.',
  Archive: 'They cannot sign in until you unarchive them. A company card keeps working until you block it too.',
  Unarchive: 'They rejoin your team.',
};

/** The message after a change. Members who were unarchived may still need a password. */
export function outcomeOf(action: StatusAction, { profile }: UserRecord): string {
  if (action === 'Unarchive' && profile?.status === EUserStatus.BLOCKED)
    return 'Account successfully unarchived. Please send password setup link to user.';
  const verb = action.toLowerCase();
  return `Account successfully ${verb}${verb.endsWith('k') ? 'ed' : 'd'}.`;
}

const badges: Badges<EUserStatus> = {
  [EUserStatus.ACTIVE]: ['Active', 'success'],
  [EUserStatus.BLOCKED]: ['Blocked', 'error'],
  [EUserStatus.INACTIVE]: ['Archived', 'dark'],
  [EUserStatus.DELETED]: ['Deleted', 'dark'],
};

export function statusBadge({ profile }: UserRecord): Badge {
  const { status = EUserStatus.ACTIVE, lastLoginAt, isEmailVerified } = profile ?? {};
  const isInvited = status === EUserStatus.ACTIVE && !lastLoginAt && !isEmailVerified;
  return isInvited ? ['Invited', 'warning'] : badgeOf(badges, status);
}

export function fullName({ profile }: UserRecord): string {
  return [profile?.firstName, profile?.lastName].filter(Boolean).join(' ') || (profile?.email ?? '');
}

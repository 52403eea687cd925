import { dayOf } from '@app/core/format/read.date';
import { today } from '@brio/now';
import type { AccessEntry, AccessLevel, PersonStamp, SupportCase } from '@app/domain/cases/case';

export const accessLevels: Record<AccessLevel, string> = {
  owner: 'Owner',
  assignee: 'Assignee',
  watcher: 'Watcher',
  client: 'Client',
  team_write: 'Team',
};

/** Whether the client is included in the case. `isReadByClient` also considers whether the case is private. */
export function includesClient(permissions: readonly AccessEntry[] = []): boolean {
  return permissions.some(({ user, accessLevel }) => user.type === 'user' || accessLevel === 'client');
}

/** Whether the client can read the case's description and open its files. */
export function isReadByClient({ permissions, isPrivate }: SupportCase): boolean {
  return !isPrivate && includesClient(permissions);
}

/** Describes what including the client means. Clients can't see private cases. */
export const clientAccessText = (isPrivate?: boolean): string =>
  isPrivate ? 'The client is named in this case' : 'The client sees this case and can answer';

export function ownerOf(permissions: readonly AccessEntry[] = []): PersonStamp | undefined {
  return permissions.find(({ accessLevel }) => accessLevel === 'owner')?.user;
}

/** Whether the due day is over. Only open and pending cases can be overdue. */
export function isOverdue(ticket?: Pick<SupportCase, 'dueDate' | 'status'>): boolean {
  return !!ticket?.dueDate && ['open', 'pending'].includes(ticket.status) && dayOf(ticket.dueDate)! < today();
}

/** Names the access levels that an operator has on a case. */
export function getRole({ permissions = [] }: SupportCase, reference?: string): string {
  const entries = permissions.filter(({ user }) => user.clientReference === reference);
  return [...new Set(entries.map(({ accessLevel }) => accessLevels[accessLevel]))].join(', ');
}

/** Shown if a client should be included in a case but isn't known. */
export const MISSING_CLIENT_ERROR = 'Error occurred. No user found to include in ticket. Try refreshing the page.';

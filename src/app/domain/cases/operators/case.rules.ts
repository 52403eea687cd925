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

/** Whether the client reads the case, and what is replied there. */
export function includesClient(permissions: readonly AccessEntry[] = []): boolean {
  return permissions.some(({ user, accessLevel }) => user.type === 'user' || accessLevel === 'client');
}

/** Whether the client reads its description, and opens its files. */
export function isReadByClient({ permissions, isPrivate }: SupportCase): boolean {
  return !isPrivate && includesClient(permissions);
}

/** What it means that the client is included: nobody outside finds a private case. */
export const clientPart = (isPrivate?: boolean): string =>
  isPrivate ? 'The client is named in this case' : 'The client sees this case and can answer';

export function ownerOf(permissions: readonly AccessEntry[] = []): PersonStamp | undefined {
  return permissions.find(({ accessLevel }) => accessLevel === 'owner')?.user;
}

/** Once the day is over. Cases that are done have no date to miss. */
export function isOverdue(ticket?: Pick<SupportCase, 'dueDate' | 'status'>): boolean {
  return !!ticket?.dueDate && ['open', 'pending'].includes(ticket.status) && dayOf(ticket.dueDate)! < today();
}

/** What the signed-in operator may do on a case, by name. */
export function getRole({ permissions }: SupportCase, reference?: string): string {
  const levels = permissions.filter(({ user }) => user.clientReference === reference);
  return [...new Set(levels.map(({ accessLevel }) => accessLevels[accessLevel]))].join(', ');
}

/** Said where a client is to take part in a case, and is not known. */
export const NO_CLIENT = 'Error occurred. No user found to include in ticket. Try refreshing the page.';

import type { BrioOption } from '@brio/select.component';
import type { StoredUpload } from '@app/domain/documents/document-uploader.component';

export type CasePriority = 'low' | 'medium' | 'high' | 'urgent';
export type CaseStatus = 'open' | 'pending' | 'resolved' | 'closed';
export type CaseType = 'question' | 'incident' | 'request' | 'refund';

export const CM_Priority: readonly BrioOption<CasePriority>[] = [
  { name: 'Low', value: 'low' },
  { name: 'Medium', value: 'medium' },
  { name: 'High', value: 'high' },
  { name: 'Urgent', value: 'urgent' },
];
export const TicketStatus: readonly BrioOption<CaseStatus>[] = [
  { name: 'Open', value: 'open' },
  { name: 'Pending', value: 'pending' },
  { name: 'Resolved', value: 'resolved' },
  { name: 'Closed', value: 'closed' },
];
export const TicketType: readonly BrioOption<CaseType>[] = [
  { name: 'Question', value: 'question' },
  { name: 'Incident', value: 'incident' },
  { name: 'Request', value: 'request' },
  { name: 'Refund', value: 'refund' },
];

/** The longest summary or title that operators can enter for a case, template or macro. */
export const MAX_SUMMARY_LENGTH = 50;

/** A person on a case, or a team of operators, identified by `clientReference`. */
export interface PersonStamp {
  clientReference?: string;
  firstName?: string;
  lastName?: string;
  type: 'admin' | 'user' | 'team';
  email?: string;
  lumraId?: number;
  /** Name of the role. */
  team?: string;
  id?: number;
}

/** `owner` raised the case, `client` is included in a case that an operator raised, and `team_write` is a team. */
export type AccessLevel = 'owner' | 'assignee' | 'watcher' | 'client' | 'team_write';

export interface AccessEntry {
  accessLevel: AccessLevel;
  user: PersonStamp;
}

export interface CaseAttachment extends StoredUpload {
  uploadedOn: string;
}

export interface CaseTag {
  name: string;
  /** "new" for a tag that the back end doesn't know yet. */
  type?: string;
}

/** A support case. On screen it's called a case, in many identifiers a ticket. */
export interface SupportCase {
  id: string;
  /** Identifies the conversation and the history of the case. */
  ticketId: string;
  /** Reference of what the case is about. */
  againstId: string;
  summary: string;
  description?: string;
  status: CaseStatus | 'archived';
  priority: CasePriority;
  type: CaseType;
  tags?: CaseTag[];
  dueDate?: string | null;
  permissions?: AccessEntry[];
  /** Whether access is restricted to `teams`. */
  restrictAccess?: boolean;
  teams?: { name: string }[];
  attachments?: CaseAttachment[];
  isPrivate?: boolean;
  metaData?: { companyId?: number; beneficiaryId?: number; beneficiaryReference?: string; clientReference?: string };
  /** From 1 to 5; may arrive as text. */
  rating?: number | string;
  feedback?: string;
  isReopen?: boolean;
  reopenReason?: string;
  isEscalated?: boolean;
  createdAt?: string;
  modifiedAt?: string;
}

/** The changed fields of a case, and who changed them. */
export type CaseChange = Partial<SupportCase> & { author?: PersonStamp };

/** A message in a case. Private messages are notes that clients don't see. */
export interface ConversationEntry {
  id?: string;
  ticketId: string;
  /** Markup, or plain text. */
  text: string;
  isPrivate: boolean;
  author: PersonStamp;
  createdAt?: string;
}

export interface CaseHistoryEntry {
  id: string;
  property: string;
  value: unknown;
  oldValue?: unknown;
  author?: PersonStamp;
  createdAt?: string;
}

/** A template for new cases. Clients choose from those that are visible to them. */
export interface CaseTemplate extends Partial<
  Pick<SupportCase, 'summary' | 'description' | 'status' | 'priority' | 'type' | 'tags' | 'isPrivate'>
> {
  id: string;
  title: string;
  visibleFor: 'all' | 'admin' | 'client';
  assignees?: PersonStamp[];
  createdAt?: string;
  modifiedAt?: string;
}

/** A text that operators can insert into their messages. */
export interface Macro {
  id: string;
  title: string;
  response: string;
  visibleFor: 'all' | 'reply' | 'notes';
}

/** Statistics about the cases of an operator or a team. */
export interface CaseFigures {
  waitingForFirstReply: number;
  unassigned: number;
  open: number;
  pending: number;
  /** Seconds, in the first element, if anybody has been answered yet. */
  firstResponseTime?: { firstResponseTime: number }[];
  closed: number;
  resolved: number;
  satisfaction: number;
  escalated: number;
  overdue: number;
  reopened: number;
}

/*
 * Turns the entries of a case's history into text for operators. `sentenceOf` gives a full
 * sentence for the properties that have one and `undefined` for the rest, for which the two
 * `getFriendly` functions supply a name and a value.
 */
import { dayOf } from '@app/core/format/read.date';
import type { AccessEntry, CaseAttachment, CaseHistoryEntry, CaseTag } from '@app/domain/cases/case';
import { nameForOperators } from '@app/domain/cases/person.stamp';

const friendlyNames: Record<string, string> = {
  dueDate: 'due Date',
  isPrivate: 'private',
  isReopen: 'reopen',
  reopenReason: 'reopen Reason',
  isEscalated: 'escalated',
};

/** Changes that are described in a sentence. For others, the old and the new value are shown. */
const sentences: Record<string, (value: any) => string> = {
  isPrivate: (isPrivate) => (isPrivate ? 'made the case private' : 'made the case no longer private'),
  isEscalated: () => 'escalated the case',
  isReopen: () => 'reopened the case',
  // A rating of 4 becomes "rated the help 4 out of 5".
  rating: (rating) => `rated the help ${rating} out of 5`,
  reopenReason: (reason) => `gave the reason “${reason}”`,
  feedback: (feedback) => `wrote “${feedback}”`,
  // The value is the complete list after the change, so the sentence says "set" and not "added".
  tags: (tags: CaseTag[]) => `set the tags to ${joinNames(tags.map(({ name }) => name))}`,
  attachments: (files: CaseAttachment[]) => `set the attachments to ${joinNames(files.map((file) => file.fileName))}`,
  permissions: (access: AccessEntry[]) =>
    `gave access to ${joinNames(access.map(({ user }) => nameForOperators(user)))}`,
};

/**
 * Repeated names appear once: `['A', 'A', 'B']` gives "A, B". An empty list gives "none".
 */
function joinNames(names: string[]): string {
  return [...new Set(names)].join(', ') || 'none';
}

/**
 * A property without an entry keeps its own name, such as "status".
 */
export function getFriendlyPropertyName(property: string): string {
  return friendlyNames[property] ?? property;
}

/** Formats due dates like "Mon Dec 21 2026". Other values stay as they are, and empty ones become "-". */
export function getFriendlyPropertyValue(property: string, value: unknown): string {
  // `false` and 0 aren't empty: they become "false" and "0".
  if (value === null || value === undefined || value === '') return '-';
  return property === 'dueDate' ? (dayOf(`${value}`)?.toDateString() ?? '-') : `${value}`;
}

/**
 * An empty value gives `undefined` too, so the sentences can rely on having a value.
 */
export function sentenceOf({ property, value }: CaseHistoryEntry): string | undefined {
  return value === null || value === undefined ? undefined : sentences[property]?.(value);
}

/*
 * Holds the choices for a template's audience and turns stored option values into the names that
 * the list and the viewing panel show.
 */
import { CM_Priority, type CaseTemplate, TicketStatus, TicketType } from '@app/domain/cases/case';
import type { BrioOption } from '@brio/select.component';

export const audiences: readonly BrioOption<CaseTemplate['visibleFor']>[] = [
  { name: 'All', value: 'all' },
  { name: 'Admin', value: 'admin' },
  { name: 'Client', value: 'client' },
];

const optionsByField = { type: TicketType, priority: CM_Priority, status: TicketStatus, visibleFor: audiences };

/** The display name of an option, "-" if unknown. */
export function optionNameOf(field: keyof typeof optionsByField, value?: string): string {
  // The cast gives the differently typed lists one common type to search. For example,
  // "visibleFor" with "client" gives "Client", and a missing value gives "-".
  return (optionsByField[field] as readonly BrioOption[]).find((option) => option.value === value)?.name ?? '-';
}

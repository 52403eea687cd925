import { CM_Priority, type CaseTemplate, TicketStatus, TicketType } from '@app/domain/cases/case';
import type { BrioOption } from '@brio/select.component';

export const audiences: readonly BrioOption<CaseTemplate['visibleFor']>[] = [
  { name: 'All', value: 'all' },
  { name: 'Admin', value: 'admin' },
  { name: 'Client', value: 'client' },
];

const choices = { type: TicketType, priority: CM_Priority, status: TicketStatus, visibleFor: audiences };

/** The display name of an option, "-" if unknown. */
export function nameIn(field: keyof typeof choices, value?: string): string {
  return (choices[field] as readonly BrioOption[]).find((one) => one.value === value)?.name ?? '-';
}

/*
 * Lists cases as buttons and emits the one that is pressed. It keeps no state of its own: the host
 * supplies the rows and says which case is open, and that row is highlighted. Names, priorities
 * and the style of the due date are worked out from each case whenever the template is evaluated.
 */
import { Component, input, output } from '@angular/core';
import { isSameDay } from 'date-fns';

import { FormatDayPipe } from '@app/core/format/format-date.pipe';
import { dayOf } from '@app/core/format/read.date';
import type { PageRows } from '@app/core/requests/responses';
import { CM_Priority, type SupportCase } from '@app/domain/cases/case';
import { CaseStatusDirective } from '@app/domain/cases/case.status.directive';
import { nameForOperators } from '@app/domain/cases/person.stamp';
import { isOverdue } from './case.rules';
import { today } from '@brio/now';

/** A list of cases to pick from, with their due dates. */
@Component({
  selector: 'app-operator-case-rows',
  imports: [FormatDayPipe, CaseStatusDirective],
  host: { class: 'block' },
  template: `
    <ul>
      @for (ticket of items(); track ticket.id) {
        <li class="border-b border-line">
          <button
            type="button"
            class="block w-full px-gutter py-2.5 text-left text-control -outline-offset-2! transition-colors duration-quick"
            [class]="ticket.ticketId === active() ? 'bg-brand-soft/50' : 'hover:bg-sunken/50'"
            [attr.aria-current]="ticket.ticketId === active() || null"
            (click)="selected.emit(ticket)"
          >
            <span class="flex items-center justify-between gap-3">
              <span class="truncate font-bold">{{ ticket.summary }}</span>
              <span [caseStatus]="ticket.status"></span>
            </span>
            <span class="mt-1 flex justify-between gap-3 text-ink-soft">
              <span class="truncate">{{ ticket.againstId }}, {{ priorityOf(ticket) }}</span>
              @if (ticket.dueDate) {
                <span class="shrink-0" [class]="dueDateClass(ticket)">
                  {{ isOverdue(ticket) ? 'Overdue' : 'Due' }} {{ ticket.dueDate | formatDay }}
                </span>
              }
            </span>
            <span class="block truncate text-ink-soft">{{ assigneesOf(ticket) || 'No assignee' }}</span>
          </button>
        </li>
      }
    </ul>
  `,
})
export class OperatorCaseRowsComponent {
  readonly items = input.required<PageRows<SupportCase>>();
  /** The `ticketId` of the open case. */
  readonly active = input<string>();
  readonly selected = output<SupportCase>();

  /**
   * Made a member because a template can only reach what its component exposes.
   */
  protected readonly isOverdue = isOverdue;

  /**
   * A priority that `CM_Priority` doesn't list is shown as its raw value.
   */
  protected priorityOf({ priority }: SupportCase): string {
    return CM_Priority.find(({ value }) => value === priority)?.name ?? priority;
  }

  /**
   * Gives an empty string if the case has no permissions or none of them is an assignee, and the
   * template then shows 'No assignee'. Two assignees are joined as 'A, B'.
   */
  protected assigneesOf({ permissions = [] }: SupportCase): string {
    return permissions
      .filter(({ accessLevel }) => accessLevel === 'assignee')
      .map(({ user }) => nameForOperators(user))
      .join(', ');
  }

  /**
   * Tests for overdue first, so that red wins if a case is both overdue and due today.
   */
  protected dueDateClass(ticket: SupportCase): string {
    if (isOverdue(ticket)) return 'font-bold text-error';
    // If `dayOf` finds no date, 0 stands in for it. That is the start of 1970 and never today, so
    // the date gets no emphasis.
    return isSameDay(dayOf(ticket.dueDate) ?? 0, today()) ? 'font-bold text-ink' : '';
  }
}

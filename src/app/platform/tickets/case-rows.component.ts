/*
 * Draws cases as a list of buttons and reports which one was pressed. It keeps no selection of its
 * own: the parent passes the active ticket id back in, and that decides the highlight and the
 * aria-current attribute. Icons and avatars are worked out from each ticket while the template
 * renders.
 */
import { Component, booleanAttribute, input, output } from '@angular/core';

import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import type { AccessEntry, SupportCase } from '@app/domain/cases/case';
import { CaseStatusDirective } from '@app/domain/cases/case.status.directive';
import { nameOf } from '@app/domain/cases/person.stamp';
import { BrioAvatarComponent } from '@brio/avatar.component';
import type { IconName } from '@brio/icon-names';
import { BrioIconComponent } from '@brio/icon.component';

/**
 * Tried from top to bottom, and the first part found in the reference wins. Two parts share an
 * icon.
 */
const icons: readonly [part: string, icon: IconName][] = [
  ['TO-', 'account_balance_wallet'],
  ['LU-', 'badge'],
  ['EN-', 'payments'],
  ['EL-', 'payments'],
];

/** A list of cases to select from. */
@Component({
  selector: 'app-case-rows',
  imports: [BrioAvatarComponent, BrioIconComponent, CaseStatusDirective, FormatDatePipe],
  host: { class: 'block' },
  template: `
    <ul>
      @for (ticket of items(); track ticket.id) {
        <li class="border-b border-line">
          <button
            type="button"
            class="flex w-full gap-3 px-gutter py-3 text-left -outline-offset-2! transition-colors duration-quick"
            [class]="ticket.ticketId === activeTicketId() ? 'bg-brand-soft/50' : 'hover:bg-sunken/50'"
            [attr.aria-current]="ticket.ticketId === activeTicketId() || null"
            (click)="selected.emit(ticket)"
          >
            <br-icon class="mt-0.5 shrink-0 text-ink-soft" [name]="getType(ticket.againstId)" />
            <span class="min-w-0 flex-1">
              <span class="flex items-center justify-between gap-3">
                <span dir="auto" class="min-w-0 text-left font-bold wrap-break-word">{{ ticket.summary }}</span>
                @if (ticket.status !== listStatus()) {
                  <span [caseStatus]="ticket.status"></span>
                }
              </span>
              <span class="mt-1 flex items-center justify-between gap-3 text-sm text-ink-soft">
                <span class="truncate">{{ ticket.createdAt | formatDate }}</span>
                @if (withPeople()) {
                  <br-avatar grouped size="xs" [avatars]="setAvatars(ticket.permissions ?? [])" />
                }
              </span>
            </span>
          </button>
        </li>
      }
    </ul>
  `,
})
export class CaseRowsComponent {
  /**
   * Rows are tracked by id, so ids need to be unique within the list for rows to keep their
   * elements when it changes.
   */
  readonly items = input.required<readonly SupportCase[]>();
  /** The open case. */
  readonly activeTicketId = input<string>();
  /** The status shared by the whole list, which rows don't repeat. */
  readonly listStatus = input<string>();
  /** Whether to show who is working on each case. */
  readonly withPeople = input(false, { transform: booleanAttribute });
  /**
   * Emits the very object from the items, also when the row pressed is already the active one.
   */
  readonly selected = output<SupportCase>();

  /**
   * The part may stand anywhere in the reference, not just at its start. For example, EN-12 gives
   * payments, and a reference with none of the parts gives person.
   */
  protected getType(reference: string): IconName {
    return icons.find(([part]) => reference.includes(part))?.[1] ?? 'person';
  }

  /**
   * Called only when people are shown. Of three entries with one assignee it returns one name;
   * with no assignee it returns the fixed name, so the avatar group is never empty.
   */
  protected setAvatars(permissions: readonly AccessEntry[]): string[] {
    const assignees = permissions.filter(({ accessLevel }) => accessLevel === 'assignee');
    return assignees.length ? assignees.map(({ user }) => nameOf(user)) : ['Lumra'];
  }
}

import { Component, computed, effect, inject, input, output, signal, untracked } from '@angular/core';
import { map } from 'rxjs';

import type { ChangedCase } from '@app/domain/cases/feedback/case.feedback';
import { CM_Priority, type CaseTag, type SupportCase, TicketStatus, TicketType } from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import { CaseScrollComponent } from '@app/domain/cases/case-scroll.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioStateComponent } from '@brio/state.component';
import { OperatorCaseComponent } from './operator-case.component';
import { OperatorCaseRowsComponent } from './operator-case-rows.component';
import { PickerSearch } from './picker.search';
import { type InboxView, TicketInbox } from './ticket.inbox';

const all = { name: 'All', value: 'all' } as const;

/**
 * The inbox of operators: cases at the left, and beside them the one to work on. It fills the height of its host.
 *
 * `viewType` "user" lists the operator's own cases, "order" those about `againstId`: it loads them itself where no
 * `tickets` are handed over. Without a `viewType` it shows the `tickets` alone.
 */
@Component({
  selector: 'app-admin-tickets',
  imports: [
    BrioButtonComponent,
    BrioDateFilterComponent,
    BrioFilterComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPillsComponent,
    BrioStateComponent,
    CaseScrollComponent,
    OperatorCaseComponent,
    OperatorCaseRowsComponent,
  ],
  host: { class: '@container flex min-h-0 flex-1' },
  templateUrl: './admin-tickets.component.html',
})
export class AdminTicketsComponent {
  readonly viewType = input<InboxView>();
  /** Null while the host still loads them. */
  readonly tickets = input<readonly SupportCase[] | null>();
  /** How many there are in all. */
  readonly total = input<number>();
  readonly againstId = input<string>();
  /** What was changed in which case, for the host's own copies. */
  readonly changed = output<ChangedCase>();

  private readonly cases = inject(CaseManagementService);
  protected readonly inbox = new TicketInbox((changed) => this.changed.emit(changed));
  /** Where there is no room for both, the list gives way to the case that was picked. */
  protected readonly isOpened = signal(false);
  protected readonly filterDisplay = signal(false);

  protected readonly labels = [all, ...TicketStatus, { name: 'Archived', value: 'archived' } as const];
  protected readonly priorities = [all, ...CM_Priority];
  protected readonly ticketType = [all, ...TicketType];
  protected readonly permissions = [
    all,
    { name: 'Owner', value: 'owner' },
    { name: 'Assignee', value: 'assignee' },
    { name: 'Watcher', value: 'watcher' },
  ];
  protected readonly search = new PickerSearch(
    (text) => this.cases.getTagsForCase(text).pipe(map(({ items }) => items)),
    2,
  );
  protected readonly tags = computed(() => {
    const known = [...this.inbox.selectedTags(), ...this.search.list()];
    const unique = known.filter(({ name }, index) => known.findIndex((one) => one.name === name) === index);
    return unique.map((tag) => ({ name: tag.name, value: tag }));
  });
  protected readonly isSame = (one: CaseTag, other?: CaseTag) => one.name === other?.name;

  constructor() {
    effect(() => {
      const [viewType, againstId, tickets, total] = [this.viewType(), this.againstId(), this.tickets(), this.total()];
      untracked(() => this.inbox.show({ viewType, againstId, tickets, total }));
    });
  }

  protected pick(ticket: SupportCase): void {
    void this.inbox.active.setActiveTicket(ticket);
    this.isOpened.set(true);
  }
}

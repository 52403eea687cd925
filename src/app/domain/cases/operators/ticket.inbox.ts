import { signal } from '@angular/core';
import { endOfDay } from 'date-fns';

import type { BrioDateRange } from '@brio/date-range.component';
import { DateUtils } from '@app/core/format/date.utils';
import type { CaseTag, SupportCase } from '@app/domain/cases/case';
import { type CaseFilters, CaseList } from '@app/domain/cases/case.list';
import type { ChangedCase } from '@app/domain/cases/feedback/case.feedback';
import { OperatorCase } from './operator.case';

/** "user" lists the operator's own cases, "order" those about one reference. Without either, the host passes in the cases. */
export type InboxView = 'user' | 'order';

export interface InboxContent {
  viewType?: InboxView;
  againstId?: string;
  /** `null` while the host is still loading them. */
  tickets?: readonly SupportCase[] | null;
  total?: number;
}

const emptyRange: BrioDateRange = { from: null, to: null };

/** The cases in an operator's inbox, with filters for the status and more. */
export class TicketInbox extends CaseList<SupportCase['status'] | 'all'> {
  readonly active = new OperatorCase({
    find: (id) => this.records.find(id),
    change: (changed) => {
      this.records.change(changed);
      this.notifyHost(changed);
    },
  });

  readonly selectedPriority = signal('all');
  readonly selectedType = signal('all');
  /** The operator's access level on the case. */
  readonly selectedPermission = signal('all');
  readonly selectedTags = signal<readonly CaseTag[]>([]);
  readonly selectedDueBy = signal(emptyRange);
  readonly selectedCreatedAt = signal(emptyRange);

  private content: InboxContent = {};

  /** `notifyHost` receives changes to cases, for the host's own copies. */
  constructor(private readonly notifyHost: (changed: ChangedCase) => void = () => undefined) {
    super('all');
  }

  /**
   * Shows the cases that the host has passed in, or loads them. Cases of the previous client disappear at once, and late
   * responses for them are dropped.
   */
  show(content: InboxContent): void {
    const previous = this.content;
    this.content = content;
    const isOtherSubject = content.againstId !== previous.againstId || content.viewType !== previous.viewType;
    // Drops the cases that were passed in for the previous client.
    const tickets = isOtherSubject && content.tickets === previous.tickets ? undefined : content.tickets;
    if (!isOtherSubject && tickets?.length && idsOf(tickets) === idsOf(previous.tickets))
      return this.updateTickets(tickets);

    void this.active.setActiveTicket(undefined);
    this.clearFilters();
    if (tickets === undefined && content.viewType) return void this.restart();
    this.showTickets(tickets === undefined ? [] : tickets, (content.viewType && content.total) || tickets?.length);
    void this.active.setActiveTicket(tickets?.[0]);
  }

  /** Whether any filter other than the status is set. */
  isFiltered(): boolean {
    const selections = [this.selectedPriority(), this.selectedType(), this.selectedPermission()];
    const dateRanges = [this.selectedDueBy(), this.selectedCreatedAt()];
    return (
      selections.some((value) => value !== 'all') ||
      !!this.selectedTags().length ||
      dateRanges.some(({ from }) => !!from)
    );
  }

  filterChange(): void {
    void this.restart();
  }

  reset(): void {
    this.clearFilters();
    void this.restart();
  }

  protected listFilters(): CaseFilters {
    return {
      ...this.searchFilters(),
      status: this.activeLabel(),
      priority: this.selectedPriority(),
      type: this.selectedType(),
      permission: this.selectedPermission(),
      dueDate: dueDateFilter(this.selectedDueBy()),
      createdAt: createdAtFilter(this.selectedCreatedAt()),
      tags: [...this.selectedTags()],
    };
  }

  protected searchFilters(): CaseFilters {
    const { viewType, againstId } = this.content;
    const { roleName, profile } = this.auth();
    return {
      againstId: viewType === 'order' ? againstId : undefined,
      reference: viewType === 'user' ? profile?.profile?.reference : undefined,
      team: roleName,
      isClient: false,
    };
  }

  protected override isReady(): boolean {
    return this.content.viewType !== 'order' || !!this.content.againstId;
  }

  /** Takes newer copies of the same cases, and keeps the open case open. */
  private updateTickets(tickets: readonly SupportCase[]): void {
    for (const ticket of tickets) {
      this.records.change(ticket);
      this.active.ticket.update((shown) => (shown?.id === ticket.id ? ticket : shown));
    }
  }

  private clearFilters(): void {
    for (const filter of [this.selectedPriority, this.selectedType, this.selectedPermission]) filter.set('all');
    for (const range of [this.selectedDueBy, this.selectedCreatedAt]) range.set(emptyRange);
    this.selectedTags.set([]);
  }
}

/** Due dates are days, stored as midnight UTC. */
function dueDateFilter({ from, to }: BrioDateRange): string | null {
  return from && to ? JSON.stringify([from, to].map((day) => DateUtils.convertToUTCISO(day))) : null;
}

function createdAtFilter({ from, to }: BrioDateRange): string | null {
  return from && to ? JSON.stringify([from, endOfDay(to)]) : null;
}

function idsOf(tickets?: readonly SupportCase[] | null): string {
  return JSON.stringify(tickets?.map(({ id }) => id));
}

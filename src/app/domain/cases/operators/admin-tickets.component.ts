import {
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  afterNextRender,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
} from '@angular/core';

import type { ChangedCase } from '@app/domain/cases/feedback/case.feedback';
import { CM_Priority, type SupportCase, TicketStatus, TicketType } from '@app/domain/cases/case';
import { CaseScrollComponent } from '@app/domain/cases/case-scroll.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioStateComponent } from '@brio/state.component';
import { onTabOpenedAgain } from '@brio/tab.directive';
import { CasePanels } from './case.panels';
import { OperatorCaseComponent } from './operator-case.component';
import { OperatorCaseRowsComponent } from './operator-case-rows.component';
import { TagPicker } from './pickers';
import { type InboxView, TicketInbox } from './ticket.inbox';

const allOption = { name: 'All', value: 'all' } as const;

/**
 * The operators' inbox: a list of cases on the left, and the open case beside it. It fills the height of its host.
 *
 * With the `viewType` "user", it lists the operator's own cases, and with "order" those about `againstId`. It loads them itself
 * unless `tickets` are passed. Without a `viewType`, it only shows the `tickets`.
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
  /** `null` while the host is still loading them. */
  readonly tickets = input<readonly SupportCase[] | null>();
  /** Total number of cases, including those that aren't in `tickets`. */
  readonly total = input<number>();
  readonly againstId = input<string>();
  /** Changes to cases, for the host's own copies. */
  readonly changed = output<ChangedCase>();

  protected readonly inbox = new TicketInbox((changed) => this.destroyRef.destroyed || this.changed.emit(changed));
  private readonly panels = inject(CasePanels);
  private readonly destroyRef = inject(DestroyRef);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  /** Whether the selected case replaces the list if there's no room for both. */
  protected readonly isCaseOpen = signal(false);
  protected readonly filterDisplay = signal(false);
  /** The reference that all listed cases are about, and about which another case can be raised. */
  protected readonly commonReference = computed(() => (this.viewType() === 'order' ? this.againstId() : undefined));

  /**
   * Whether the host has chosen the cases. Search and filters are hidden then, as only the host knows how to narrow its choice.
   */
  protected readonly isListFixed = computed(() => !this.viewType());

  protected readonly labels = [allOption, ...TicketStatus, { name: 'Archived', value: 'archived' } as const];
  protected readonly priorities = [allOption, ...CM_Priority];
  protected readonly ticketType = [allOption, ...TicketType];
  protected readonly permissions = [
    allOption,
    { name: 'Owner', value: 'owner' },
    { name: 'Assignee', value: 'assignee' },
    { name: 'Watcher', value: 'watcher' },
  ];
  protected readonly tags = new TagPicker(this.inbox.selectedTags, false);

  constructor() {
    onTabOpenedAgain(() => this.inbox.active.reload());
    effect(() => {
      const [viewType, againstId, tickets, total] = [this.viewType(), this.againstId(), this.tickets(), this.total()];
      untracked(() => this.inbox.show({ viewType, againstId, tickets, total }));
    });
  }

  protected selectTicket(ticket: SupportCase): void {
    void this.inbox.active.setActiveTicket(ticket);
    this.setCaseOpen(true);
  }

  protected createCase(): void {
    this.panels.create(this.commonReference()!).closed.subscribe((isRaised) => isRaised && this.inbox.refresh());
  }

  /**
   * Moves the focus to the list or the case if there's only room for one of them. Otherwise the back button is hidden, and can't
   * take the focus.
   */
  protected setCaseOpen(isOpen: boolean): void {
    this.isCaseOpen.set(isOpen);
    const focusTarget = isOpen ? '[caseBack] button' : 'li [aria-current]';
    afterNextRender(() => this.host.querySelector<HTMLElement>(focusTarget)?.focus(), { injector: this.injector });
  }
}

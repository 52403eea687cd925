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

  protected readonly inbox = new TicketInbox((changed) => this.page.destroyed || this.changed.emit(changed));
  private readonly panels = inject(CasePanels);
  private readonly page = inject(DestroyRef);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  /** Where there is no room for both, the list gives way to the case that was picked. */
  protected readonly isOpened = signal(false);
  protected readonly filterDisplay = signal(false);
  /** What all cases here are about; another one can be raised. */
  protected readonly about = computed(() => (this.viewType() === 'order' ? this.againstId() : undefined));

  /** Some cases that the host has chosen: only the host knows what would narrow them. */
  protected readonly isGiven = computed(() => !this.viewType());

  protected readonly labels = [all, ...TicketStatus, { name: 'Archived', value: 'archived' } as const];
  protected readonly priorities = [all, ...CM_Priority];
  protected readonly ticketType = [all, ...TicketType];
  protected readonly permissions = [
    all,
    { name: 'Owner', value: 'owner' },
    { name: 'Assignee', value: 'assignee' },
    { name: 'Watcher', value: 'watcher' },
  ];
  protected readonly tags = new TagPicker(this.inbox.selectedTags, false);

  constructor() {
    onTabOpenedAgain(() => this.inbox.active.readAgain());
    effect(() => {
      const [viewType, againstId, tickets, total] = [this.viewType(), this.againstId(), this.tickets(), this.total()];
      untracked(() => this.inbox.show({ viewType, againstId, tickets, total }));
    });
  }

  protected pick(ticket: SupportCase): void {
    void this.inbox.active.setActiveTicket(ticket);
    this.open(true);
  }

  protected createCase(): void {
    this.panels.create(this.about()!).closed.subscribe((isRaised) => isRaised && this.inbox.refresh());
  }

  /** Takes the focus along, where only one of both is to be seen: what is hidden takes none. */
  protected open(isOpened: boolean): void {
    this.isOpened.set(isOpened);
    const next = isOpened ? '[caseBack] button' : 'li [aria-current]';
    afterNextRender(() => this.host.querySelector<HTMLElement>(next)?.focus(), { injector: this.injector });
  }
}

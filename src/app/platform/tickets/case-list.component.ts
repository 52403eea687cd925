import { Component, booleanAttribute, computed, input, output } from '@angular/core';

import { AtEndDirective } from '@app/core/lists/at-end.directive';
import type { SupportCase } from '@app/domain/cases/case';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { CaseRowsComponent } from './case-rows.component';
import type { TicketDesk } from './ticket.desk';

/** The client's cases, or what was found; the end of the list brings more. */
@Component({
  selector: 'app-case-list',
  imports: [AtEndDirective, BrioButtonComponent, BrioSkeletonComponent, BrioStateComponent, CaseRowsComponent],
  host: { class: 'block min-h-0 flex-1 overflow-y-auto border-t border-line' },
  template: `
    @let list = desk();
    @if (list.failure(); as text) {
      <br-state kind="failed" heading="Cases did not load" [text]="text" (action)="list.refresh()" />
    } @else if (!rows()) {
      <br-skeleton class="px-gutter" rows="5" />
    } @else if (rows()!.length) {
      <app-case-rows
        [items]="rows()!"
        [active]="list.active.ticket()?.ticketId"
        [usual]="list.searchVisible() ? undefined : list.activeLabel()"
        [withPeople]="withPeople()"
        (picked)="picked.emit($event)"
      />
      @if (list.hasMore()) {
        <div class="grid place-items-center p-3" (appAtEnd)="list.onScroll()">
          <br-button variant="quiet" label="Show more cases" [busy]="list.loading()" (onClick)="list.onScroll()" />
        </div>
      }
    } @else if (list.searchVisible()) {
      <br-state kind="unmatched" heading="No cases match" text="Try other words." (action)="list.closeSearch()" />
    } @else {
      <br-state
        icon="support_agent"
        [heading]="'No ' + list.activeLabel() + ' cases'"
        [text]="list.activeLabel() === 'open' ? firstStep : ''"
      />
    }
  `,
})
export class CaseListComponent {
  readonly desk = input.required<TicketDesk>();
  readonly withPeople = input(false, { transform: booleanAttribute });
  readonly picked = output<SupportCase>();

  protected readonly firstStep =
    'Raise a case about a payment, your account or anything else. Our answers will stand here.';
  protected readonly rows = computed(() =>
    this.desk().searchVisible() ? this.desk().searchTickets() : this.desk().clientTickets(),
  );
}

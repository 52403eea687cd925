/*
 * Connects a list of cases to the rows that draw it. The scroll component hands its rows to the
 * template, while the active case, the chosen status and the search state are read from the same
 * list object. A selected case is only passed on, so the parent has to open it.
 */
import { Component, booleanAttribute, input, output } from '@angular/core';

import type { SupportCase } from '@app/domain/cases/case';
import { CaseScrollComponent } from '@app/domain/cases/case-scroll.component';
import { BrioStateComponent } from '@brio/state.component';
import { CaseRowsComponent } from './case-rows.component';
import type { ClientCaseList } from './client.case.list';

/** The client's cases, or the results of a search. */
@Component({
  selector: 'app-case-list',
  imports: [BrioStateComponent, CaseRowsComponent, CaseScrollComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @let list = caseList();
    <app-case-scroll [caseList]="list">
      <ng-template let-rows>
        <app-case-rows
          [items]="rows"
          [activeTicketId]="list.active.ticket()?.ticketId"
          [listStatus]="list.searchVisible() ? undefined : list.activeLabel()"
          [withPeople]="withPeople()"
          (selected)="selected.emit($event)"
        />
      </ng-template>
      <br-state
        icon="support_agent"
        [heading]="'No ' + list.activeLabel() + ' cases'"
        [text]="list.activeLabel() === 'open' ? emptyText : ''"
      />
    </app-case-scroll>
  `,
})
export class CaseListComponent {
  readonly caseList = input.required<ClientCaseList>();
  /**
   * Written as a bare attribute it counts as true; it is handed on to the rows unchanged.
   */
  readonly withPeople = input(false, { transform: booleanAttribute });
  readonly selected = output<SupportCase>();

  /**
   * Appears only while the chosen status is open; for other statuses the heading stands alone.
   */
  protected readonly emptyText =
    'Raise a case about a payment, your account or anything else. Our answers will appear here.';
}

/*
 * Feeds a table of cases from one SearchedPage object, which the search box, status pills, refresh
 * button, table and pager share. They read or change that object, and the callback given to it
 * turns a row range, a status and a search text into a request for the team named by the signed-in
 * role. The rows return to the template through the list, where small methods turn a row into cell
 * text. Opening a row hands the case to a panel, and the same list loads again afterwards if the
 * panel reported a change.
 */
import { Component, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { FormatDayPipe } from '@app/core/format/format-date.pipe';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { TitleService } from '@app/core/pages/title.service';
import { getAuthData } from '@app/core/session/auth.state';
import { CM_Priority, type SupportCase, TicketStatus } from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import { CaseStatusDirective } from '@app/domain/cases/case.status.directive';
import { CasePanels } from '@app/domain/cases/operators/case.panels';
import { isOverdue } from '@app/domain/cases/operators/case.rules';
import { SearchedPage } from '@app/domain/cases/operators/searched.page';
import { nameOf } from '@app/domain/cases/person.stamp';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';

/** All cases of the operator's team. Each opens in a panel beside the list. */
@Component({
  selector: 'app-dashboard-cm',
  imports: [
    FormatDayPipe,
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPillsComponent,
    BrioStateComponent,
    BrioTableComponent,
    CaseStatusDirective,
    ListPagesComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @let rows = list.rows();
    <div class="flex flex-wrap items-center gap-3 px-gutter py-3">
      <br-input
        class="w-full md:max-w-80"
        hideLabel
        type="search"
        label="Search cases"
        placeholder="Search cases"
        [(value)]="list.searchText"
      />
      <br-pills
        class="mr-auto max-md:flex-1 max-md:basis-0"
        label="Status"
        [options]="labels"
        [value]="list.activeLabel()"
        (onChange)="list.onActivate($event.value)"
      />
      <br-icon-button label="Refresh" icon="refresh" (onClick)="list.load()" />
    </div>
    <br-table
      flush
      class="min-h-0 flex-1"
      label="Cases"
      [rows]="rows"
      [loading]="list.loading()"
      [failed]="list.failure()"
      [filtered]="!!list.searchText() || list.activeLabel() !== 'all'"
      (retry)="list.load()"
      (clearFilters)="list.clearFilters()"
      (opened)="view($event)"
    >
      <ng-template brColumn="Case" phone="title" [of]="rows" let-row>
        <b class="block max-w-80 truncate">{{ row.summary }}</b>
      </ng-template>
      <ng-template brColumn="About" phone="note" [of]="rows" let-row>{{ row.againstId }}</ng-template>
      <ng-template brColumn="Priority" [of]="rows" let-row>{{ priorityOf(row) }}</ng-template>
      <ng-template brColumn="Assignee" [of]="rows" let-row>{{ assigneesOf(row) }}</ng-template>
      <ng-template brColumn="Due" phone="note" [of]="rows" let-row>
        <span [class]="isOverdue(row) ? 'font-bold text-error' : ''">{{ row.dueDate | formatDay }}</span>
      </ng-template>
      <ng-template brColumn="Status" phone="end" [of]="rows" let-row>
        <span [caseStatus]="row.status"></span>
      </ng-template>
      <br-state
        whenEmpty
        icon="support_agent"
        heading="No cases yet"
        text="What clients and colleagues raise will appear here."
      />
    </br-table>
    <app-list-pages class="border-t border-line px-gutter py-3" label="cases" [list]="list" />
  `,
})
export class DashboardCmComponent {
  private readonly cases = inject(CaseManagementService);
  private readonly panels = inject(CasePanels);
  /**
   * A signal rather than a copied value: the callback below reads it for each request, so the role
   * name is the one in the store at that moment.
   */
  private readonly auth = inject(Store).selectSignal(getAuthData);
  /**
   * The callback relies on the injected fields above, so they must stay declared before the list.
   * The chosen pill arrives as `label` and is sent as `status`. The row range is spread first, so
   * the named fields win if a key occurs twice.
   */
  protected readonly list = new SearchedPage<SupportCase, SupportCase['status'] | 'all'>(
    (rowRange, { label: status, search }) =>
      this.cases.getCasesForClientAndAdmins({
        ...rowRange,
        status,
        search,
        team: this.auth().roleName,
        isClient: false,
      }),
  );
  /**
   * The constants keep their literal types, so the values fit the status type of the list. The
   * template also compares the active label with 'all' to decide whether the table counts as
   * filtered, so that value must stay the same in both places.
   */
  protected readonly labels = [
    { name: 'All', value: 'all' as const },
    ...TicketStatus,
    { name: 'Archived', value: 'archived' as const },
  ];
  /**
   * A template can reach members of its component but not imported functions, hence this field.
   */
  protected readonly isOverdue = isOverdue;

  constructor() {
    inject(TitleService).setDashboardHeader('Team cases');
  }

  /**
   * Gives an empty cell, not an error, for a priority that has no entry in CM_Priority.
   */
  protected priorityOf({ priority }: SupportCase): string {
    return CM_Priority.find(({ value }) => value === priority)?.name ?? '';
  }

  /**
   * A case without permissions counts as having an empty list. Two assignees give both names with
   * a comma between them; with none, the joined text is empty and the cell shows "-".
   */
  protected assigneesOf({ permissions = [] }: SupportCase): string {
    const assignees = permissions.filter(({ accessLevel }) => accessLevel === 'assignee');
    return assignees.map(({ user }) => nameOf(user)).join(', ') || '-';
  }

  /** Opens a case, and reloads the list if the case was changed. */
  protected view(ticket: SupportCase): void {
    // The panel's callback only sets this flag. Several changes in one panel therefore cause a
    // single reload, when it closes, and a panel closed without changes causes none.
    let isChanged = false;
    const panel = this.panels.view(ticket, {}, () => (isChanged = true));
    panel.closed.subscribe(() => isChanged && this.list.load());
  }
}

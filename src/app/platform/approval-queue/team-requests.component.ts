/*
 * Lists the team's requests in a table and opens one in the panel when its row is chosen. Search,
 * status and paging go through the filters object, whose `list` signal feeds the table and the
 * pagination. Typed text takes a detour through `onSearch` and `search`, which drops text that is
 * too short. The classic interface differs in its filter control, its first load and the flag
 * passed to the panel.
 */
import { Component, OnInit, booleanAttribute, computed, inject, input, signal } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { MomentComponent } from '@app/core/format/moment.component';
import { onSearch } from '@app/core/lists/on.search';
import { type ClientRequest, EClientRequestStatus } from '@app/domain/approvals/client.request';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { ApprovalQueueFilters } from './approval-queue.filter';
import { RequestStatusDirective } from './request-status.directive';
import { requesterNameOf, recipientNameOf, statusBadges } from './request.rules';
import { TeamRequestOptionsModalService } from './team-request-options-modal.service';

/** The team's requests, with search, filter and paging. */
@Component({
  selector: 'app-team-requests',
  imports: [
    BrioAmountComponent,
    BrioColumnDirective,
    BrioFilterComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPaginationComponent,
    BrioPillsComponent,
    BrioStateComponent,
    BrioTableComponent,
    EnumFormatterPipe,
    MomentComponent,
    RequestStatusDirective,
  ],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: `
    <div class="flex flex-wrap items-center gap-2 px-gutter py-4">
      <br-input
        class="w-full max-w-80 max-md:flex-1"
        hideLabel
        type="search"
        label="Search requests"
        placeholder="Name or amount"
        [(value)]="searchText"
      />
      @if (!isClassic()) {
        <br-pills
          class="max-md:hidden"
          label="Status"
          [options]="statusOptions"
          [value]="filters.status()"
          (onChange)="filters.setStatusFilter($event.value)"
        />
      }
      <br-filter
        label="Status"
        all=""
        [class.md:hidden]="!isClassic()"
        [options]="statusOptions"
        [value]="filters.status()"
        (valueChange)="filters.setStatusFilter($event)"
      />
      <br-icon-button class="ml-auto" label="Refresh" icon="refresh" (onClick)="filters.refresh()" />
    </div>
    <br-table
      flush
      class="min-h-0 flex-1"
      label="Requests"
      [rows]="rows()"
      [loading]="list().loading"
      [placeholderRows]="list().pageSize"
      [failed]="list().error"
      [filtered]="filters.isSet()"
      (retry)="filters.refresh()"
      (clearFilters)="clear()"
      (opened)="showRequestDetailsModal($event)"
    >
      <ng-template brColumn="Requested on" phone="hidden" [of]="rows()" let-row>
        <app-moment [at]="row.createdAt" />
      </ng-template>
      <ng-template brColumn="To" phone="title" [of]="rows()" let-row>
        <span class="block truncate font-bold">{{ recipientNameOf(row) || (row.action | enumFormatter) }}</span>
        <span class="block truncate text-sm text-ink-soft max-md:hidden">{{
          recipientNameOf(row) ? (row.action | enumFormatter) : row.requestPayload.customReferenceLabel
        }}</span>
      </ng-template>
      <ng-template brColumn="Requested by" phone="note" [of]="rows()" let-row>{{
        requesterNameOf(row) || '-'
      }}</ng-template>
      <ng-template brColumn="Status" phone="note" [of]="rows()" let-row>
        <span [requestStatus]="row.status"></span>
      </ng-template>
      <ng-template brColumn="Amount" align="amount" [of]="rows()" let-row>
        @if (row.requestPayload.amount; as amount) {
          <br-amount [text]="amountText(amount)" [code]="row.requestPayload.fromWallet?.currency?.currencyName" />
        } @else {
          -
        }
      </ng-template>
      <br-state
        whenEmpty
        icon="fact_check"
        heading="Nothing is waiting for approval"
        text="A payment that needs a second person appears here until a colleague has decided."
      />
    </br-table>
    @if (list().total > 10 && !list().error) {
      <br-pagination
        class="border-t border-line px-gutter py-3"
        label="Pages of requests"
        [page]="list().pageNumber"
        [pageSize]="list().pageSize"
        [pageSizes]="pageSizes"
        [total]="list().total"
        (pageChange)="filters.setPage($event)"
        (pageSizeChange)="filters.setPageSize($event)"
      />
    }
  `,
})
export class TeamRequestsComponent implements OnInit {
  /**
   * With `booleanAttribute` the bare attribute counts as true, while the text "false" counts as
   * false.
   */
  readonly isClassic = input(false, { transform: booleanAttribute });

  private readonly panels = inject(TeamRequestOptionsModalService);
  /**
   * Created with the component, so its filters belong to this instance of the table.
   */
  protected readonly filters = new ApprovalQueueFilters();
  protected readonly list = this.filters.list;
  /** `null` until the first response for the current search and status. */
  protected readonly rows = computed(() => (this.list().loadedQuery ? this.list().items : null));
  /**
   * Holds what is in the search box, which can differ from the query in use: two typed characters
   * show up here but don't start a search.
   */
  protected readonly searchText = signal('');
  /**
   * The empty value stands for no status filter. The other options follow the enum, so a new
   * status appears by itself but needs an entry in `statusBadges`, whose first item is the label.
   */
  protected readonly statusOptions = [
    { name: 'All', value: '' as const },
    ...Object.values(EClientRequestStatus).map((value) => ({ name: statusBadges[value][0], value })),
  ];
  /**
   * The smallest size matches the template's limit of 10: a total of 10 fits on one page and shows
   * no pagination, 11 does.
   */
  protected readonly pageSizes = [10, 25, 50].map((value) => ({ value }));
  /**
   * Templates can only reach members of the class, so the imported functions are made available as
   * fields.
   */
  protected readonly amountText = amountText;
  protected readonly requesterNameOf = requesterNameOf;
  protected readonly recipientNameOf = recipientNameOf;

  constructor() {
    onSearch(this.searchText, (text) => this.search(text));
  }

  /**
   * `isClassic` has no bound value in the constructor, so the choice between refresh and load has
   * to wait until here.
   */
  ngOnInit(): void {
    if (this.isClassic()) this.filters.refresh();
    else this.filters.load();
  }

  /** Searches need at least three characters. */
  search(text: string): void {
    // Empty text passes, as it removes the search. "ab" and three spaces are ignored and leave the
    // previous query in place. The length is measured without outer spaces, but the text is passed
    // on as typed.
    if (!text || text.trim().length > 2) this.filters.setSearchQuery(text);
  }

  /**
   * Empties the box and the status first, so that the direct call to `search`, which lets empty
   * text through, finds both already reset.
   */
  protected clear(): void {
    this.searchText.set('');
    this.filters.status.set('');
    this.search('');
  }

  /**
   * Passes the interface flag along because the panel's total treats fees that are billed later
   * differently in the classic interface.
   */
  protected showRequestDetailsModal(clientRequest: ClientRequest): void {
    this.panels.showTeamRequestDetailsModal({ clientRequest, isClassic: this.isClassic() });
  }
}

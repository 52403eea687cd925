/*
 * Shows the log of webhook calls page by page, filtered by outcome or kind and by date. The
 * filters live in the signals `search` and `days`, which the loader of `list` reads at each load.
 * Setting a signal fetches nothing by itself, so the handlers set theirs first and then restart or
 * reload the list. The table and the pager below it share that `list`, and opening a row shows the
 * call in a panel.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { endOfDay, startOfDay } from 'date-fns';
import { firstValueFrom } from 'rxjs';

import { today } from '@brio/now';
import { MomentComponent } from '@app/core/format/moment.component';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { RowsPage } from '@app/core/lists/rows.page';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import type { BrioDateRange } from '@brio/date-range.component';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { type WebhookLog, type WebhookLogSearch, webhookName, webhookTypes } from './webhook';
import { WebhookService } from './webhook.service';

/**
 * Keeps a field and its value together, so a filter can't combine one option's field with
 * another's value.
 */
type Search = Pick<WebhookLogSearch, 'searchField' | 'searchValue'>;

/**
 * Sent while no filter is chosen, because the request carries a field and a value in any case. The
 * `search` signal stays null meanwhile, so the filter control shows no choice.
 */
const ALL: Search = { searchField: 'all', searchValue: false };
/**
 * Null at both ends leaves the dates unlimited. It is the starting value, and the one that
 * `refresh` and `reset` go back to.
 */
const ALL_DAYS: BrioDateRange = { from: null, to: null };

/** The back end filters by one field at a time, so each option combines a field with its value. */
const searches: { name: string; value: Search }[] = [
  { name: 'Succeeded', value: { searchField: 'isSuccessful', searchValue: true } },
  { name: 'Failed', value: { searchField: 'isSuccessful', searchValue: false } },
  { name: 'Answered', value: { searchField: 'isResponseReceived', searchValue: true } },
  { name: 'Not answered', value: { searchField: 'isResponseReceived', searchValue: false } },
  ...webhookTypes.map(({ name, value }) => ({ name, value: { searchField: 'type' as const, searchValue: value } })),
];

/** All calls made to the company's own system, including failed ones. */
@Component({
  selector: 'app-api-webhook-info',
  imports: [
    BrioColumnDirective,
    BrioDateFilterComponent,
    BrioFilterComponent,
    BrioIconButtonComponent,
    BrioStateComponent,
    BrioTableComponent,
    ListPagesComponent,
    MomentComponent,
  ],
  host: { class: 'block' },
  template: `
    <div class="mb-3 flex items-center gap-2">
      <br-filter label="Calls" [options]="searches" [value]="search()" (valueChange)="onChangeSearch($event)" />
      <br-date-filter label="Date" [max]="today()" [value]="days()" (valueChange)="onChangeDays($event)" />
      <br-icon-button class="ml-auto" label="Refresh" icon="refresh" (onClick)="refresh()" />
    </div>
    <br-table
      label="Calls"
      [rows]="list.rows()"
      [loading]="list.loading()"
      [placeholderRows]="list.pageSize()"
      [failed]="list.failure()"
      [filtered]="isFiltered()"
      (retry)="list.load()"
      (clearFilters)="reset()"
      (opened)="viewSettings($event)"
    >
      <ng-template brColumn="Date" phone="note" [of]="list.rows()" let-row>
        <app-moment [at]="row.createdAt" />
      </ng-template>
      <ng-template brColumn="When" phone="title" [of]="list.rows()" let-row>
        <span class="font-bold">{{ webhookName(row.type) }}</span>
      </ng-template>
      <ng-template brColumn="Answer" phone="note" [of]="list.rows()" let-row>
        {{ row.responseStatusCode ? 'Status ' + row.responseStatusCode : 'No answer' }}
      </ng-template>
      <ng-template brColumn="Status" phone="end" [of]="list.rows()" let-row>
        <span class="br-badge" [class]="row.isSuccessful ? 'br-badge-success' : 'br-badge-error'">{{
          row.isSuccessful ? 'Succeeded' : 'Failed'
        }}</span>
      </ng-template>
      <ng-template brColumn="Time" phone="hidden" align="right" [of]="list.rows()" let-row
        >{{ row.responseTime }} ms</ng-template
      >
      <br-state
        whenEmpty
        icon="code"
        heading="No calls yet"
        text="Switch on a webhook, and each call that we make to your system appears here."
      />
    </br-table>
    <app-list-pages class="mt-3" label="calls" [list]="list" />
  `,
})
export class ApiWebhookInfoComponent {
  private readonly webhooks = inject(WebhookService);
  private readonly panels = inject(PanelService);
  protected readonly webhookName = webhookName;
  protected readonly searches = searches;
  protected readonly today = today;
  protected readonly search = signal<Search | null>(null);
  protected readonly days = signal(ALL_DAYS);
  /**
   * A date range counts as a filter by its start. The table uses this to tell a search without
   * matches from a log without calls.
   */
  protected readonly isFiltered = computed(() => !!this.search() || !!this.days().from);

  /**
   * The list's page is lowered by one for the request, so page 1 goes out as `pageNo` 0.
   */
  protected readonly list = new RowsPage<WebhookLog>(async ({ page, customPageSize: limit }) => {
    // The chosen days are widened to whole days in the browser's time zone and then written in
    // UTC. For 3 May alone, two hours ahead of UTC, the limits are 2 May 22:00 and 3 May
    // 21:59:59.999. An end that is null is passed on as null.
    const { from, to } = this.days();
    const { data, totalCount: total } = await firstValueFrom(
      this.webhooks.getWebhookInfo({
        limit,
        pageNo: page - 1,
        ...(this.search() ?? ALL),
        startDate: from && startOfDay(from).toISOString(),
        endDate: to && endOfDay(to).toISOString(),
      }),
    );
    // A page without rows reports a total of 0, whatever count came with it. With 20 rows and a
    // count of 45 the total is 45.
    return { items: data, metadata: { total: data.length && total } };
  });

  constructor() {
    // Not awaited, as the template follows the load through the signals of `list`.
    void this.list.load();
  }

  protected onChangeSearch(search: Search | null): void {
    // Set before the restart, because the loader reads the signal. The list restarts instead of
    // reloading, as the current page may not exist in the new result.
    this.search.set(search);
    void this.list.restart();
  }

  protected onChangeDays(days: BrioDateRange): void {
    this.days.set(days);
    void this.list.restart();
  }

  /** Clears the filters and reloads the current page. */
  protected refresh(): void {
    // Both filters are cleared before the one load, so a single request goes out without either.
    this.search.set(null);
    this.days.set(ALL_DAYS);
    void this.list.load();
  }

  protected reset(): void {
    // Comes before `onChangeDays`, whose restart then covers both filters with one request.
    this.search.set(null);
    this.onChangeDays(ALL_DAYS);
  }

  protected viewSettings(selectedLog: WebhookLog): void {
    const load = () => lazy(import('./webhook-logs.component')).then((m) => m.WebhookLogsComponent);
    // The panel is given the whole row, so it isn't left to look the call up by an id.
    this.panels.open(load, { inputs: { selectedLog } });
  }
}

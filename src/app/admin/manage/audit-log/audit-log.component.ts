/*
 * Shows the audit log of either operators or clients page by page, narrowed by a search text, a
 * type, an event and a range of days. The filters are signals that the loader of the list reads
 * when it builds a request, so a handler sets them first and then restarts the list. A new search
 * clears the other filters, while those chosen afterwards are combined with it. Switching between
 * operators and clients goes back to the unfiltered past month.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { endOfDay, subDays } from 'date-fns';
import { firstValueFrom } from 'rxjs';

import { BrioDateFilterComponent } from '@brio/date-filter.component';
import type { BrioDateRange } from '@brio/date-range.component';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { today } from '@brio/now';
import { CoreAuditComponent } from '@app/admin/audit/core-audit.component';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { onSearch } from '@app/core/lists/on.search';
import { RowsPage } from '@app/core/lists/rows.page';
import { TitleService } from '@app/core/pages/title.service';
import { type AuditLog, AuditLogSubTypeEnum, AuditLogTypeEnum, AuditLoggerType } from '@app/domain/audit/audit';
import { AdminService } from '@app/domain/people/admin.service';

/**
 * The filter options offered for clients; for operators, all values of both enums are offered.
 * This limits only the choice, not what is requested.
 */
const clientEvents: { types: string[]; subTypes: string[] } = {
  types: [AuditLogTypeEnum.DOCUMENTS, AuditLogTypeEnum.USERS],
  subTypes: [AuditLogSubTypeEnum.RESET_PASSWORD, AuditLogSubTypeEnum.UPDATE_PROFILE],
};
const optionsOf = (values: string[]) => values.map((value) => ({ name: value, value }));

/** The past month. After a short month, the range may start a few days into the current one. */
function pastMonth(): BrioDateRange {
  const to = today();
  // On 15 May this starts on 16 April. On 31 March it asks for 32 February, which Date carries
  // over to 4 March, or to 3 March in a leap year. In January the month becomes -1, which is
  // December of the year before.
  return { from: new Date(to.getFullYear(), to.getMonth() - 1, to.getDate() + 1), to };
}

/** What happened on the platform, and which operators or clients did it. */
@Component({
  selector: 'app-audit-log',
  imports: [
    BrioDateFilterComponent,
    BrioFilterComponent,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPillsComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    CoreAuditComponent,
    ListPagesComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <br-pills
      class="-ml-3 px-gutter pt-3"
      label="Done by"
      [options]="loggers"
      [value]="loggedByFilter()"
      (onChange)="onLoggedByFilterChange($event.value)"
    />
    <div class="flex flex-wrap items-center gap-2 px-gutter py-3">
      <br-input
        hideLabel
        class="w-full md:max-w-80"
        type="search"
        label="Search the audit log"
        placeholder="Search the audit log"
        [(value)]="searchStr"
      />
      <br-filter
        label="About"
        [options]="auditLogTypes()"
        [value]="type()"
        (valueChange)="type.set($event); applyFilters()"
      />
      <br-filter
        label="What happened"
        [options]="auditLogSubTypes()"
        [value]="subType()"
        (valueChange)="subType.set($event); applyFilters()"
      />
      <br-date-filter label="Days" [max]="today()" [value]="dateRange()" (valueChange)="changeDates($event)" />
      <br-icon-button class="ml-auto" label="Refresh" icon="refresh" (onClick)="list.load()" />
    </div>
    <div class="min-h-0 flex-1 overflow-y-auto border-t border-line px-gutter">
      @if (list.failure(); as text) {
        <br-state kind="failed" heading="The audit log did not load" [text]="text" (action)="list.load()" />
      } @else if (list.rows()?.length) {
        <app-core-audit [records]="list.rows()!" (onSelectFilter)="filterBy($event)" />
      } @else if (list.loading()) {
        <br-skeleton class="mt-4" rows="6" />
      } @else if (isFiltered()) {
        <br-state kind="unmatched" heading="Nothing matches" (action)="refresh()" />
      } @else {
        <br-state icon="fact_check" heading="Nothing on these days" text="Choose other days to look further back." />
      }
    </div>
    <app-list-pages class="border-t border-line px-gutter py-3" label="the audit log" [list]="list" />
  `,
})
export class AuditLogComponent {
  private readonly admin = inject(AdminService);
  protected readonly today = today;
  protected readonly loggers = [
    { name: 'Operators', value: AuditLoggerType.ADMIN },
    { name: 'Clients', value: AuditLoggerType.CLIENT },
  ];

  protected readonly loggedByFilter = signal<AuditLoggerType>(AuditLoggerType.ADMIN);
  protected readonly searchStr = signal('');
  private readonly searchQuery = signal('');
  protected readonly type = signal<string | null>(null);
  protected readonly subType = signal<string | null>(null);
  /**
   * Null stands for the past month. Only complete ranges are stored here, which is what lets the
   * loader rely on both ends being set.
   */
  private readonly selectedDays = signal<BrioDateRange | null>(null);
  protected readonly dateRange = computed(() => this.selectedDays() ?? pastMonth());
  /**
   * The days don't count as a filter. An empty list with nothing but days chosen suggests other
   * days, instead of offering to reset the filters.
   */
  protected readonly isFiltered = computed(() => !!(this.searchQuery() || this.type() || this.subType()));

  private readonly isClientLog = computed(() => this.loggedByFilter() === AuditLoggerType.CLIENT);
  protected readonly auditLogTypes = computed(() =>
    optionsOf(this.isClientLog() ? clientEvents.types : Object.values(AuditLogTypeEnum)),
  );
  /** Includes the selected event, which may come from a record instead of this list. */
  protected readonly auditLogSubTypes = computed(() => {
    // Clicking a record can select an event that clients aren't offered in the filter. It is
    // appended, so that the filter has an option for its value, and the set keeps an event that is
    // already listed from appearing twice.
    const subTypes: string[] = this.isClientLog() ? clientEvents.subTypes : Object.values(AuditLogSubTypeEnum);
    return optionsOf([...new Set([...subTypes, ...[this.subType()].filter((subType) => subType !== null)])]);
  });

  protected readonly list = new RowsPage<AuditLog>((query) => {
    // For 16 April to 15 May, the request runs from 15 April 23:59:59.999 to 15 May 23:59:59.999
    // in the browser's time zone, so the last day is included in full.
    const { from, to } = this.dateRange();
    // Empty texts and nulls are removed below, so a filter that isn't set is absent from the
    // request instead of being sent as an empty value.
    const filters = { searchQuery: this.searchQuery(), type: this.type(), subType: this.subType() };
    return firstValueFrom(
      this.admin.getAuditLogs({
        ...query,
        // The last millisecond of the day before.
        dateFrom: endOfDay(subDays(from!, 1)).getTime(),
        dateTo: endOfDay(to!).getTime(),
        listAll: false,
        loggedBy: this.loggedByFilter(),
        ...Object.fromEntries(Object.entries(filters).filter(([, value]) => value)),
      }),
    );
  });

  constructor() {
    inject(TitleService).setDashboardHeader('Audit Log');
    void this.list.load();
    // The methods below set the field and the query together and load at once. When the same text
    // is then reported from the field, the comparison skips it; otherwise the list would load
    // twice, and a type chosen in between would be cleared.
    onSearch(this.searchStr, (text) => text !== this.searchQuery() && this.search(text));
  }

  protected onLoggedByFilterChange(logger: AuditLoggerType): void {
    // Set before the refresh, whose request already has to ask for the new group.
    this.loggedByFilter.set(logger);
    // The template prefers rows to the loading skeleton, so rows left from the other group would
    // pass for the new one until the response arrives.
    this.list.empty();
    this.refresh();
  }

  protected changeDates(range: BrioDateRange | null | undefined): void {
    // A range with only one end counts as none and leads back to the past month.
    this.selectedDays.set(range?.from && range.to ? range : null);
    this.applyFilters();
  }

  protected applyFilters(): void {
    void this.list.restart();
  }

  /** Applies the filter that was clicked in the list. */
  protected filterBy({ subType, reference }: Record<string, string>): void {
    // A reference wins if both are given, and starts a new search without the other filters. An
    // event is added to the current search, type and days instead.
    if (reference) {
      this.searchStr.set(reference);
      this.search(reference);
    } else if (subType) {
      this.subType.set(subType);
      this.applyFilters();
    }
  }

  /** Clears the search and the filters, and shows the past month. */
  protected refresh(): void {
    this.searchStr.set('');
    // Called directly, so it also clears the filters and loads again when the search was empty
    // already.
    this.search('');
  }

  /** A search resets the filters and covers the past month. */
  private search(text: string): void {
    // Everything is set before the single restart, so one request goes out with the final state.
    this.searchQuery.set(text);
    this.type.set(null);
    this.subType.set(null);
    this.selectedDays.set(null);
    this.applyFilters();
  }
}

/*
 * Turns input from the filter bar above the client list into changes of the shared
 * OnboardedClientFilter and then has that object reload. Values flow in a circle: the controls
 * emit, the handlers write to the filter's orderParams through setStripFilter, and the values
 * shown here are computed back from orderParams. The search box also keeps a draft of its own,
 * which is applied after a pause in typing. Handlers must write the filters before they call
 * refresh, because the query is built from orderParams.
 */
import { Component, DestroyRef, computed, inject, input, linkedSignal } from '@angular/core';
import { endOfDay, startOfDay } from 'date-fns';

import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { ClientUserModalService } from '../client-user.modal.service';
import { AdminUsersControlComponent, type ClientListParams } from './admin-users-control.component';
import type { OnboardedClientFilter, StripFilters } from './onboarded.client.filter';

const DEBOUNCE_MS = 500;
const MIN_SEARCH_LENGTH = 3;

/** Search, filters and actions above the client list. */
@Component({
  selector: 'app-client-filters',
  imports: [AdminUsersControlComponent, BrioButtonComponent, BrioIconButtonComponent, BrioInputComponent],
  host: { class: 'block px-gutter py-3' },
  template: `
    <app-admin-users-control
      [params]="params()"
      [total]="appliedSearch() ? undefined : onboardedClientFilter().count()"
      (onUpdate)="onFiltersChange($event)"
      (onTableFieldUpdate)="onboardedClientFilter().setTableFields($event)"
    >
      <br-icon-button controlActions label="Refresh" icon="refresh" (onClick)="refresh()" />
      @if (writeClients) {
        <div controlActions class="br-next shrink-0">
          <br-button icon="add" label="Add applicant" (onClick)="addClientUser()" />
        </div>
      }
      <br-input
        controlSearch
        class="max-w-64 grow basis-44 max-md:shrink-0"
        hideLabel
        type="search"
        label="Search all clients"
        placeholder="Search all clients"
        [value]="searchQuery()"
        (valueChange)="onSearchInput($event)"
      />
    </app-admin-users-control>
  `,
})
export class ClientFiltersComponent {
  readonly onboardedClientFilter = input.required<OnboardedClientFilter>();

  private readonly panels = inject(ClientUserModalService);
  protected readonly writeClients = inject(AppDataService).checkIfPermissionExist(CorePermission.clientsWrite);
  private readonly toaster = inject(ToasterService);
  /** A search covers all clients, so the number of results isn't shown on the open tab. */
  protected readonly appliedSearch = computed(() => this.onboardedClientFilter().orderParams().searchQuery);
  /**
   * Holds the typed text, which may run ahead of the applied search. When the applied search
   * changes, for example because clearFilters empties it, the draft is replaced by the new value.
   */
  protected readonly searchQuery = linkedSignal(this.appliedSearch);
  /** Derived from the filters that the list applies. */
  protected readonly params = computed((): ClientListParams => {
    const { filters, onboardingState, riskState, priorityState, showNewOnboarding, adminView, dateFrom, dateTo } =
      this.onboardedClientFilter().orderParams();
    // The control uses other names than the filter: riskState becomes risk and dateFrom becomes
    // minDate. onFiltersChange maps them back, so a renamed field has to change in both places.
    return {
      filters,
      onboardingState,
      showNewOnboarding,
      adminView,
      risk: riskState,
      priority: priorityState,
      minDate: dateFrom ? new Date(dateFrom).toUTCString() : undefined,
      maxDate: dateTo ? new Date(dateTo).toUTCString() : undefined,
    };
  });
  private searchTimer?: ReturnType<typeof setTimeout>;

  constructor() {
    // Without this, a search still waiting for its delay would run after the component is gone.
    inject(DestroyRef).onDestroy(() => clearTimeout(this.searchTimer));
  }

  protected onSearchInput(text: string): void {
    this.searchQuery.set(text);
    clearTimeout(this.searchTimer);
    // Each keystroke restarts the wait, so typing "acme" quickly leads to one search, 500 ms after
    // the last letter.
    this.searchTimer = setTimeout(() => this.search(), DEBOUNCE_MS);
  }

  /** Ignores texts of one or two characters. */
  search(): void {
    const text = this.searchQuery();
    const length = text.trim().length;
    // An empty text must pass, as that is how a search is removed: "  " has a trimmed length of 0
    // and is stored as ''. With "ab" the method returns, and the search applied before stays in
    // force.
    if (length && length < MIN_SEARCH_LENGTH) return;
    this.onboardedClientFilter().setStripFilter('searchQuery', length ? text : '');
    this.refresh();
  }

  /** Without a risk or priority, the current one is kept; without a date, its bound is removed. */
  onFiltersChange({ risk, priority, minDate, maxDate, ...others }: ClientListParams): void {
    const list = this.onboardedClientFilter();
    // A missing risk or priority adds no key, so the loop below leaves the stored value alone. The
    // date keys are present even when undefined, so the loop overwrites an old bound. Days are
    // widened in the browser's time zone: 14:30 on 5 March becomes 00:00 as the lower bound and
    // 23:59:59.999 as the upper one, which keeps both chosen days in the range.
    const changes: Partial<StripFilters> = {
      ...others,
      ...(risk && { riskState: risk }),
      ...(priority && { priorityState: priority }),
      dateFrom: minDate ? startOfDay(new Date(minDate)).getTime() : undefined,
      dateTo: maxDate ? endOfDay(new Date(maxDate)).getTime() : undefined,
    };
    for (const [name, value] of Object.entries(changes)) list.setStripFilter(name as keyof StripFilters, value);
    this.refresh();
  }

  refresh(): void {
    this.onboardedClientFilter().refresh();
  }

  addClientUser(): void {
    this.panels.openAddApplicantModal((isAdded) => {
      if (!isAdded) return;
      // The open tab or page may not contain the new applicant.
      this.toaster.success('The applicant was added.');
      void this.onboardedClientFilter().load();
    });
  }
}

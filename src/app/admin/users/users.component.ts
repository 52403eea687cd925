/*
 * Lists clients with search, filters, paging and a CSV export, or shows a single client when
 * `reference` is set. Filters are held twice: `selectedFilters` is what the controls show, and
 * `appliedFilters` is what the list has loaded. A change goes through `applyFilters`, which asks
 * about unsaved edits before copying the first to the second. That changes `listKey`, the key from
 * which `rowsOf` loads rows through `load`. New query parameters in the address reset both copies.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ListPagesComponent, type Pages } from '@app/core/lists/list-pages.component';
import { onSearch } from '@app/core/lists/on.search';
import { rowsOf } from '@app/core/lists/rows.page';
import { ToasterService } from '@app/core/notices/toaster.service';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { getAuthData } from '@app/core/session/auth.state';
import { HEAD_ROLE, type UserRecord } from '@app/core/session/user.record';
import { CSVUtils } from '@app/domain/exports/csv.utils';
import { AdminService } from '@app/domain/people/admin.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioInputComponent } from '@brio/input.component';
import { today } from '@brio/now';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { Unsaved } from '@brio/unsaved';
import { type ProfilePermissions, allProfilePermissions, profileActions } from '../clients/details/profile.permissions';
import { AdminUserCardComponent } from './user-card.component';
import { columnClasses } from './user.card.texts';
import {
  type UserFilters,
  documentCounts,
  filtersIn,
  groups,
  kycStates,
  noFilters,
  onboardingStates,
  priorityStates,
  riskStates,
  tradeStates,
  usersQuery,
} from './users.query';

/** The older list of clients, which the dashboard's charts still link to. */
@Component({
  selector: 'app-admin-users',
  imports: [
    AdminUserCardComponent,
    BrioButtonComponent,
    BrioButtonDirective,
    BrioDateFilterComponent,
    BrioFilterComponent,
    BrioIconComponent,
    BrioInputComponent,
    BrioPillsComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    ListPagesComponent,
    RouterLink,
  ],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: `
    @if (reference()) {
      <a brButton variant="quiet" class="m-3 self-start" [routerLink]="allClientsPath">
        <br-icon name="chevron_left" />All client profiles
      </a>
    } @else {
      <div class="flex items-center gap-3 px-gutter pt-3">
        <br-pills
          class="mr-auto -ml-3"
          label="Clients"
          [options]="groups()"
          [value]="selectedFilters().group"
          (valueChange)="applyFilters({ group: $event, isConversion: false })"
        />
        <br-button
          class="shrink-0"
          variant="secondary"
          icon="download"
          label="Export"
          [busy]="exporting.busy()"
          (onClick)="exportAsCSV()"
        />
      </div>
      <div class="br-filters px-gutter py-3">
        <br-input
          class="w-64 shrink-0"
          hideLabel
          type="search"
          label="Search clients"
          placeholder="Search clients"
          [(value)]="typed"
        />
        @for (filter of filters; track filter.name) {
          <br-filter
            [label]="filter.label"
            [options]="filter.options"
            [value]="selectedFilters()[filter.name]"
            (valueChange)="setFilter(filter.name, $event)"
          />
        }
        <br-date-filter
          label="Registered"
          [max]="today()"
          [value]="dateRange()"
          (valueChange)="applyFilters($event ?? noDateRange)"
        />
      </div>
    }
    <div class="flex-1 border-t border-line md:min-h-0 md:overflow-y-auto">
      <p
        aria-hidden="true"
        class="sticky top-0 z-sticky hidden h-8 items-center gap-x-4 border-b border-line bg-raised px-gutter text-xs font-bold text-ink-soft"
        [class]="columnClasses"
      >
        @for (heading of headings; track heading) {
          <span>{{ heading }}</span>
        }
      </p>
      @if (list.failure(); as text) {
        <br-state kind="failed" heading="The clients did not load" [text]="text" (action)="list.load()" />
      } @else {
        @for (client of list.rows(); track client.id) {
          <app-admin-user-card
            [leanUser]="client"
            [permissions]="permissions()"
            [activeUserID]="reference() ? client.id : null"
            (onReload)="list.load()"
          />
        } @empty {
          @if (!list.rows()) {
            <br-skeleton class="m-gutter" rows="8" />
          } @else if (isFiltered()) {
            <br-state kind="unmatched" heading="No client matches" (action)="clear()" />
          } @else if (reference()) {
            <br-state heading="Client not found" text="The link may be old. Look in the list of all clients." />
          } @else {
            <br-state heading="No clients yet" [filtered]="false" text="Businesses that have registered appear here." />
          }
        }
      }
    </div>
    <app-list-pages class="border-t border-line px-gutter py-3" label="clients" [list]="pages" />
  `,
})
export class UsersComponent {
  /** The reference of a single company, if a link leads to it. */
  readonly reference = input<string>();

  private readonly admin = inject(AdminService);
  private readonly toaster = inject(ToasterService);
  private readonly unsaved = inject(Unsaved);
  private readonly route = inject(ActivatedRoute);
  /**
   * The route's parameters are available at once, so `requireSync` holds and the signal has no
   * `undefined` phase that `filtersIn` would have to handle.
   */
  private readonly query = toSignal(this.route.queryParamMap, { requireSync: true });
  /**
   * Read once from the route's data. It decides both the path back to all clients and the query
   * that is sent.
   */
  private readonly isV2 = !!this.route.snapshot.data['isNewOnboarding'];
  private readonly auth = inject(Store).selectSignal(getAuthData);

  protected readonly allClientsPath = this.isV2 ? '/admin/v2/users/onboarding' : '/admin/users/onboarding';
  /**
   * `as const` keeps each name as a literal, so the template can use it as a key of `UserFilters`
   * without a cast. The names have to match the fields there.
   */
  protected readonly filters = [
    { name: 'onboardingState', label: 'Onboarding', options: onboardingStates },
    { name: 'riskState', label: 'Risk', options: riskStates },
    { name: 'priorityState', label: 'Priority', options: priorityStates },
    { name: 'kyc', label: 'KYC', options: kycStates },
    { name: 'documentCount', label: 'Documents', options: documentCounts },
    { name: 'tradeState', label: 'Trades', options: tradeStates },
  ] as const;
  /**
   * These have to stay in the order of the columns in `columnClasses`. That grid has nine columns
   * for these eight headings; the last, 1.25rem wide, has none.
   */
  protected readonly headings = [
    'Client',
    'Person',
    'Client ID',
    'Joined',
    'Onboarding',
    'KYC',
    'Risk',
    'Status',
  ] as const;
  protected readonly columnClasses = columnClasses;
  /**
   * Used when the date filter is emptied and emits `null`. Spreading `null` into the filters would
   * change nothing, so both ends are cleared explicitly.
   */
  protected readonly noDateRange = { from: null, to: null };
  protected readonly today = today;
  protected readonly exporting = oneAtATime();

  /**
   * Runs ahead of the applied filters while the operator is being asked about unsaved changes, and
   * returns to them if the operator stays.
   */
  protected readonly selectedFilters = linkedSignal<UserFilters>(() => filtersIn(this.query()));
  /** The filters applied to the list, once no unsaved changes in it can be lost. */
  private readonly appliedFilters = linkedSignal<UserFilters>(() => filtersIn(this.query()));
  /**
   * The count belongs to the list on screen, so the selected group alone gets a badge.
   */
  protected readonly groups = computed(() =>
    groups.map((group) => ({
      ...group,
      badge: group.value === this.selectedFilters().group ? this.list.count() : undefined,
    })),
  );
  protected readonly dateRange = computed(() => ({ from: this.selectedFilters().from, to: this.selectedFilters().to }));
  protected readonly typed = signal('');
  /**
   * Comparing as JSON depends on the order of the properties. Spreading changes over existing
   * filters keeps that order, as a key that is already there stays in its place.
   */
  protected readonly isFiltered = computed(() => JSON.stringify(this.selectedFilters()) !== JSON.stringify(noFilters));

  /**
   * A string, so that filters with equal contents give an equal key and the signal doesn't notify
   * its readers, which a new object would make it do. In JSON a missing reference becomes `null`,
   * giving `[null,{...}]`.
   */
  private readonly listKey = computed(() =>
    JSON.stringify([this.reference(), usersQuery(this.appliedFilters(), this.isV2)]),
  );
  protected readonly list = rowsOf<string, UserRecord>(this.listKey, (listKey, query) => this.load(listKey, query), 10);
  /**
   * The pager gets the list with `show` replaced, because changing the page removes the cards and
   * any edits in them. If the operator stays, the page isn't changed.
   */
  protected readonly pages: Pages = {
    ...this.list,
    show: async (page, pageSize) => void ((await this.unsaved.confirmLeave()) && this.list.show(page, pageSize)),
  };

  private readonly canWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.companyDetailsWrite);
  /** Reserves block actions for super admins, although nothing on this page checks those two permissions. */
  protected readonly permissions = computed((): ProfilePermissions => {
    // Depends on the store's role name, so the permissions are worked out again when the signed-in
    // user changes.
    const isSuperAdmin = this.auth().roleName === HEAD_ROLE;
    const blockPermissions = { SHOW_BLOCK_ACTIONS_TAB: isSuperAdmin, BLOCK_ACTIONS: isSuperAdmin };
    const TYPE = this.reference() ? 'business' : 'onboarding';
    // Later spreads win, so the block permissions replace whatever the two earlier sets say about
    // them.
    return { ...allProfilePermissions, ...profileActions(this.canWrite), ...blockPermissions, TYPE };
  });

  constructor() {
    const titles = inject(TitleService);
    titles.set('Admin - Profiles');
    titles.setDashboardHeader('User Profiles');
    // Searching takes the same path as the other filters, so it can't discard unsaved edits
    // unasked either.
    onSearch(this.typed, (search) => this.applyFilters({ search }));
  }

  protected setFilter(name: keyof UserFilters, value: string | null): void {
    void this.applyFilters({ [name]: value });
  }

  /** If the operator stays to finish editing a client, the list and its filters are left as they were. */
  protected async applyFilters(changes: Partial<UserFilters>): Promise<void> {
    // Taken before anything changes, as this is the state to return to.
    const previous = this.appliedFilters();
    // Updated before the question is asked, so the controls show the new choice immediately.
    this.selectedFilters.update((filters) => ({ ...filters, ...changes }));
    // Choosing what is already applied needs neither a question nor a reload. This also ends the
    // matter when the search text is put back below and reported again as a search.
    if (JSON.stringify(this.selectedFilters()) === JSON.stringify(previous)) return;
    // The selection is read after the wait, so changes made in the meantime are applied with it.
    if (await this.unsaved.confirmLeave()) return this.appliedFilters.set(this.selectedFilters());
    this.selectedFilters.set(previous);
    // The search box has its own signal and would otherwise keep text that the list isn't filtered
    // by.
    this.typed.set(previous.search);
  }

  /**
   * Empties the search box as well, since resetting the filters doesn't touch `typed`. If the
   * operator stays, `applyFilters` restores both.
   */
  protected clear(): void {
    this.typed.set('');
    void this.applyFilters(noFilters);
  }

  protected exportAsCSV(): Promise<void> {
    // `exporting` also drives the button's busy state. Failures are caught inside the task, so
    // they end in a message and not in a rejected promise.
    return this.exporting.run(async () => {
      // Exports what the controls show, with the same query builder as the list.
      const query = usersQuery(this.selectedFilters(), this.isV2);
      try {
        // `role` and `listAll` come after the query so that they override it. The file therefore
        // holds all matching clients, not just the page on screen.
        const { items } = await firstValueFrom(this.admin.getUsers({ ...query, role: 'normal', listAll: true }));
        CSVUtils.downloadProfilesAsCSV([...items], 'Profile Report.csv');
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      }
    });
  }

  /**
   * Gets its filters from the key instead of reading the signals, so the request always matches
   * the key it was made for.
   */
  private async load(listKey: string, query: object) {
    // Undoes `listKey`, where a missing reference was written as `null`.
    const [reference, filters] = JSON.parse(listKey) as [string | null, object];
    // The query from the list comes after the filters and wins where both set the same field.
    if (!reference) return firstValueFrom(this.admin.getUsers({ ...filters, ...query, listAll: false }));
    const { result } = await firstValueFrom(this.admin.getClientByReference(reference));
    // Shapes a single client like a page of the list. One that is found gives one row and a total
    // of 1; otherwise the rows are empty and the total is 0, so the template's empty state
    // applies.
    return { items: result ? [result] : [], metadata: { total: result ? 1 : 0 } };
  }
}

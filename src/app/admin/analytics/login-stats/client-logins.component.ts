/*
 * Shows a paged table of client sign-ins for a chosen period. A single DashboardFilters object
 * holds the selection, the response and the loading and failure states; the period pills, refresh
 * button, retry and pagination all act by calling its load method. If a later load fails while a
 * list is present, the list stays and a message appears above it. Company names link to the
 * client's page where a path is available.
 */
import { Component, computed, inject } from '@angular/core';
import { RouterLink } from '@angular/router';

import { MomentComponent } from '@app/core/format/moment.component';
import type { UserRecord } from '@app/core/session/user.record';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { DashboardStatsService } from '../dashboard.stats.service';
import { clientPages } from './client.pages';
import { DashboardFilters } from '../platform-stats/dashboard.filters';
import { DashboardStatsStripFiltersComponent } from '../platform-stats/dashboard-stats-strip-filters.component';

interface ClientLogin {
  id: number;
  createdAt: string;
  /**
   * Without it, the client, person and email cells show a dash and there is no link.
   */
  userRecord?: UserRecord;
}

/** Recent client sign-ins. */
@Component({
  selector: 'app-client-logins',
  imports: [
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioPaginationComponent,
    BrioStateComponent,
    BrioTableComponent,
    DashboardStatsStripFiltersComponent,
    MomentComponent,
    RouterLink,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @let filter = clientLoginFilter;
    <div class="flex items-center justify-between gap-3 py-4">
      <app-dashboard-stats-strip-filters [dashboardFilter]="filter" />
      <br-icon-button label="Refresh" icon="refresh" [busy]="filter.loading()" (onClick)="filter.load()" />
    </div>
    @if (filter.failure() && filter.data()) {
      <p role="alert" class="pb-3 text-error">The new list did not load. {{ filter.failure() }}</p>
    }
    <br-table
      label="Client logins"
      [rows]="rows()"
      [filtered]="false"
      [loading]="filter.loading()"
      [failed]="filter.data() ? null : filter.failure()"
      (retry)="filter.load()"
    >
      <ng-template brColumn="Client" phone="title" [of]="rows()" let-row>
        @if (routeUser(row); as path) {
          <a class="br-link" [routerLink]="path">{{ row.userRecord?.company?.companyName || '-' }}</a>
        } @else {
          {{ row.userRecord?.company?.companyName || '-' }}
        }
      </ng-template>
      <ng-template brColumn="Person" phone="note" [of]="rows()" let-row>{{
        row.userRecord?.profile?.fullName || '-'
      }}</ng-template>
      <ng-template brColumn="Email" [of]="rows()" let-row>{{ row.userRecord?.profile?.email || '-' }}</ng-template>
      <ng-template brColumn="Signed in" phone="end" [of]="rows()" let-row
        ><app-moment inLine [at]="row.createdAt"
      /></ng-template>
      <br-state whenEmpty heading="Nobody signed in" text="Choose a longer period to see more." />
    </br-table>
    @if ((filter.data()?.total ?? 0) > 10) {
      <br-pagination
        class="py-3"
        label="Pages of client logins"
        [page]="filter.selection().page"
        [pageSize]="filter.selection().customPageSize"
        [total]="filter.data()!.total"
        (pageChange)="filter.load({ page: $event })"
        (pageSizeChange)="filter.load({ page: 1, customPageSize: $event })"
      />
    }
  `,
})
export class ClientLoginsComponent {
  /**
   * Calls inject, so it must run while the component is being created; the returned function can
   * be called at any time.
   */
  private readonly clientPathOf = clientPages();
  /**
   * DashboardFilters sends the page and page size for this action name only, and the pagination
   * depends on that.
   */
  protected readonly clientLoginFilter = new DashboardFilters<ClientLogin[]>(
    inject(DashboardStatsService),
    'client-logins',
  );
  protected readonly rows = computed(() => {
    const data = this.clientLoginFilter.data();
    // Stays undefined until there is a response, which keeps that state apart from an empty list.
    // A response without items counts as empty.
    return data && (data.items ?? []);
  });

  constructor() {
    void this.clientLoginFilter.load();
  }

  /**
   * Returns router segments, or null to show the company name as plain text. With the reference
   * 'abc' and the new onboarding flag, the result is '/admin/v2/users/business' and 'abc'; a
   * missing flag counts as false.
   */
  protected routeUser({ userRecord }: ClientLogin): string[] | null {
    return this.clientPathOf(userRecord?.company?.reference, userRecord?.onboardingData?.showNewOnboarding);
  }
}

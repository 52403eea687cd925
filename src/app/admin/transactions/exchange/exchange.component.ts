/*
 * Shows the permitted order and payout tabs and mounts the list of the one that is open. The URL's
 * query parameters feed a writable selection, from which the open tab is worked out together with
 * the filters for its list. Selecting a tab writes the selection first and the URL second, so the
 * list changes without waiting for the navigation. An operator without any of the permissions gets
 * a locked state instead of tabs.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import { Router } from '@angular/router';

import { BrioStateComponent } from '@brio/state.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { queryParam } from '@app/core/pages/query.param';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { TransactionOrdersComponent } from '../orders/transaction-orders.component';
import { AutoPaymentsComponent } from './queues/auto-payments.component';
import { ManualPaymentsComponent } from './queues/manual-payments.component';

/** In order of preference: the first permitted tab opens if the URL names none. */
const tabs = [
  { id: 'now', heading: 'Exchange Now', permission: CorePermission.showExchangeNow },
  { id: 'later', heading: 'Exchange Later', permission: CorePermission.showExchangeLater },
  { id: 'manual', heading: 'Manual payments', permission: CorePermission.showManualPayments },
  { id: 'auto', heading: 'Auto payments', permission: CorePermission.showAutoPayments },
] as const;

/** The desk for clients' exchange orders and for queued payouts. Only the open tab has a list. */
@Component({
  selector: 'app-exchange',
  imports: [
    AutoPaymentsComponent,
    BrioStateComponent,
    BrioTabDirective,
    BrioTabsComponent,
    ManualPaymentsComponent,
    TransactionOrdersComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @if (open(); as active) {
      <br-tabs flush class="shrink-0" label="Orders" [active]="active.id" (onSelect)="selectTab('' + $event.id)">
        @for (tab of tabs; track tab.id) {
          <br-tab [id]="tab.id" [heading]="tab.heading" />
        }
      </br-tabs>
      @switch (active.id) {
        @case ('manual') {
          <app-manual-payments [reference]="active.reference" [queued]="active.queued" />
        }
        @case ('auto') {
          <app-auto-payments [reference]="active.reference" [queued]="active.queued" />
        }
        @default {
          <app-transaction-orders
            [type]="active.id === 'now' ? 'at-lumra-rate' : 'at-desired-rate'"
            [filter]="active.filter"
            [duration]="active.duration"
            [searchQuery]="active.reference"
          />
        }
      }
    } @else {
      <br-state
        icon="lock"
        heading="You cannot see these orders"
        text="Ask an administrator for the right to see exchange orders or queued payouts."
      />
    }
  `,
})
export class ExchangeComponent {
  // Taken from the URL.
  protected readonly tab = queryParam('tab');
  /**
   * Like the duration, this reaches only the two lists of exchange orders. The payout queues take
   * the reference and the queueing time instead.
   */
  protected readonly filter = queryParam('filter');
  protected readonly duration = queryParam('duration');
  /**
   * Used in two ways: as the search query in the order lists, and as the payout to find in the
   * queues.
   */
  protected readonly reference = queryParam('reference');
  /** When the payout that the URL refers to was queued. */
  protected readonly queued = queryParam('queued');

  private readonly router = inject(Router);
  private readonly permissions = inject(AppDataService);
  /**
   * Field initializers run from top to bottom, so the permissions service has to be declared above
   * this line. Filtering keeps the order of preference. It happens once per component, so a
   * permission that changes later has no effect on the open page.
   */
  protected readonly tabs = tabs.filter(({ permission }) => this.permissions.checkIfPermissionExist(permission));
  /** Another URL opens its own list. A tab that the operator selects starts without the URL's filters. */
  private readonly selection = linkedSignal<
    Partial<Record<'tab' | 'filter' | 'duration' | 'reference' | 'queued', string>>
  >(() => ({
    tab: this.tab(),
    filter: this.filter(),
    duration: this.duration(),
    reference: this.reference(),
    queued: this.queued(),
  }));
  protected readonly open = computed(() => {
    const selection = this.selection();
    // A tab that is unknown or not permitted falls back to the first permitted one. If an operator
    // may see only 'manual' and 'auto', a URL with 'now' opens 'manual'. With no permitted tab the
    // result is undefined, which the template shows as the locked state.
    const tab = this.tabs.find(({ id }) => id === selection.tab) ?? this.tabs.at(0);
    // The template has to use the id, which names the tab that is really open. The tab property
    // still holds what was asked for, and the two differ after a fallback.
    return tab && { ...selection, ...tab };
  });

  constructor() {
    const titles = inject(TitleService);
    titles.set('Admin Transactions');
    titles.setDashboardHeader('Transactions');
  }

  protected selectTab(tab: string): void {
    // Setting an object with nothing but the tab drops the filter, duration, reference and
    // queueing time at once.
    this.selection.set({ tab });
    // The empty command list keeps the current path, and the new query replaces the old one
    // entirely. A reload therefore doesn't bring the earlier filters back.
    void this.router.navigate([], { queryParams: { tab } });
  }
}

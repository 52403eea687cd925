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
  { id: 'now', heading: 'Exchange Now', flag: CorePermission.showExchangeNow },
  { id: 'later', heading: 'Exchange Later', flag: CorePermission.showExchangeLater },
  { id: 'manual', heading: 'Manual payments', flag: CorePermission.showManualPayments },
  { id: 'auto', heading: 'Auto payments', flag: CorePermission.showAutoPayments },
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
    @if (open(); as open) {
      <br-tabs flush class="shrink-0" label="Orders" [active]="open.id" (onSelect)="choose('' + $event.id)">
        @for (tab of tabs; track tab.id) {
          <br-tab [id]="tab.id" [heading]="tab.heading" />
        }
      </br-tabs>
      @switch (open.id) {
        @case ('manual') {
          <app-manual-payments [reference]="open.reference" [queued]="open.queued" />
        }
        @case ('auto') {
          <app-auto-payments [reference]="open.reference" [queued]="open.queued" />
        }
        @default {
          <app-transaction-orders
            [type]="open.id === 'now' ? 'at-lumra-rate' : 'at-desired-rate'"
            [filter]="open.filter"
            [duration]="open.duration"
            [searchQuery]="open.reference"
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
  protected readonly filter = queryParam('filter');
  protected readonly duration = queryParam('duration');
  protected readonly reference = queryParam('reference');
  /** When the payout that the URL refers to was queued. */
  protected readonly queued = queryParam('queued');

  private readonly router = inject(Router);
  private readonly rights = inject(AppDataService);
  protected readonly tabs = tabs.filter(({ flag }) => this.rights.checkIfPermissionExist(flag));
  /** Another URL opens its own list. A tab that the operator selects starts without the URL's filters. */
  private readonly choice = linkedSignal<
    Partial<Record<'tab' | 'filter' | 'duration' | 'reference' | 'queued', string>>
  >(() => ({
    tab: this.tab(),
    filter: this.filter(),
    duration: this.duration(),
    reference: this.reference(),
    queued: this.queued(),
  }));
  protected readonly open = computed(() => {
    const choice = this.choice();
    const tab = this.tabs.find(({ id }) => id === choice.tab) ?? this.tabs.at(0);
    return tab && { ...choice, ...tab };
  });

  constructor() {
    const titles = inject(TitleService);
    titles.set('Admin Transactions');
    titles.setDashboardHeader('Transactions');
  }

  protected choose(tab: string): void {
    this.choice.set({ tab });
    void this.router.navigate([], { queryParams: { tab } });
  }
}

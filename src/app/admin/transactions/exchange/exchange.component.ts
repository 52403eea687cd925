import { Component, computed, inject, input, linkedSignal } from '@angular/core';

import { BrioStateComponent } from '@brio/state.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { OrderListType } from '../orders/order.filters';
import { TransactionOrdersComponent } from '../orders/transaction-orders.component';

const tabs: { id: string; heading: string; type: OrderListType; flag: readonly string[] }[] = [
  { id: 'now', heading: 'Exchange Now', type: 'at-lumra-rate', flag: CorePermission.showExchangeNow },
  { id: 'later', heading: 'Exchange Later', type: 'at-desired-rate', flag: CorePermission.showExchangeLater },
];

/** The desk for clients' exchange orders. Only the open tab has a list. */
@Component({
  selector: 'app-exchange',
  imports: [BrioStateComponent, BrioTabDirective, BrioTabsComponent, TransactionOrdersComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @if (open(); as open) {
      <br-tabs
        class="shrink-0 px-gutter pt-2"
        label="Orders"
        [active]="open.tab.id"
        (onSelect)="choice.set({ tab: '' + $event.id })"
      >
        @for (tab of tabs; track tab.id) {
          <br-tab [id]="tab.id" [heading]="tab.heading" />
        }
      </br-tabs>
      <app-transaction-orders
        [type]="open.tab.type"
        [filter]="open.filter"
        [duration]="open.duration"
        [searchQuery]="open.reference"
      />
    } @else {
      <br-state
        icon="lock"
        heading="You cannot see these orders"
        text="Ask an administrator for the right to see Exchange Now or Exchange Later orders."
      />
    }
  `,
})
export class ExchangeComponent {
  // From the address.
  readonly tab = input<string>();
  readonly filter = input<string>();
  readonly duration = input<string>();
  readonly reference = input<string>();

  private readonly rights = inject(AppDataService);
  protected readonly tabs = tabs.filter(({ flag }) => this.rights.checkIfPermissionExist(flag));
  /** Another address opens its own list; a tab that the operator chooses begins without what the address asked for. */
  protected readonly choice = linkedSignal<{ tab?: string; filter?: string; duration?: string; reference?: string }>(
    () => ({
      ...{ tab: this.tab(), filter: this.filter() },
      ...{ duration: this.duration(), reference: this.reference() },
    }),
  );
  protected readonly open = computed(() => {
    const choice = this.choice();
    const tab = this.tabs.find(({ id }) => id === choice.tab) ?? this.tabs.at(0);
    return tab && { ...choice, tab };
  });

  constructor() {
    const titles = inject(TitleService);
    titles.set('Admin Transactions');
    titles.setDashboardHeader('Transactions');
  }
}

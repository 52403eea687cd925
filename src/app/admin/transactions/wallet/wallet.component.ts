import { Component, computed, inject, input, linkedSignal } from '@angular/core';

import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { TransactionOrdersComponent } from '../orders/transaction-orders.component';
import type { RequestListType } from './transfer.request.filters';
import { WalletOrdersComponent } from './wallet-orders.component';

const tabs: { id: RequestListType | 'wallet-exchange'; heading: string; flag: readonly string[] }[] = [
  { id: 'add-funds', heading: 'Add funds', flag: CorePermission.showAddFunds },
  { id: 'wallet-to-wallet', heading: 'Wallet to wallet', flag: CorePermission.showWalletToWallet },
  { id: 'wallet-exchange', heading: 'Exchanges', flag: CorePermission.showWalletExchange },
  { id: 'wallet-payments', heading: 'Payments', flag: CorePermission.showWalletPayments },
  { id: 'wallet-freeze', heading: 'Freezes', flag: CorePermission.showWalletFreeze },
];

/** The desk for the money of clients' wallets: a list for each way it moves. Only the open tab has one. */
@Component({
  selector: 'app-wallet',
  imports: [BrioTabDirective, BrioTabsComponent, TransactionOrdersComponent, WalletOrdersComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @let open = activeTab();
    <br-tabs
      class="shrink-0 px-gutter pt-2"
      label="Wallet transactions"
      [active]="open"
      (onSelect)="choice.set({ tab: '' + $event.id })"
    >
      @for (tab of tabs; track tab.id) {
        <br-tab [id]="tab.id" [heading]="tab.heading" />
      }
    </br-tabs>
    @if (open === 'wallet-exchange') {
      <app-transaction-orders type="at-lumra-rate" mode="wallet-to-wallet" [searchQuery]="choice().reference" />
    } @else if (open) {
      <app-wallet-orders [type]="open" [searchQuery]="choice().reference" />
    }
  `,
})
export class WalletComponent {
  // From the address.
  readonly tab = input<string>();
  readonly reference = input<string>();

  private readonly rights = inject(AppDataService);
  protected readonly tabs = tabs.filter(({ flag }) => this.rights.checkIfPermissionExist(flag));
  protected readonly choice = linkedSignal<{ tab?: string; reference?: string }>(() => ({
    ...{ tab: this.tab(), reference: this.reference() },
  }));
  protected readonly activeTab = computed(
    () => (this.tabs.find(({ id }) => id === this.choice().tab) ?? this.tabs.at(0))?.id,
  );

  constructor() {
    const titles = inject(TitleService);
    titles.set('Wallet Transactions');
    titles.setDashboardHeader('Wallet Transactions');
  }
}

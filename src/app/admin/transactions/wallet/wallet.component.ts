/*
 * Shows the wallet lists as tabs, limited to those that the operator's permissions allow. The open
 * tab comes from the URL or from a click, and falls back to the first permitted one. The template
 * keys the content by the tab's id, so another tab gets a new list component with its own filters
 * instead of a changed `type` on the old one. That matters because `WalletOrdersComponent` applies
 * its type once, at the start.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import { Router } from '@angular/router';

import { queryParam } from '@app/core/pages/query.param';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { TransactionOrdersComponent } from '../orders/transaction-orders.component';
import type { RequestListType } from './transfer.request.filters';
import { WalletOrdersComponent } from './wallet-orders.component';

/** In order of preference: the first permitted tab opens if the URL names none. */
const tabs: { id: RequestListType | 'wallet-exchange'; heading: string; permission: string[] }[] = [
  { id: 'add-funds', heading: 'Add funds', permission: CorePermission.showAddFunds },
  { id: 'wallet-to-wallet', heading: 'Wallet to wallet', permission: CorePermission.showWalletToWallet },
  { id: 'wallet-exchange', heading: 'Wallet exchanges', permission: CorePermission.showWalletExchange },
  { id: 'wallet-payments', heading: 'Wallet payments', permission: CorePermission.showWalletPayments },
  { id: 'wallet-freeze', heading: 'Wallet freezes', permission: CorePermission.showWalletFreeze },
];

/** Clients' requests to move money into, out of and between their wallets. */
@Component({
  selector: 'app-wallet',
  imports: [BrioStateComponent, BrioTabDirective, BrioTabsComponent, TransactionOrdersComponent, WalletOrdersComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @if (activeTab(); as active) {
      <br-tabs flush class="shrink-0" label="Wallet transactions" [active]="active.id" (onSelect)="open($event.id)">
        @for (tab of permittedTabs; track tab.id) {
          <br-tab [id]="tab.id" [heading]="tab.heading" />
        }
      </br-tabs>
      @for (id of [active.id]; track id) {
        @if (id === 'wallet-exchange') {
          <app-transaction-orders type="at-lumra-rate" mode="wallet-to-wallet" [searchQuery]="reference()" />
        } @else {
          <app-wallet-orders [type]="id" [searchQuery]="reference() ?? ''" />
        }
      }
    } @else {
      <br-state
        icon="lock"
        heading="You can’t see these lists"
        text="Whoever manages the operators' roles can give you access to the lists of wallet transactions."
      />
    }
  `,
})
export class WalletComponent {
  /** Taken from the URL. */
  protected readonly tab = queryParam('tab');
  /**
   * Fills the search box of the list that opens.
   */
  protected readonly reference = queryParam('reference');

  private readonly router = inject(Router);
  private readonly permissions = inject(AppDataService);
  /**
   * Worked out once, when the page is created. It must stay below `permissions`, as fields are
   * initialized in order.
   */
  protected readonly permittedTabs = tabs.filter(({ permission }) =>
    this.permissions.checkIfPermissionExist(permission),
  );
  /**
   * A click sets it at once, and a later change of the URL's tab replaces it.
   */
  private readonly selectedTab = linkedSignal(() => this.tab());
  /**
   * With `wallet-freeze` in the URL but no permission for it, the first permitted tab opens.
   * Without any permitted tab this is undefined, and the template shows the locked message.
   */
  protected readonly activeTab = computed(
    () => this.permittedTabs.find(({ id }) => id === this.selectedTab()) ?? this.permittedTabs.at(0),
  );

  constructor() {
    const titles = inject(TitleService);
    titles.set('Wallet Transactions');
    titles.setDashboardHeader('Wallet Transactions');
  }

  protected open(tab: string | number): void {
    // As text, to match the ids in `tabs`.
    this.selectedTab.set(`${tab}`);
    // Without a merge option the new query replaces the old one, so `reference` leaves the URL
    // with the switch to another tab.
    void this.router.navigate([], { queryParams: { tab } });
  }
}

/*
 * Switches between the client's wallets and their pending requests. Only the content of the active
 * tab is rendered, so changing tabs destroys the other one and any state it holds. The page titles
 * are set once, on creation.
 */
import { Component, inject, signal } from '@angular/core';
import { Router } from '@angular/router';

import { TitleService } from '@app/core/pages/title.service';
import { EWalletsComponent } from '@app/domain/accounts/wallets/e-wallets.component';
import { PendingRequestComponent } from '@app/platform/e-wallets/pending-request.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';

type Tab = 'eWallets' | 'pendingRequest';

/** The client's wallets and pending requests. */
@Component({
  selector: 'app-e-wallets-tabs',
  imports: [BrioTabDirective, BrioTabsComponent, EWalletsComponent, PendingRequestComponent],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: `
    <br-tabs class="shrink-0 px-gutter pt-2" label="Accounts" [active]="activeTab()" (onSelect)="select($event.id)">
      <br-tab id="eWallets" heading="Wallets" />
      <br-tab id="pendingRequest" heading="Pending requests" />
    </br-tabs>
    @if (activeTab() === 'eWallets') {
      <app-e-wallets />
    } @else {
      <v-pending-request [pageSize]="10" />
    }
  `,
})
export class EWalletsTabsComponent {
  /**
   * The address is read once, on creation: one containing `pending-requests` opens the second tab.
   * Selecting a tab doesn't change the address.
   */
  protected readonly activeTab = signal<Tab>(
    inject(Router).url.includes('pending-requests') ? 'pendingRequest' : 'eWallets',
  );

  constructor() {
    const titles = inject(TitleService);
    titles.set('Accounts & Wallets');
    titles.setDashboardHeader('Accounts & Wallets');
  }

  /**
   * The cast isn't checked at run time. The IDs of the `br-tab` elements have to match `Tab`,
   * since any other value shows the pending requests.
   */
  protected select(id: string | number): void {
    this.activeTab.set(id as Tab);
  }
}

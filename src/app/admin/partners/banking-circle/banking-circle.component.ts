/*
 * Sets the dashboard's title and switches between two tables by the heading of the active tab.
 * Only the chosen table exists at a time, so each switch creates it anew and makes it load its
 * rows again.
 */
import { Component, inject, signal } from '@angular/core';

import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { TitleService } from '@app/core/pages/title.service';
import { AccountsComponent } from './accounts.component';
import { TransactionsComponent } from './transactions.component';

/** The platform's accounts and transactions at Banking Circle. */
@Component({
  selector: 'app-banking-circle',
  imports: [AccountsComponent, BrioTabDirective, BrioTabsComponent, TransactionsComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <br-tabs flush class="shrink-0" label="Banking Circle" [(active)]="activeTab">
      <br-tab heading="Accounts" />
      <br-tab heading="Transactions" />
    </br-tabs>
    @if (activeTab() === 'Accounts') {
      <app-accounts />
    } @else {
      <app-transactions />
    }
  `,
})
export class BankingCircleComponent {
  /**
   * Compared with the text of the first tab's heading, so the two must change together. Any other
   * value shows the transactions.
   */
  protected readonly activeTab = signal<string | number | undefined>('Accounts');

  constructor() {
    inject(TitleService).setDashboardHeader('Banking Circle Dashboard');
  }
}

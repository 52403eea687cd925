import { Component, inject, signal } from '@angular/core';

import { BrioPillsComponent } from '@brio/pills.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { ClearbankDashboardComponent } from './clearbank-dashboard.component';
import { ClearbankManualTransfersComponent } from './clearbank-manual-transfers.component';
import { ClearbankTransfersComponent } from './clearbank-transfers.component';

/** The accounts at ClearBank: those of clients, with what they want to withdraw, and the platform's own. */
@Component({
  selector: 'app-clearbank',
  imports: [
    BrioPillsComponent,
    BrioTabDirective,
    BrioTabsComponent,
    ClearbankDashboardComponent,
    ClearbankManualTransfersComponent,
    ClearbankTransfersComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <br-tabs class="shrink-0 px-gutter pt-2" label="Bank accounts" [(active)]="activeOuterTab">
      <br-tab heading="Client" />
      <br-tab heading="Lumra" />
    </br-tabs>
    @if (activeOuterTab() === 'Client') {
      <br-pills class="shrink-0 px-gutter pt-4" label="Show" [options]="clientViews" [(value)]="activeInnerTab1" />
      @if (activeInnerTab1() === 'Accounts') {
        <app-clearbank-dashboard />
      } @else {
        <app-clearbank-transfers />
      }
    } @else {
      <div class="flex min-h-0 flex-1 max-xl:flex-col max-xl:overflow-y-auto">
        <app-clearbank-dashboard adminAccounts class="min-w-0 max-xl:flex-none" />
        @if (clearbankWrite) {
          <app-clearbank-manual-transfers
            class="border-line max-xl:border-t xl:w-100 xl:shrink-0 xl:overflow-y-auto xl:border-l"
          />
        }
      </div>
    }
  `,
})
export class ClearBankComponent {
  protected readonly clearbankWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.clearbankWrite);
  protected readonly clientViews = [
    { name: 'Accounts', value: 'Accounts' },
    { name: 'Withdrawal requests', value: 'Withdrawals' },
  ];
  protected readonly activeOuterTab = signal<string | number | undefined>('Client');
  protected readonly activeInnerTab1 = signal<string | undefined>('Accounts');

  constructor() {
    inject(TitleService).setDashboardHeader('Bank Accounts - ClearBank');
  }
}

/*
 * Switches between three tabs through the `activeTab` signal, which the tab bar writes and the
 * template reads. The first two tabs are created when chosen and destroyed when left. The third is
 * wrapped in a block that, after its first opening, is only hidden: its dashboard is still
 * recreated on each visit, but the transfer form stays alive with what was typed.
 */
import { Component, inject, linkedSignal, signal } from '@angular/core';

import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { ClearbankDashboardComponent } from './clearbank-dashboard.component';
import { ClearbankManualTransfersComponent } from './clearbank-manual-transfers.component';
import { ClearbankTransfersComponent } from './clearbank-transfers.component';

/** Accounts at ClearBank: those of clients, with their withdrawal requests, and the platform's own. */
@Component({
  selector: 'app-clearbank',
  imports: [
    BrioTabDirective,
    BrioTabsComponent,
    ClearbankDashboardComponent,
    ClearbankManualTransfersComponent,
    ClearbankTransfersComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <br-tabs flush class="shrink-0" label="Accounts" [(active)]="activeTab">
      <br-tab id="clients" heading="Client accounts" />
      <br-tab id="withdrawals" heading="Withdrawal requests" />
      <br-tab id="own" heading="Lumra accounts" />
    </br-tabs>
    @switch (activeTab()) {
      @case ('clients') {
        <app-clearbank-dashboard />
      }
      @case ('withdrawals') {
        <app-clearbank-transfers />
      }
    }
    @if (wasPlatformTabOpened()) {
      @let isPlatformTab = activeTab() === 'own';
      <div class="flex min-h-0 flex-1 max-xl:flex-col max-xl:overflow-y-auto" [hidden]="!isPlatformTab">
        @if (isPlatformTab) {
          <app-clearbank-dashboard adminAccounts class="min-w-0 max-xl:flex-none" />
        }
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
  /**
   * Read once on creation, so a later change of permissions doesn't show or remove the transfer
   * form while this page is open.
   */
  protected readonly clearbankWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.clearbankWrite);
  protected readonly activeTab = signal<string | number | undefined>('clients');
  /** Keeps the transfer form once opened, as the operator may look something up in another tab in the meantime. */
  protected readonly wasPlatformTabOpened = linkedSignal<unknown, boolean>({
    source: this.activeTab,
    // Once true, the value stays true: 'clients' gives false, 'own' gives true, and going on to
    // 'withdrawals' keeps true through `previous.value`. On the first run `previous` is undefined,
    // so only the tab counts.
    computation: (tab, previous) => !!previous?.value || tab === 'own',
  });

  constructor() {
    inject(TitleService).setDashboardHeader('Bank Accounts - ClearBank');
  }
}

/*
 * Puts two tabs, conversions and payouts, above a list of processor channels, and sets the
 * dashboard header. The active tab's id is passed to the list as its type of transaction.
 */
import { Component, inject, signal } from '@angular/core';

import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { TitleService } from '@app/core/pages/title.service';
import { LiquidityProviderManagementComponent } from './liquidity-provider-management.component';

/** The processors that convert and pay out for the platform, and their terms. */
@Component({
  selector: 'app-lp-and-pp-mgmt',
  imports: [BrioTabDirective, BrioTabsComponent, LiquidityProviderManagementComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <br-tabs flush class="shrink-0" label="Kind of transaction" [(active)]="type">
      <br-tab id="exchange" heading="Conversions" />
      <br-tab id="payout" heading="Payouts" />
    </br-tabs>
    @for (transactionType of [type()]; track transactionType) {
      <app-liquidity-provider-management [transactionType]="'' + transactionType" />
    }
  `,
})
export class LpPpManagementComponent {
  /**
   * The template loops over this single value and tracks it, so going from "exchange" to "payout"
   * destroys the list and creates a new one. That is needed because the list loads when it is
   * created, not when its input changes.
   */
  protected readonly type = signal<string | number | undefined>('exchange');

  constructor() {
    inject(TitleService).setDashboardHeader('Liquidity Management');
  }
}

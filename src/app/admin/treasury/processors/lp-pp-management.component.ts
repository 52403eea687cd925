import { Component, inject, signal } from '@angular/core';

import { BrioPillsComponent } from '@brio/pills.component';
import { TitleService } from '@app/core/pages/title.service';
import { LiquidityProviderManagementComponent } from './liquidity-provider-management.component';

/** Who converts and pays out for the platform, and on which terms. */
@Component({
  selector: 'app-lp-and-pp-mgmt',
  imports: [BrioPillsComponent, LiquidityProviderManagementComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <br-pills class="px-gutter pt-4" label="Kind of transaction" [options]="types" [(value)]="type" />
    @for (shown of [type()]; track shown) {
      <app-liquidity-provider-management [transactionType]="shown!" />
    }
  `,
})
export class LpPpManagementComponent {
  protected readonly types = [
    { name: 'Conversions', value: 'exchange' },
    { name: 'Payouts', value: 'payout' },
  ];
  protected readonly type = signal<string | undefined>('exchange');

  constructor() {
    inject(TitleService).setDashboardHeader('Liquidity Management');
  }
}

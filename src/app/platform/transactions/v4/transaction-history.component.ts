import { Component, inject } from '@angular/core';

import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { AccountsHistoryComponent } from './accounts-history.component';
import { MarketplaceHistoryComponent } from './marketplace-history.component';
import { SendMoneyHistoryComponent } from './send-money-history.component';
import { WalletsHistoryComponent } from './wallets-history.component';

/** The client's transactions, a tab for each product. */
@Component({
  selector: 'transaction-history',
  imports: [
    AccountsHistoryComponent,
    BrioTabDirective,
    BrioTabsComponent,
    MarketplaceHistoryComponent,
    SendMoneyHistoryComponent,
    WalletsHistoryComponent,
  ],
  host: { class: 'block flex-1 px-gutter pt-2 pb-6 md:min-h-0 md:overflow-y-auto' },
  template: `
    <br-tabs label="Kinds of transactions" (onSelect)="analytics.selectTab($event)">
      <br-tab heading="Send money"
        ><ng-template><app-send-money-history /></ng-template
      ></br-tab>
      <br-tab heading="Marketplace"
        ><ng-template><app-marketplace-history /></ng-template
      ></br-tab>
      <br-tab heading="Accounts"
        ><ng-template><app-accounts-history /></ng-template
      ></br-tab>
      <br-tab heading="Wallets"
        ><ng-template><app-wallets-history /></ng-template
      ></br-tab>
    </br-tabs>
  `,
})
export class TransactionHistoryComponent {
  protected readonly analytics = inject(GoogleAnalytics);
}

import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { map } from 'rxjs';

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
    <br-tabs label="Kinds of transactions" [active]="tab()" (onSelect)="open($event)">
      <br-tab id="send-money" heading="Send money"
        ><ng-template><app-send-money-history /></ng-template
      ></br-tab>
      <br-tab id="marketplace" heading="Marketplace"
        ><ng-template><app-marketplace-history /></ng-template
      ></br-tab>
      <br-tab id="accounts" heading="Accounts"
        ><ng-template><app-accounts-history /></ng-template
      ></br-tab>
      <br-tab id="wallets" heading="Wallets"
        ><ng-template><app-wallets-history /></ng-template
      ></br-tab>
    </br-tabs>
  `,
})
export class TransactionHistoryComponent {
  private readonly analytics = inject(GoogleAnalytics);
  private readonly router = inject(Router);
  protected readonly tab = toSignal(inject(ActivatedRoute).params.pipe(map(({ tab }) => tab)));

  protected open(tab: { id: string | number; heading: string }): void {
    this.analytics.selectTab(tab);
    void this.router.navigate(['/platform/transactions', tab.id]);
  }
}

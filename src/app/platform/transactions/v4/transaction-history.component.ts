/*
 * Puts four kinds of transaction history into tabs and decides which one is open at first. Each
 * history sits in an `ng-template`, so it is not created with the page but when its tab renders
 * the template. Data handed over by another page can name the tab and the wallet.
 */
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';

import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { HandOver } from '@app/core/pages/hand.over';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { AccountsHistoryComponent } from './accounts-history.component';
import { MarketplaceHistoryComponent } from './marketplace-history.component';
import { SendMoneyHistoryComponent } from './send-money-history.component';
import { WalletsHistoryComponent } from './wallets-history.component';

/** What another page hands over when it opens this one. */
interface HistoryHandOver {
  /**
   * One of the tab ids in the template below, such as `marketplace`.
   */
  tab?: string;
  /**
   * The id of a wallet. It is passed to the wallets tab and does not open that tab by itself.
   */
  wallet?: number;
}

/** The client's transactions, with a tab for each product. The URL or the page that led here decides which one is open. */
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
    <br-tabs label="Kinds of transactions" [(active)]="tab" (onSelect)="analytics.selectTab($event)">
      <br-tab id="send-money" heading="Send money"
        ><ng-template><app-send-money-history /></ng-template
      ></br-tab>
      <br-tab id="marketplace" heading="Marketplace"
        ><ng-template><app-marketplace-history /></ng-template
      ></br-tab>
      <br-tab id="bank-accounts" heading="Accounts"
        ><ng-template><app-accounts-history /></ng-template
      ></br-tab>
      <br-tab id="e-wallets" heading="Wallets"
        ><ng-template><app-wallets-history [walletId]="handedOver.wallet" /></ng-template
      ></br-tab>
    </br-tabs>
  `,
})
export class TransactionHistoryComponent {
  protected readonly analytics = inject(GoogleAnalytics);
  /**
   * Has to stay above `tab`, whose initial value reads it. Fields are initialised from top to
   * bottom.
   */
  protected readonly handedOver = inject(HandOver).received<HistoryHandOver>();
  /**
   * The first URL segment of this route wins over the handed-over tab: with `e-wallets` in the URL
   * and `marketplace` handed over, the wallets open. Without either it stays undefined. The
   * snapshot is read once, so a later change of the URL does not switch the tab.
   */
  protected readonly tab = signal<string | number | undefined>(
    inject(ActivatedRoute).snapshot.url[0]?.path ?? this.handedOver.tab,
  );
}

/*
 * Frames the marketplace's lists as tabs, with a link to the history and a button to post a trade.
 * The URL decides which tab is active: selecting one only navigates, the changed address arrives
 * through the `list` input, and the tabs follow from that. Back, forward and shared addresses
 * therefore work without any state of their own.
 */
import { Component, computed, inject, input } from '@angular/core';
import { Router, RouterLink } from '@angular/router';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { TitleService } from '@app/core/pages/title.service';
import { ActiveTradeComponent } from './active-trade.component';
import { ExpiredOrdersComponent } from './expired-orders.component';
import { MybidsComponent } from './my-bids.component';
import { MyOrdersComponent } from './my-orders.component';
import { OtcDashboardComponent } from './otc-dashboard.component';
import { TradePanels } from './trade.panels';

/** The lists of the marketplace, each with its own URL. */
@Component({
  selector: 'v-my-trades-core',
  imports: [
    ActiveTradeComponent,
    BrioButtonComponent,
    BrioTabDirective,
    BrioTabsComponent,
    ExpiredOrdersComponent,
    MyOrdersComponent,
    MybidsComponent,
    OtcDashboardComponent,
    RouterLink,
  ],
  host: { class: 'relative block flex-1 px-gutter pt-2 pb-6 md:min-h-0 md:overflow-y-auto' },
  template: `
    <div class="br-next gap-5 md:py-2 lg:absolute lg:top-0 lg:right-gutter lg:z-sticky">
      <a class="br-link text-sm font-bold" routerLink="/platform/transactions/marketplace">History</a>
      @if (panels.canPost) {
        <br-button icon="add" label="Post a trade" (onClick)="panels.post(activeTableName() === 'active')" />
      }
    </div>
    <br-tabs label="Your trades" [active]="activeTableName()" (onSelect)="onChangeEntityType($event.id)">
      <br-tab id="active" heading="Active trades"
        ><ng-template><v-active-trade /></ng-template
      ></br-tab>
      <br-tab id="my_trades" heading="My trades"
        ><ng-template><v-my-orders /></ng-template
      ></br-tab>
      <br-tab id="my_bids" heading="My bids"
        ><ng-template><v-my-bids /></ng-template
      ></br-tab>
      <br-tab id="expired" heading="Expired"
        ><ng-template><v-expired-orders /></ng-template
      ></br-tab>
      <br-tab id="deals" heading="Deals"
        ><ng-template><v-otc-dashboard /></ng-template
      ></br-tab>
    </br-tabs>
  `,
})
export class MyTradesCoreComponent {
  /** From the URL. */
  readonly list = input('active');

  private readonly router = inject(Router);
  protected readonly panels = inject(TradePanels);

  constructor() {
    inject(TitleService).setDashboardHeader('Marketplace');
  }

  /**
   * Addresses use hyphens and tab ids underscores, so `my-bids` becomes `my_bids`. `replace` with
   * a string changes only the first match, which is enough while no tab id has more than one
   * underscore.
   */
  protected readonly activeTableName = computed(() => this.list().replace('-', '_'));

  /**
   * The reverse of `activeTableName`: `my_trades` leads to `/platform/marketplace/my-trades`. A
   * new tab id has to survive both conversions, or its tab won't become active.
   */
  protected onChangeEntityType(table: string | number): void {
    void this.router.navigate(['/platform/marketplace', `${table}`.replace('_', '-')]);
  }
}

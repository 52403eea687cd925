/*
 * Chooses a tab and shows one `OrdersComponent` for it. The first tab comes from what another page
 * handed over, then from the route, and after that from the user's clicks. The loop over a single
 * tab, tracked by its id, builds a new list component on each change of tab, so filters don't
 * carry over. Handed-over details reach just the tab they were meant for.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';

import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { HandOver } from '@app/core/pages/hand.over';
import { TitleService } from '@app/core/pages/title.service';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { OrdersComponent } from './orders.component';
import type { ListType } from './transaction.types';

/** What another page hands over when it opens this one. */
interface HistoryHandOver {
  tab?: string;
  wallet?: number;
  /** The account's reference. */
  virtualAccount?: string;
}

/**
 * The ids are also the values accepted from a hand-over, the first path segment and the `tab`
 * query parameter, so renaming one breaks the links that use it.
 */
const tabs: { id: string; heading: string; type: ListType }[] = [
  { id: 'at-lumra-rate', heading: 'At Lumra Rate', type: 'lumra-rate' },
  { id: 'marketplace', heading: 'Marketplace', type: 'marketplace' },
  { id: 'e-wallets', heading: 'E Wallets', type: 'e-wallet' },
  { id: 'bank-accounts', heading: 'Bank Accounts', type: 'bank-accounts' },
];

/** The client's transactions, with a tab for each product. */
@Component({
  selector: 'app-transaction-history',
  imports: [BrioTabDirective, BrioTabsComponent, OrdersComponent],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: `
    <br-tabs
      class="shrink-0 px-gutter pt-2"
      label="Kinds of transactions"
      [active]="openTab().id"
      (onSelect)="tabChanged($event)"
    >
      @for (tab of tabs; track tab.id) {
        <br-tab [id]="tab.id" [heading]="tab.heading" />
      }
    </br-tabs>
    @for (tab of [openTab()]; track tab.id) {
      <app-orders [actionType]="tab.type" [extras]="tab.id === handedOver.tab ? extras : {}" />
    }
  `,
})
export class TransactionHistoryComponent {
  private readonly analytics = inject(GoogleAnalytics);
  /**
   * A snapshot is read once, so a later change of the URL in the same component doesn't switch the
   * tab.
   */
  private readonly route = inject(ActivatedRoute).snapshot;

  protected readonly tabs = tabs;
  /**
   * Must stay above `extras` and `selectedTab`, whose initialisers read it.
   */
  protected readonly handedOver = inject(HandOver).received<HistoryHandOver>();
  protected readonly extras = { walletId: this.handedOver.wallet, virtualAccount: this.handedOver.virtualAccount };
  /**
   * The first source that isn't null or undefined wins, even if its value matches no tab;
   * `openTab` then falls back to the first one.
   */
  private readonly selectedTab = signal(
    this.handedOver.tab ?? this.route.url[0]?.path ?? this.route.queryParamMap.get('tab') ?? undefined,
  );
  protected readonly openTab = computed(() => tabs.find(({ id }) => id === this.selectedTab()) ?? tabs[0]);

  constructor() {
    const titles = inject(TitleService);
    titles.set('Transactions');
    titles.setDashboardHeader('Transactions');
  }

  protected tabChanged(tab: { id: string | number; heading: string }): void {
    // The tabs component may report a numeric id, while `openTab` compares strings strictly.
    this.selectedTab.set(`${tab.id}`);
    this.analytics.selectTab(tab);
  }
}

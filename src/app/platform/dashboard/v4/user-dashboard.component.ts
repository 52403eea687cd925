/*
 * Brings the dashboard's widgets together and decides which of them the user gets to see. The
 * permission flags are worked out once, when the component is created, while the greeting follows
 * the profile in the store. The widgets fetch their own data; the one thing taken from a widget is
 * the first wallet, which `addMoney` passes to the panel.
 */
import { Component, computed, inject, viewChild } from '@angular/core';
import { Store } from '@ngrx/store';

import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { getUserProfileData } from '@app/core/session/session.selector';
import { ProfileNotificationsComponent } from '@app/domain/onboarding/profile-notifications/profile-notifications.component';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { greeting } from '@app/platform/dashboard/dashboard.actions';
import { PlanBannerComponent } from '@app/platform/dashboard/plan-banner.component';
import { SubscriptionWidgetComponent } from '@app/platform/dashboard/subscription-widget.component';
import { TransactionsWidgetComponent } from '@app/platform/dashboard/transactions-widget.component';
import { canPay } from '@app/platform/send-money/send.types';
import { BrioButtonComponent } from '@brio/button.component';
import { CorporateCardWidgetComponent } from './corporate-card-widget.component';
import { MarketplaceWidgetComponent } from './marketplace-widget.component';
import { ProductsWidgetComponent } from './products-widget.component';
import { WalletWidgetComponent } from './wallet-widget.component';

/** The client's dashboard. Its parts load independently, and those the user has no permission for are left out. */
@Component({
  selector: 'user-dashboard',
  imports: [
    BrioButtonComponent,
    CorporateCardWidgetComponent,
    MarketplaceWidgetComponent,
    PlanBannerComponent,
    ProductsWidgetComponent,
    ProfileNotificationsComponent,
    SubscriptionWidgetComponent,
    TransactionsWidgetComponent,
    WalletWidgetComponent,
  ],
  host: { class: 'flex flex-1 flex-col' },
  templateUrl: './user-dashboard.component.html',
})
export class UserDashboardComponent {
  /**
   * Must come before the flags below, whose initialisers call `hasPermission` and so need it.
   */
  private readonly permissions = inject(AppDataService);
  private readonly profile = inject(Store).selectSignal(getUserProfileData);
  private readonly panels = inject(WalletModalService);
  /**
   * Undefined while no wallet widget is rendered, so its readers need the `?.`.
   */
  private readonly walletWidget = viewChild(WalletWidgetComponent);
  /**
   * Works without a profile too: `greeting` is then called with `undefined`, and again once the
   * first name is known.
   */
  protected readonly greeting = computed(() => greeting(this.profile()?.profile?.firstName));

  protected readonly canAddFunds = this.hasPermission('addFunds');
  /**
   * Comes from a helper shared with the send money pages, unlike the other flags, which each check
   * one permission.
   */
  protected readonly canSend = canPay();
  protected readonly canSeeWallets = this.hasPermission('showWalletsMenu');
  protected readonly canSeePlan = this.hasPermission('showSubscriptionsMenu');
  protected readonly canSeeCards = this.hasPermission('showCardMenu');
  protected readonly canSeeHistory = this.hasPermission('showTransactionHistoryMenu');
  protected readonly canSeeMarketplace = this.hasPermission('showMarketPlaceMenu');

  constructor() {
    inject(TitleService).set('Dashboard');
  }

  protected addMoney(): void {
    // Read at the time of the click, so it is the wallet then shown large. It is undefined if the
    // widget is not rendered or has no wallets yet.
    this.panels.addMoney({ activeWallet: this.walletWidget()?.firstWallet() });
  }

  protected send(): void {
    this.panels.sendMoneyV4({ name: 'new-send-money', title: 'Send money' });
  }

  private hasPermission(permission: keyof typeof CorePermission): boolean {
    // Callers pass the name of an enum member, and `keyof typeof` makes a misspelt name fail to
    // compile. The lookup turns that name into the value that the service checks.
    return this.permissions.checkIfPermissionExist(CorePermission[permission]);
  }
}

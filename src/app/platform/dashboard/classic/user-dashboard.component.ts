/*
 * Shows the balance and wallets of one currency, along with the actions the user's permissions
 * allow. The store supplies the wallets and the active currency; that currency's id drives the
 * request for the wallet on display, and the balance, the other wallets and the send menu are
 * computed from the response. Choosing a currency only dispatches an action, and the view follows
 * the store. A second request, for the plan's payment status, waits for the pricing feature, a
 * permission and a company id. When money moves, the displayed wallet is requested again.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, effect, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { map } from 'rxjs';

import { moneyText } from '@app/core/format/amount';
import { HumanizeAmountPipe } from '@app/core/format/humanize-amount.pipe';
import { ToasterService } from '@app/core/notices/toaster.service';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { getCompanyId, getUserProfileData } from '@app/core/session/session.selector';
import { interfaceChoice } from '@app/core/state/interface.choice';
import { walletPermissions } from '@app/domain/accounts/wallets/wallet.rules';
import type { Currency } from '@app/domain/currencies/currency';
import { nameOfCurrency } from '@app/domain/currencies/currency.name';
import { CurrencySelectorComponent } from '@app/domain/currencies/currency-selector/currency-selector.component';
import { ProfileNotificationsComponent } from '@app/domain/onboarding/profile-notifications/classic-profile-notifications.component';
import { isSwitchedOff, disabledIf } from '@app/domain/payments/company.switches';
import { fromWalletIn, paymentOptions } from '@app/domain/payments/payment.options';
import { QuickActionComponent } from '@app/domain/quick-actions/quick-action.component';
import { LumraInvoicesService } from '@app/domain/subscriptions/invoices.service';
import { PlanPaymentComponent } from '@app/domain/subscriptions/plan-payment.component';
import { getLumraPricingFeatureEnabled } from '@app/domain/subscriptions/subscriptions.feature';
import { onMoneyMoved } from '@app/domain/wallets/money.moved';
import { loadUserWallets, setActiveCurrency } from '@app/domain/wallets/user.wallets.actions';
import { getUserWallets } from '@app/domain/wallets/user.wallets.feature';
import { nameOfWallet } from '@app/domain/wallets/wallet-dropdown-label.component';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { greeting, invitation } from '@app/platform/dashboard/dashboard.actions';
import { NoWalletsComponent } from '@app/domain/wallets/no-wallets.component';
import { SubscriptionWidgetComponent } from '@app/platform/dashboard/subscription-widget.component';
import { TransactionsWidgetComponent } from '@app/platform/dashboard/transactions-widget.component';
import { WidgetComponent } from '@app/platform/dashboard/widget.component';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioMenuComponent, type BrioMenuEntry } from '@brio/menu.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';

/** The dashboard of the classic interface: one currency's balance, the latest transactions, and what's left of the plan. */
@Component({
  selector: 'app-user-dashboard',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioButtonDirective,
    BrioIconComponent,
    BrioMenuComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    CurrencySelectorComponent,
    NgTemplateOutlet,
    NoWalletsComponent,
    PlanPaymentComponent,
    ProfileNotificationsComponent,
    QuickActionComponent,
    SubscriptionWidgetComponent,
    TransactionsWidgetComponent,
    WidgetComponent,
  ],
  host: { class: 'flex flex-1 flex-col' },
  templateUrl: './user-dashboard.component.html',
})
export class UserDashboardComponent {
  /**
   * The injected fields come first because later initializers use them: `hasPermission`, for one,
   * needs `permissions` to be set.
   */
  private readonly store = inject(Store);
  private readonly permissions = inject(AppDataService);
  private readonly walletService = inject(WalletService);
  private readonly panels = inject(WalletModalService);
  private readonly invoices = inject(LumraInvoicesService);
  private readonly chooseInterface = interfaceChoice();
  /**
   * Created directly because `balance` calls it from code rather than from the template.
   */
  private readonly humanize = new HumanizeAmountPipe();

  private readonly profile = this.store.selectSignal(getUserProfileData);
  /**
   * Inside the callback, `greeting` is the imported function, not this field. Until the profile is
   * there the name is left out: "Good afternoon" at 14:00, then "Good afternoon, Mara".
   */
  protected readonly greeting = computed(() => greeting(this.profile()?.profile?.firstName));
  /**
   * Called here, during construction, because it injects services; the function it returns can run
   * at any later time.
   */
  protected readonly invite = invitation();

  /**
   * Permissions are read once, when the component is created. These are plain booleans, so a later
   * change doesn't update them.
   */
  protected readonly canAddFunds = this.hasPermission('addFunds');
  protected readonly canInvite = this.hasPermission('writeReferralsMenu');
  protected readonly canSeeWallets = this.hasPermission('showWalletsMenu');
  protected readonly canSeePlan = this.hasPermission('showSubscriptionsMenu');
  protected readonly canSeeHistory = this.hasPermission('showTransactionHistoryMenu');

  protected readonly wallets = this.store.selectSignal(getUserWallets);
  /** One entry per currency, however many wallets it has. */
  protected readonly walletCurrencies = computed(() => [
    ...new Map(this.wallets().availableCurrencies.map((currency) => [currency.id, currency])).values(),
  ]);
  /**
   * Falls back to the first distinct currency while the store has no active one. With neither,
   * it's undefined and no wallet is requested.
   */
  protected readonly activeCurrency = computed(() => this.wallets().activeCurrency ?? this.walletCurrencies()[0]);
  /** The wallet shown for the selected currency. Selecting another currency clears it until the response arrives. */
  protected readonly wallet = rxResource({
    // An undefined id keeps the resource idle, so nothing is sent before a currency is known.
    params: () => this.activeCurrency()?.id,
    stream: ({ params }) => this.walletService.getWalletDetails(params).pipe(map(({ wallet }) => wallet)),
  });
  /**
   * `hasValue()` has to be checked first, because reading `value()` of a failed resource throws.
   * The balance is undefined during the first load and after a failure.
   */
  protected readonly balance = computed(() =>
    this.wallet.hasValue() ? this.humanize.transform(this.wallet.value()!.balance, '') : undefined,
  );
  /**
   * Wallets of the active currency, without archived ones and the one on display. If EUR wallets
   * 1, 2 and 4 and USD wallet 3 exist, 4 is archived and 1 is displayed, only 2 remains. The list
   * is empty until the displayed wallet has loaded, since it couldn't be left out before that.
   */
  protected readonly otherWallets = computed(() =>
    this.wallets().items.filter(
      ({ id, currencyId, isArchived }) =>
        !isArchived &&
        currencyId === this.activeCurrency()?.id &&
        this.wallet.hasValue() &&
        id !== this.wallet.value()!.id,
    ),
  );
  private readonly walletPermissions = walletPermissions();
  /** Ways to send money, starting from the currency and wallet on display. */
  protected readonly sendActions = computed((): BrioMenuEntry[] => {
    // Either can be undefined: the currency if the user has none, the wallet while it loads or
    // after its request failed.
    const [currency, wallet] = [this.activeCurrency(), this.wallet.hasValue() ? this.wallet.value() : undefined];
    const { payAccounts, convert, entryState } = this.walletPermissions();
    // The order of the spreads matters, as later fields win: `entryState.payAccounts` comes last
    // and can replace any field above it.
    const fromWallet = {
      ...fromWalletIn(currency?.currencyName),
      disabled: !wallet,
      // Keeps the wallet of this computation. The menu is computed anew when another wallet
      // arrives, so an entry doesn't act on the previous one.
      action: () => this.panels.withdrawMoneyFromWallet(wallet!, false),
      ...entryState.payAccounts,
    };
    // Doesn't depend on the displayed wallet, so it can be offered while that is still loading.
    // The company's switch is applied last and can disable the entry.
    const atLumraRate = {
      ...paymentOptions.atLumraRate,
      action: () =>
        this.panels.sendMoney({
          selectedCurrency: currency,
          sendTo: 'bank',
          sendToMyAccount: true,
          sendToBeneficiaryAccount: true,
        }),
      ...disabledIf(isSwitchedOff('toAccount', this.profile()?.companySettings)),
    };
    // With both permissions and a currency, the wallet entry comes before the rate entry. Without
    // a currency the first is left out, and without either permission the menu is empty.
    return [...(payAccounts && currency ? [fromWallet] : []), ...(convert ? [atLumraRate] : [])];
  });

  private readonly companyId = this.store.selectSignal(getCompanyId);
  private readonly isPricingOn = this.store.selectSignal(getLumraPricingFeatureEnabled);
  private readonly paymentStatus = rxResource({
    // Undefined means no request. All conditions have to hold: pricing is on, the user may see the
    // plan, and the company id is known.
    params: () => (this.isPricingOn() && this.canSeePlan ? this.companyId() : undefined),
    stream: ({ params }) => this.invoices.getPaymentStatus(params),
  });
  /**
   * False while the status is loading or if its request failed, so only a confirmed overdue
   * payment counts.
   */
  protected readonly isPastDue = computed(() => this.paymentStatus.hasValue() && this.paymentStatus.value().isPastDue);

  /**
   * The template can only reach members of the class, so these imported functions are exposed as
   * fields.
   */
  protected readonly messageOf = messageOf;
  protected readonly moneyText = moneyText;
  protected readonly nameOfWallet = nameOfWallet;
  protected readonly nameOfCurrency = nameOfCurrency;

  constructor() {
    inject(TitleService).set('Dashboard');
    this.load();
    // Injected outside the effect, because its callback doesn't run in an injection context.
    const toaster = inject(ToasterService);
    // Runs again whenever the error signal changes, so a later failure is reported too. A failed
    // status request shows up only as this message, since `isPastDue` simply stays false.
    effect(() => {
      const failure = this.paymentStatus.error();
      if (failure) toaster.error(messageOf(failure));
    });
    // A reload keeps the current value until the response arrives, so the balance doesn't vanish
    // in between, as it does when the currency changes.
    onMoneyMoved(() => void this.wallet.reload());
  }

  /**
   * Without the permission nothing is dispatched, and the wallets in the store stay as they are.
   */
  protected load(): void {
    if (this.canSeeWallets) this.store.dispatch(loadUserWallets({}));
  }

  /**
   * Preselects the currency on display; the id is undefined if there's none.
   */
  protected addMoney(): void {
    this.panels.addMoney({ selectedCurrencyId: this.activeCurrency()?.id });
  }

  /**
   * Sets nothing locally: `activeCurrency` reads the store, and the wallet request follows from
   * it.
   */
  protected setCurrencyFrom(currency: Currency): void {
    this.store.dispatch(setActiveCurrency({ currency }));
  }

  protected changeUI(): void {
    this.chooseInterface(true);
  }

  /**
   * The key type turns a misspelt permission name into a compile error.
   */
  private hasPermission(permission: keyof typeof CorePermission): boolean {
    return this.permissions.checkIfPermissionExist(CorePermission[permission]);
  }
}

/*
 * Defines the platform's pages, their titles, their guards and the store features they need. The
 * exported `routes` wrap `pages` in one parent without a path, whose providers are shared by every
 * page below it; features used by a single page are registered on that page's own route. Pages are
 * either spread in from `bridgeTo` or loaded on demand with `import()`. `pageGuard` builds a guard
 * from a permission, whereas guards such as `CardPageGuard` are listed as they are.
 */
import { type Type, inject } from '@angular/core';
import { Routes } from '@angular/router';
import { provideEffects } from '@ngrx/effects';
import { provideState } from '@ngrx/store';

import { lazy } from '@brio/lazy';
import { bridgeTo } from '@app/core/pages/version.bridge';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { provideBankAccounts } from '@app/domain/accounts/bank-accounts/bank-accounts.effects';
import { beneficiaryEffects, beneficiaryV4Effects } from '@app/domain/recipients/beneficiary.effects';
import { eWalletEffects } from '@app/domain/wallets/e-wallet.effects';
import * as savedCardEffects from '@app/domain/cards/saved.cards.effects';
import {
  BillingPageGuard,
  CardPageGuard,
  OnboardingGuard,
  SubscriptionsPageGuard,
  pageGuard,
} from '@app/core/permissions/page.guards';
import { paymentOptions } from '@app/domain/payments/payment.options';
import { beneficiaryV4Feature } from '@app/domain/recipients/beneficiaries.v4.feature';
import { beneficiaryFeature } from '@app/domain/recipients/beneficiaries.feature';
import { teamRequests$ } from './approval-queue/store/team-requests.effects';
import { teamRequestsFeature } from './approval-queue/store/team-requests.feature';
import { offersMoveMoney$ } from '@app/domain/marketplace/offer.effects';
import { paylinks$ } from '@app/domain/payment-links/paylinks.effects';
import { paylinksFeature } from '@app/domain/payment-links/paylinks.feature';
import { eWalletFeature } from '@app/domain/wallets/e-wallet.feature';
import { WalletService } from '@app/domain/wallets/wallet.service';
import * as trendsEffects from './currency-trends/trends.effects';
import { trendsFeature } from './currency-trends/trends.feature';
import {
  ApprovalQueueBridgeComponent,
  BeneficiariesHistoryBridgeComponent,
  CardsBridgeComponent,
  MarketplaceBridgeComponent,
  PaymentLinkBridgeComponent,
  TicketsBridgeComponent,
  TransactionHistoryBridgeComponent,
  UserAccountsBridgeComponent,
  UserDashboardBridgeComponent,
} from './bridges';
import { saveBeforeLeaving } from './save.before.leaving';

/** Forms that convert and pay need the currencies first, so these are requested together with the form's code. */
const withCurrencies = (load: () => Promise<Type<unknown>>) => () => {
  // The form retries if this fails.
  inject(WalletService)
    .getCurrencies()
    .catch(() => undefined);
  // Not held up by the currencies: their request has started above, and its failure is swallowed,
  // so it can't stop the navigation. `inject` has to run before anything asynchronous, while the
  // router's injection context is still there. The router keeps a loaded component, so this runs
  // on the first load of each path and not on each visit.
  return load();
};

/**
 * The router takes the first entry that matches, so the order matters where paths overlap.
 * `bridgeTo` is spread after the other properties and would therefore replace one of the same
 * name, for example `canActivate`. Lists of paths that share a page are mapped to separate routes,
 * each with its own copy of the settings.
 */
const pages: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'dashboard' },
  { path: 'dashboard', title: 'Dashboard', ...bridgeTo(UserDashboardBridgeComponent) },
  {
    path: 'onboarding',
    title: 'Onboarding',
    canActivate: [OnboardingGuard],
    canDeactivate: [saveBeforeLeaving],
    // `saveBeforeLeaving` calls `saveTypedInput()` on the page that is being left, so the
    // component loaded here has to implement `SavesTypedInput`.
    loadComponent: () => lazy(import('./onboarding/onboarding.component')).then((m) => m.OnboardingComponent),
  },
  {
    path: 'questionnaire',
    title: 'Questionnaire',
    canActivate: [OnboardingGuard],
    canDeactivate: [saveBeforeLeaving],
    // Has the same two guards as onboarding. If the client can't answer, no questions are rendered
    // and `saveTypedInput()` returns true, so leaving isn't held up.
    loadComponent: () => lazy(import('./questionnaire/questionnaire.component')).then((m) => m.QuestionnaireComponent),
  },
  {
    path: 'e-wallets',
    title: 'Accounts & Wallets',
    canActivate: [pageGuard(CorePermission.showWalletsMenu)],
    children: ['', 'pending-requests'].map((path) => ({
      path,
      pathMatch: 'full',
      ...bridgeTo(UserAccountsBridgeComponent),
    })),
  },
  {
    path: 'bank-accounts',
    title: 'Bank Accounts',
    canActivate: [pageGuard(CorePermission.showBankAccountsMenu)],
    providers: [provideBankAccounts()],
    // The route's own providers exist before the component is created, so it can inject what
    // `provideBankAccounts` registers.
    loadComponent: () =>
      lazy(import('@app/domain/accounts/bank-accounts/bank-accounts.component')).then((m) => m.BankAccountsComponent),
  },
  { path: 'cards', title: 'Corporate Cards', canActivate: [CardPageGuard], ...bridgeTo(CardsBridgeComponent) },
  {
    path: 'payment-links',
    title: 'Payment Links',
    canActivate: [pageGuard(CorePermission.showPaymentLinkMenu)],
    providers: [provideState(paylinksFeature), provideEffects({ paylinks$ })],
    ...bridgeTo(PaymentLinkBridgeComponent),
  },
  {
    path: 'transactions',
    title: 'Transactions',
    canActivate: [pageGuard(CorePermission.showTransactionHistoryMenu)],
    children: ['', 'send-money', 'marketplace'].map((path) => ({
      path,
      pathMatch: 'full',
      ...bridgeTo(TransactionHistoryBridgeComponent),
    })),
  },
  {
    path: 'history',
    title: 'Transactions',
    canActivate: [pageGuard(CorePermission.showTransactionHistoryMenu)],
    // The router needs the child routes to match the address, which happens before `canActivate`
    // runs. The guard therefore decides whether the page is shown, not whether its routes are
    // fetched.
    loadChildren: () => lazy(import('./history/unified-transaction-history.routes')).then((m) => m.routes),
  },
  ...[
    { path: 'pay-now', title: paymentOptions.fromWallet.title, permission: CorePermission.showSendMoneyMenu },
    {
      path: 'convert-and-pay',
      title: paymentOptions.atLumraRate.title,
      permission: CorePermission.showExchangeNowMenu,
    },
    {
      path: 'convert-within-wallets',
      title: paymentOptions.betweenWallets.title,
      permission: CorePermission.writeExchangeNowMenu,
    },
  ].map(({ permission, ...page }) => ({
    ...page,
    canActivate: [pageGuard(permission)],
    loadComponent: withCurrencies(() =>
      lazy(import('./send-money/send-money.component')).then((m) => m.SendMoneyComponent),
    ),
  })),
  {
    path: 'beneficiaries',
    title: 'Beneficiaries',
    canActivate: [pageGuard(CorePermission.showBeneficiaryMenu)],
    providers: [
      provideState(beneficiaryFeature),
      provideState(beneficiaryV4Feature),
      provideEffects(beneficiaryEffects, beneficiaryV4Effects),
    ],
    ...bridgeTo(BeneficiariesHistoryBridgeComponent),
  },
  // Notifications link to single beneficiaries, which have no page of their own.
  { path: 'beneficiaries/:id', redirectTo: 'beneficiaries' },
  {
    path: 'marketplace',
    title: 'Marketplace',
    canActivate: [pageGuard(CorePermission.showMarketPlaceMenu)],
    children: [
      { path: '', ...bridgeTo(MarketplaceBridgeComponent) },
      {
        path: ':list',
        // Takes whatever single segment follows `marketplace` and passes it on as `list`:
        // `marketplace/abc` gives `abc`. The permission is checked on the parent, so it covers
        // this page too.
        loadComponent: () =>
          lazy(import('./marketplace/v4/my-trades-core.component')).then((m) => m.MyTradesCoreComponent),
      },
    ],
  },
  {
    path: 'exchange-later',
    title: 'Exchange Later',
    canActivate: [pageGuard(CorePermission.showExchangeLaterMenu)],
    loadComponent: () => lazy(import('./exchange-later/convert.component')).then((m) => m.ConvertComponent),
  },
  {
    path: 'bidding/:id',
    title: 'Bids',
    canActivate: [pageGuard(CorePermission.showMarketPlaceMenu)],
    // Needs the same permission as the marketplace, although it is a separate page outside that
    // route.
    loadComponent: () => lazy(import('./bidding/biddings.component')).then((m) => m.BiddingsComponent),
  },
  {
    path: 'approval-queue',
    title: 'Approval Queue',
    canActivate: [pageGuard(CorePermission.showApprovalQueue)],
    ...bridgeTo(ApprovalQueueBridgeComponent),
  },
  {
    path: 'subscriptions',
    title: 'Subscriptions',
    canActivate: [SubscriptionsPageGuard],
    loadComponent: () => lazy(import('./subscriptions/subscriptions.component')).then((m) => m.SubscriptionsComponent),
  },
  {
    path: 'billing',
    title: 'Billing',
    canActivate: [BillingPageGuard],
    loadComponent: () => lazy(import('./billing/billing.component')).then((m) => m.BillingComponent),
  },
  {
    path: 'team',
    title: 'Manage Team',
    canActivate: [pageGuard(CorePermission.showManageTeamMenu)],
    loadComponent: () => lazy(import('@app/domain/team/team.component')).then((m) => m.TeamComponent),
  },
  { path: 'tickets', title: 'Support Cases', ...bridgeTo(TicketsBridgeComponent) },
  { path: 'intro', loadChildren: () => lazy(import('./intro/intro.routes')).then((m) => m.routes) },
  {
    path: 'currency-trends',
    title: 'Currency trends',
    providers: [provideState(trendsFeature), provideEffects(trendsEffects)],
    // The trends state and effects are registered when this route is first entered. Leaving it
    // doesn't unregister them, so the state is still in the store on the next visit.
    loadComponent: () =>
      lazy(import('./currency-trends/currency-trends.component')).then((m) => m.CurrencyTrendsComponent),
  },
  {
    path: 'management',
    title: 'Referrals',
    canActivate: [pageGuard(CorePermission.showReferralsMenu)],
    // The path says management, but the title and the permission are those of referrals.
    loadComponent: () => lazy(import('./management/management.component')).then((m) => m.ManagementComponent),
  },
  {
    path: 'order',
    title: 'Exchange Now',
    canActivate: [pageGuard([...CorePermission.showExchangeNowMenu, ...CorePermission.showExchangeLaterMenu])],
    loadComponent: withCurrencies(() =>
      lazy(import('./order/create-order.component')).then((m) => m.CreateOrderComponent),
    ),
  },
  ...['orders/:id', 'orders/:id/:offerId'].map((path) => ({
    path,
    title: 'Order',
    canActivate: [pageGuard([...CorePermission.showExchangeNowMenu, ...CorePermission.showExchangeLaterMenu])],
    // Serves an order with or without an offer. `orders/7` matches the first path and `orders/7/3`
    // the second, where `offerId` is 3. Both permission lists are spread into one flat list for
    // `pageGuard`, as for the `order` page.
    loadComponent: () => lazy(import('./orders/order.component')).then((m) => m.OrderComponent),
  })),
  {
    path: 'orders',
    pathMatch: 'full',
    // Turns the form with a query parameter into a path: `orders?orderId=7` leads to
    // `/platform/orders/7`. Encoding keeps the id in one segment; an id of `a/b` would otherwise
    // match `orders/:id/:offerId`. A missing or empty id leads to the transactions. The leading
    // slash makes the target absolute, so it has to name `/platform` itself.
    redirectTo: ({ queryParams: { orderId } }) =>
      orderId ? `/platform/orders/${encodeURIComponent(orderId)}` : '/platform/transactions',
  },
];

/**
 * The empty path adds nothing to the address; this level exists to hold providers. Wallets, team
 * requests, saved cards and offers are registered here because a feature provided on one page's
 * route would be missing until that page had been opened.
 */
export const routes: Routes = [
  {
    path: '',
    providers: [
      provideState(eWalletFeature),
      provideState(teamRequestsFeature),
      provideEffects(eWalletEffects, savedCardEffects, { offersMoveMoney$, teamRequests$ }),
    ],
    children: pages,
  },
];

import { CorePermission } from '@app/core/permissions/core.permissions';
import type { SideMenu } from '@app/core/pages/side.menu';
import { hideApprovalQueue, hideBillingPricingFeature, hideSubscriptionsPricingFeature } from '@app/layout/menu.rules';

/** The client's pages in the classic menu. */
export const ClientSideMenus: SideMenu[] = [
  { title: 'Dashboard', icon: 'dashboard', path: '/platform/dashboard' },
  {
    title: 'Accounts',
    icon: 'account_balance_wallet',
    submenus: [
      { title: 'E-Wallets', path: '/platform/e-wallets', permissions: CorePermission.showWalletsMenu },
      { title: 'Bank Accounts', path: '/platform/bank-accounts', permissions: CorePermission.showBankAccountsMenu },
      { title: 'Corporate Cards', path: '/platform/cards', permissions: CorePermission.showCardMenu },
      { title: 'Payment Links', path: '/platform/payment-links', permissions: CorePermission.showPaymentLinkMenu },
    ],
  },
  {
    title: 'Exchange',
    icon: 'currency_exchange',
    submenus: [
      { title: 'Exchange Now', path: '/platform/order', permissions: CorePermission.showExchangeNowMenu },
      { title: 'Exchange Later', path: '/platform/exchange-later', permissions: CorePermission.showExchangeLaterMenu },
      { title: 'Marketplace', path: '/platform/marketplace', permissions: CorePermission.showMarketPlaceMenu },
    ],
  },
  {
    title: 'Transactions',
    icon: 'swap_horiz',
    path: '/platform/history',
    permissions: CorePermission.showTransactionHistoryMenu,
  },
  {
    title: 'Beneficiaries',
    icon: 'send',
    path: '/platform/beneficiaries',
    permissions: CorePermission.showBeneficiaryMenu,
  },
  { title: 'Approval Queue', icon: 'fact_check', path: '/platform/approval-queue', callbacks: [hideApprovalQueue] },
  { title: 'Team', icon: 'groups', path: '/platform/team', permissions: CorePermission.showManageTeamMenu },
  { title: 'Referrals', icon: 'redeem', path: '/platform/management', permissions: CorePermission.showReferralsMenu },
  {
    title: 'Subscriptions',
    icon: 'analytics',
    path: '/platform/subscriptions',
    permissions: CorePermission.showSubscriptionsMenu,
    callbacks: [hideSubscriptionsPricingFeature],
  },
  {
    title: 'Billing',
    icon: 'receipt_long',
    path: '/platform/billing',
    permissions: CorePermission.showBillingMenu,
    callbacks: [hideBillingPricingFeature],
  },
];

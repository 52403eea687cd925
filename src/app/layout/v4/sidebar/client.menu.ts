/*
 * Holds the client's side menu as data, which the sidebar filters and turns into entries. An entry
 * has either a path of its own or submenus, and a click on it opens the page or the list
 * accordingly. The sidebar finds the selected product by its title, so top-level titles must
 * differ across both lists.
 */
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { SideMenu } from '@app/core/pages/side.menu';
import { paymentOptions } from '@app/domain/payments/payment.options';
import { hideApprovalQueue } from '@app/layout/menu.rules';

/**
 * Where an event is given, tracking uses it in place of the title, so a new title in
 * paymentOptions doesn't change what is tracked. Paths may nest, as /platform/transactions and its
 * send-money page do: the open page is the longest match, whatever the order here.
 */
export const ClientMainProducts: SideMenu[] = [
  {
    title: 'Customer Hub',
    icon: 'home',
    submenus: [
      { title: 'Dashboard', path: '/platform/dashboard' },
      { title: 'Transactions', path: '/platform/history', permissions: CorePermission.showTransactionHistoryMenu },
      { title: 'Statements', path: '/platform/transactions', permissions: CorePermission.showTransactionHistoryMenu },
      {
        title: 'Send Money',
        path: '/platform/transactions/send-money',
        permissions: CorePermission.showSendMoneyMenu,
      },
      { title: 'Marketplace', path: '/platform/marketplace', permissions: CorePermission.showMarketPlaceMenu },
    ],
  },
  {
    title: 'Collect & Hold',
    icon: 'account_balance_wallet',
    submenus: [
      { title: 'Accounts', path: '/platform/e-wallets', permissions: CorePermission.showWalletsMenu },
      { title: 'Corporate Cards', path: '/platform/cards', permissions: CorePermission.showCardMenu },
      { title: 'Payment Links', path: '/platform/payment-links', permissions: CorePermission.showPaymentLinkMenu },
    ],
  },
  {
    title: 'Pay',
    icon: 'send',
    submenus: [
      {
        title: paymentOptions.fromWallet.title,
        event: 'Pay Now',
        path: '/platform/pay-now',
        permissions: CorePermission.showSendMoneyMenu,
      },
      { title: 'Recipients', path: '/platform/beneficiaries', permissions: CorePermission.showBeneficiaryMenu },
      { title: 'Approval Queue', path: '/platform/approval-queue', callbacks: [hideApprovalQueue] },
    ],
  },
  {
    title: 'Convert',
    icon: 'currency_exchange',
    submenus: [
      {
        title: paymentOptions.atLumraRate.title,
        event: 'Convert & Pay',
        path: '/platform/convert-and-pay',
        permissions: CorePermission.showExchangeNowMenu,
      },
      {
        title: paymentOptions.betweenWallets.title,
        path: '/platform/convert-within-wallets',
        permissions: CorePermission.writeExchangeNowMenu,
      },
    ],
  },
  { title: 'Currency trends', icon: 'monitoring', path: '/platform/currency-trends' },
];

/**
 * A separate list, so that the sidebar can build its footer from it. The two are joined again for
 * the drawer and when looking for the open page.
 */
export const ClientProductsFooter: SideMenu[] = [
  { title: 'Team', icon: 'groups', path: '/platform/team', permissions: CorePermission.showManageTeamMenu },
  { title: 'Support cases', icon: 'help', path: '/platform/tickets' },
];

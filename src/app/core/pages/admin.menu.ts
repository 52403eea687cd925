/*
 * Builds the two menus of the back office as plain data and finds the entry that an address falls
 * under. `page` and `hiddenPage` make the leaves, and `group` wraps them and derives its own
 * permissions from theirs, so a group's visibility can't drift from its contents. The lists are
 * built once, when the module loads, and are not tied to the current user. `menuEntryOf` flattens
 * both of them, one level deep, and picks the most specific match. A group nested inside another
 * would therefore be returned itself, not its pages.
 */
import type { IconName } from '@brio/icon-names';

import type { SideMenu } from './side.menu';
import { CorePermission } from '@app/core/permissions/core.permissions';

/**
 * The permissions are alternatives, so holding one of them is enough. The array is kept as it is
 * passed, and `group` reads it again for its union.
 */
const page = (title: string, path: string, permissions: string[]): SideMenu => ({ title, path, permissions });

/** A page that is opened from other pages. Its entry only defines who can open it. */
const hiddenPage = (path: string, permissions: string[]): SideMenu => ({ title: '', path, permissions, hide: true });

/** A group is shown to everyone who can open one of its pages. */
function group(title: string, icon: IconName, ...submenus: SideMenu[]): SideMenu {
  // The union has no duplicates: the six client pages that share `showOnboarding` contribute its
  // permissions once, followed by those of `showWebsiteNotifications`. Hidden pages count too, so
  // whoever may open only a hidden page still gets the group. An entry without permissions adds
  // nothing to the union.
  return { title, icon, submenus, permissions: [...new Set(submenus.flatMap(({ permissions = [] }) => permissions))] };
}

/** The back-office menu. `operatorPageGuard` only opens pages that have an entry here or in the footer below. */
export const AdminSideMenus: SideMenu[] = [
  { title: 'Dashboard', icon: 'dashboard', path: '/admin/dashboard' },
  group(
    'Clients',
    'domain',
    page('Client Accounts', '/admin/onboarding/profile', CorePermission.showOnboarding),
    page('Users, new onboarding', '/admin/v2/users/onboarding', CorePermission.showOnboarding),
    page('Users, old onboarding', '/admin/users/onboarding', CorePermission.showOnboarding),
    hiddenPage('/admin/onboarding/profile/:id', CorePermission.showOnboarding),
    hiddenPage('/admin/v2/users/business/:reference', CorePermission.showOnboarding),
    hiddenPage('/admin/users/business/:reference', CorePermission.showOnboarding),
    page('Website Notifications', '/profile/website-notifications', CorePermission.showWebsiteNotifications),
  ),
  group(
    'Orders',
    'swap_horiz',
    hiddenPage('/admin/transactions', CorePermission.showTransaction),
    page('Exchange Orders', '/admin/transactions/exchange', CorePermission.showTransaction),
    page('Wallet Transactions', '/admin/transactions/wallet', CorePermission.showWalletTransactions),
    page('Monitoring', '/admin/transactions/monitoring', CorePermission.showMonitoring),
    page('Beneficiaries', '/admin/transactions/beneficiaries', CorePermission.showBeneficiaryReview),
  ),
  group(
    'Treasury',
    'account_balance',
    page('OTC Deals', '/admin/treasury/otc-deals', CorePermission.showOtc),
    page('Ledgers', '/admin/treasury/ledgers', CorePermission.showLedgers),
    page('Escrow Accounts', '/admin/treasury/escrow-accounts', CorePermission.showLumraAccounts),
    page('Custom Rates', '/admin/treasury/custom-rates', CorePermission.showExchangeRates),
    page('Spread Rates', '/admin/treasury/spread-rates', CorePermission.showSpreadRate),
    page('Liquidity Management', '/admin/treasury/liquidity', CorePermission.showLiquidityMgmt),
    page('Processors', '/admin/treasury/processors', CorePermission.showLLPPMgmt),
  ),
  group(
    'Partners',
    'handshake',
    page('Clearbank', '/admin/partners/clearbank', CorePermission.showClearbank),
    page('Banking Circle', '/admin/partners/banking-circle', CorePermission.showBankingCircle),
    page('Currency Cloud', '/admin/partners/currency-cloud', CorePermission.showCurrencyCloud),
    page('Flutterwave', '/admin/partners/flutterwave', CorePermission.showFlutterwave),
    page('Manual Webhooks', '/admin/partners/manual-webhooks', CorePermission.manualWebhooksWrite),
    page('Reconciliation', '/admin/partners/reconciliation', CorePermission.reconciliationWrite),
  ),
  group(
    'Cases',
    'support_agent',
    page('Support Cases', '/admin/cases/inbox', CorePermission.showCaseManagement),
    page('Team Cases', '/admin/cases/team', CorePermission.showCaseManagement),
    page('Case Dashboard', '/admin/cases/dashboard', CorePermission.showCaseManagement),
    page('Macros', '/admin/cases/macros', CorePermission.showCaseManagement),
    page('Case Templates', '/admin/cases/templates', CorePermission.showCaseManagement),
  ),
  group(
    'Analytics',
    'analytics',
    page('Platform Stats', '/admin/analytics/platform-stats', CorePermission.showPlatformStats),
    page('Investor Dashboard', '/admin/analytics/investor-dashboard', CorePermission.showInvestorDashboard),
    page('Login Stats', '/admin/analytics/login-stats', CorePermission.showLoginStats),
    page('Reports', '/admin/analytics/reports', CorePermission.showReports),
  ),
];

/**
 * `menuEntryOf` searches these entries after the main ones. `/admin/admin-users` needs its own
 * entry because it doesn't lie below another path listed here. Someone who holds only
 * `pricingWrite` permissions still sees the group, as Plan Mover adds them to its union.
 */
export const AdminFooterSideMenus: SideMenu[] = [
  group(
    'Manage',
    'settings',
    page('Configuration', '/admin/manage/configuration', CorePermission.showConfiguration),
    hiddenPage('/admin/admin-users', CorePermission.showConfiguration),
    page('Questionnaire', '/admin/manage/questionnaire', CorePermission.showQuestions),
    page('Plans & Pricing', '/admin/manage/pricing', CorePermission.showPricing),
    page('Plan Mover', '/admin/manage/plan-mover', CorePermission.pricingWrite),
    page('Invoices', '/admin/manage/invoices', CorePermission.showPricing),
    page('Notification Templates', '/admin/manage/templates', CorePermission.showTemplates),
    page('Audit Log', '/admin/manage/audit-log', CorePermission.showAuditLog),
  ),
];

/** The menu entry that a page belongs to: the one with the longest path that the page's address starts with. */
export function menuEntryOf(address: string): SideMenu | undefined {
  // Groups are replaced by their pages, while Dashboard has no submenu and stands for itself.
  // Paths are compared up to their first parameter, with a slash added to both sides, so
  // `/admin/cases/teams` doesn't match `/admin/cases/team`. For `/admin/transactions/exchange`,
  // both `/admin/transactions` (19 characters) and the full path (28) match, and the longer one
  // wins. Between equal lengths, the later entry wins. Pass the address without its query:
  // `/admin/cases/team?tab=1` would not match the Team Cases entry. Without a match, the result is
  // `undefined`.
  const entries = [...AdminSideMenus, ...AdminFooterSideMenus].flatMap((entry) => entry.submenus ?? entry);
  return entries
    .filter(({ path }) => !!path && `${address}/`.startsWith(`${path.split('/:')[0]}/`))
    .reduce<SideMenu | undefined>(
      (longest, entry) => (longest && longest.path!.length > entry.path!.length ? longest : entry),
      undefined,
    );
}

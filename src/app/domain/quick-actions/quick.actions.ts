/*
 * Describes the menu's actions and the dashboard's shortcuts as plain data, and decides which of
 * them a viewer may see. An entry states its audience, the permissions that unlock it and, for
 * some, the kind of payment it leads to. Components create the check once with
 * actionPermissionCheck and filter the lists with it inside computed signals, which makes the
 * result follow changes in permissions and profile. What an action does when chosen is not stored
 * here but looked up by its title.
 */
import { inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { NgxPermissionsService } from 'ngx-permissions';

import { CorePermission } from '@app/core/permissions/core.permissions';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { getUserProfileData } from '@app/core/session/session.selector';
import { isSwitchedOff } from '@app/domain/payments/company.switches';
import type { PaymentKind } from '@app/domain/payments/payment.stops';
import { paymentOptions } from '@app/domain/payments/payment.options';
import type { IconName } from '@brio/icon-names';

export interface QuickAction {
  /** Displayed, and also the key of the action. */
  title: string;
  /** Another name, which can be searched for but isn't displayed. */
  alias?: string;
  icon: IconName;
  /** Whether the action is for operators rather than clients. */
  isAdmin: boolean;
  /** Any one of these is enough. */
  permission?: readonly string[];
  /** What the action leads to, if the company's settings can switch that off. */
  payment?: PaymentKind;
}

/** A link to a page. Its label identifies it in web analytics. */
export interface Shortcut extends QuickAction {
  path: string;
  label: string;
}

/**
 * Spread into each entry to set its audience. The check needs an exact match, so operators don't
 * see client entries, nor clients those for operators.
 */
const forClients = { isAdmin: false };
const forOperators = { isAdmin: true };

/**
 * The menu keeps this order. A new entry also needs handling under the same title in
 * QuickActionComponent, or choosing it does nothing. Without a payment, as with 'Convert between
 * wallets', the company's settings don't affect an entry.
 */
export const quickActions: readonly QuickAction[] = [
  {
    ...forClients,
    title: paymentOptions.atLumraRate.title,
    alias: 'Send money at lumra rate',
    icon: 'send',
    permission: CorePermission.writeExchangeNowMenu,
    payment: 'toAccount',
  },
  {
    ...forClients,
    title: 'Post a trade',
    alias: 'Send money at desired rate',
    icon: 'currency_exchange',
    permission: CorePermission.writeExchangeLaterMenu,
    payment: 'byTrade',
  },
  {
    ...forClients,
    title: 'Convert between wallets',
    icon: 'swap_horiz',
    permission: CorePermission.writeExchangeNowMenu,
  },
  {
    ...forClients,
    title: 'Add beneficiary account',
    icon: 'account_balance',
    permission: CorePermission.addBeneficiaryAccount,
    payment: 'newRecipient',
  },
  { ...forClients, title: 'Refer a business', icon: 'redeem', permission: CorePermission.writeReferralsMenu },
  { ...forOperators, title: 'Process order', icon: 'swap_horiz', permission: CorePermission.showTransaction },
  { ...forOperators, title: 'Process KYC', icon: 'fact_check', permission: CorePermission.showOnboarding },
];

/**
 * routeTo compares a label with this constant to decide whether to open the panel for adding
 * money. The value is also sent to analytics as the event's category, so changing it splits the
 * statistics.
 */
export const ADD_MONEY = 'add_money_to_wallet';
/**
 * Marks the one shortcut that is also subject to the pricing feature.
 */
export const PLANS = 'subscriptions';

/**
 * Titles must be unique, because the template tracks the tiles by them. Paths may repeat, as for
 * 'Add money' and 'Wallets', as long as the labels differ.
 */
export const shortcuts: readonly Shortcut[] = [
  {
    ...forClients,
    title: 'Add money',
    icon: 'add',
    permission: CorePermission.addFunds,
    path: '/platform/e-wallets',
    label: ADD_MONEY,
  },
  {
    ...forClients,
    title: 'Wallets',
    icon: 'account_balance_wallet',
    permission: CorePermission.showWalletsMenu,
    path: '/platform/e-wallets',
    label: 'wallets',
  },
  {
    ...forClients,
    title: 'Exchange now',
    icon: 'currency_exchange',
    permission: CorePermission.showExchangeNowMenu,
    path: '/platform/order',
    label: 'exchange_now',
  },
  {
    ...forClients,
    title: 'Transactions',
    icon: 'swap_horiz',
    permission: CorePermission.showTransactionHistoryMenu,
    path: '/platform/transactions',
    label: 'transactions',
  },
  {
    ...forClients,
    title: 'Payment links',
    icon: 'link',
    permission: CorePermission.showPaymentLinkMenu,
    path: '/platform/payment-links',
    label: 'payment_links',
  },
  {
    ...forClients,
    title: 'Your plan',
    icon: 'analytics',
    permission: CorePermission.showSubscriptionsMenu,
    path: '/platform/subscriptions',
    label: PLANS,
  },
  {
    ...forOperators,
    title: 'Orders',
    icon: 'swap_horiz',
    permission: CorePermission.showTransaction,
    path: '/admin/transactions/exchange',
    label: 'orders',
  },
  {
    ...forOperators,
    title: 'Onboarding',
    icon: 'fact_check',
    permission: CorePermission.showOnboarding,
    path: '/admin/users/onboarding',
    label: 'onboarding',
  },
  {
    ...forOperators,
    title: 'Reports',
    icon: 'analytics',
    permission: CorePermission.showReports,
    path: '/admin/analytics/reports',
    label: 'reports',
  },
];

/** Returns a check for whether the user and the company may take an action. It reacts to permissions that load late. */
export function actionPermissionCheck(): (action: QuickAction, isAdmin: boolean) => boolean {
  // These calls need an injection context, so create the check in a field initialiser or
  // constructor. The function it returns can then be called from anywhere.
  const permissions = inject(AppDataService);
  const user = inject(Store).selectSignal(getUserProfileData);
  const loadedPermissions = toSignal(inject(NgxPermissionsService).permissions$);
  return (action, isAdmin) => {
    // The value itself isn't needed. Reading the signal inside a computed makes that computed run
    // again when the permissions change; without this line, a list filtered before they load could
    // stay empty.
    loadedPermissions();
    // A switched-off payment hides the action whatever the permissions say. Until the profile has
    // loaded, the settings passed here are undefined.
    if (action.payment && isSwitchedOff(action.payment, user()?.companySettings)) return false;
    // The audience is compared first: for an operator, 'Refer a business' gives false === true and
    // fails without a permission lookup. An entry without permissions is open to its whole
    // audience.
    return action.isAdmin === isAdmin && (!action.permission || permissions.checkIfPermissionExist(action.permission));
  };
}

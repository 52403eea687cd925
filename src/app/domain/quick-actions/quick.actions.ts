import { inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { NgxPermissionsService } from 'ngx-permissions';

import { CorePermission } from '@app/core/permissions/core.permissions';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { getUserProfileData } from '@app/core/session/session.selector';
import { isSwitchedOff } from '@app/domain/payments/company.switches';
import type { Road } from '@app/domain/payments/payment.stops';
import { waysToPay } from '@app/domain/payments/ways.to.pay';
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
  payment?: Road;
}

/** A link to a page. Its label identifies it in web analytics. */
export interface Shortcut extends QuickAction {
  path: string;
  label: string;
}

const client = { isAdmin: false };
const operator = { isAdmin: true };
const may = CorePermission;

export const quickActions: readonly QuickAction[] = [
  {
    ...client,
    title: waysToPay.atLumraRate.title,
    alias: 'Send money at lumra rate',
    icon: 'send',
    permission: may.writeExchangeNowMenu,
    payment: 'toAccount',
  },
  {
    ...client,
    title: 'Post a trade',
    alias: 'Send money at desired rate',
    icon: 'currency_exchange',
    permission: may.writeExchangeLaterMenu,
    payment: 'byTrade',
  },
  { ...client, title: 'Convert between wallets', icon: 'swap_horiz', permission: may.writeExchangeNowMenu },
  {
    ...client,
    title: 'Add beneficiary account',
    icon: 'account_balance',
    permission: may.addBeneficiaryAccount,
    payment: 'newRecipient',
  },
  { ...client, title: 'Refer a business', icon: 'redeem', permission: may.writeReferralsMenu },
  { ...operator, title: 'Process order', icon: 'swap_horiz', permission: may.showTransaction },
  { ...operator, title: 'Process KYC', icon: 'fact_check', permission: may.showOnboarding },
];

export const ADD_MONEY = 'add_money_to_wallet';
export const PLANS = 'subscriptions';

export const shortcuts: readonly Shortcut[] = [
  {
    ...client,
    title: 'Add money',
    icon: 'add',
    permission: may.addFunds,
    path: '/platform/e-wallets',
    label: ADD_MONEY,
  },
  {
    ...client,
    title: 'Wallets',
    icon: 'account_balance_wallet',
    permission: may.showWalletsMenu,
    path: '/platform/e-wallets',
    label: 'wallets',
  },
  {
    ...client,
    title: 'Exchange now',
    icon: 'currency_exchange',
    permission: may.showExchangeNowMenu,
    path: '/platform/order',
    label: 'exchange_now',
  },
  {
    ...client,
    title: 'Transactions',
    icon: 'swap_horiz',
    permission: may.showTransactionHistoryMenu,
    path: '/platform/transactions',
    label: 'transactions',
  },
  {
    ...client,
    title: 'Payment links',
    icon: 'link',
    permission: may.showPaymentLinkMenu,
    path: '/platform/payment-links',
    label: 'payment_links',
  },
  {
    ...client,
    title: 'Your plan',
    icon: 'analytics',
    permission: may.showSubscriptionsMenu,
    path: '/platform/subscriptions',
    label: PLANS,
  },
  {
    ...operator,
    title: 'Orders',
    icon: 'swap_horiz',
    permission: may.showTransaction,
    path: '/admin/transactions/exchange',
    label: 'orders',
  },
  {
    ...operator,
    title: 'Onboarding',
    icon: 'fact_check',
    permission: may.showOnboarding,
    path: '/admin/users/onboarding',
    label: 'onboarding',
  },
  {
    ...operator,
    title: 'Reports',
    icon: 'analytics',
    permission: may.showReports,
    path: '/admin/analytics/reports',
    label: 'reports',
  },
];

/** Returns a check for whether the user and the company may take an action. It reacts to permissions that load late. */
export function permitted(): (action: QuickAction, isAdmin: boolean) => boolean {
  const rights = inject(AppDataService);
  const user = inject(Store).selectSignal(getUserProfileData);
  const held = toSignal(inject(NgxPermissionsService).permissions$);
  return (action, isAdmin) => {
    held();
    if (action.payment && isSwitchedOff(action.payment, user()?.companySettings)) return false;
    return action.isAdmin === isAdmin && (!action.permission || rights.checkIfPermissionExist(action.permission));
  };
}

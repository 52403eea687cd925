import { inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { CorePermission } from '@app/core/permissions/core.permissions';
import { isSameId } from '@app/core/lists/by.id';
import { getUserWallets } from '@app/domain/wallets/user.wallets.feature';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { CompanySettings } from '@app/core/session/user.record';
import type { Currency } from '@app/domain/currencies/currency';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { getUserProfileData } from '@app/core/session/session.selector';
import { isSwitchedOff, disabledIf } from '@app/domain/payments/company.switches';
import type { PaymentKind } from '@app/domain/payments/payment.stops';
import type { BrioMenuEntry } from '@brio/menu.component';

const { writeExchangeNowMenu, writeExchangeLaterMenu, makePaymentToAccount, showTransactionHistoryMenu } =
  CorePermission;

/** A bank account of the client or of a recipient. */
export interface BeneficiaryAccount extends Recipient {
  currency: Currency;
  isSelfAccount: boolean;
}

interface ActionRequirements {
  permission: readonly string[];
  /** Set for payments, which the company's settings can switch off. */
  payment?: PaymentKind;
  /** Whether the action changes the account instead of moving money. */
  isChange?: boolean;
}

const requirements = {
  sendMoney: { permission: writeExchangeNowMenu, payment: 'toAccount' },
  sendMoneyWallet: { permission: writeExchangeNowMenu, payment: 'fromWalletToAccount' },
  withdrawMoneyWallet: { permission: makePaymentToAccount, payment: 'fromWalletToAccount' },
  withdrawMoneyAccount: { permission: makePaymentToAccount, payment: 'toAccount' },
  exchangeAndSendMoney: { permission: writeExchangeLaterMenu },
  viewTransactions: { permission: showTransactionHistoryMenu },
  editAccount: { permission: CorePermission.updateBeneficiaryAccount, isChange: true },
  deleteAccount: { permission: CorePermission.deleteBeneficiaryAccount, isChange: true },
} satisfies Record<string, ActionRequirements>;

export type AccountAction = keyof typeof requirements;

/** Why an action is unavailable: not allowed for the user, switched off for the company, or the account isn't approved. */
export type ActionObstacle = 'user' | 'company' | 'approval';

export interface Viewer {
  allowEdit: boolean;
  /** Whether an operator is viewing a client's accounts. Operators can't move the client's money here. */
  isAdmin: boolean;
  settings?: CompanySettings;
  hasPermission: (permission: readonly string[]) => boolean;
}

export function actionObstacle(
  action: AccountAction,
  account: BeneficiaryAccount,
  viewer: Viewer,
): ActionObstacle | undefined {
  const { permission, payment, isChange }: ActionRequirements = requirements[action];
  if (!viewer.hasPermission(permission) || (isChange ? !viewer.allowEdit : viewer.isAdmin)) return 'user';
  if (!payment) return undefined;
  if (isSwitchedOff(payment, viewer.settings, account)) return 'company';
  return account.adminVerified === 'approved' ? undefined : 'approval';
}

export interface AccountEntry extends BrioMenuEntry {
  actionName?: AccountAction;
}

/** Leaves out actions the user isn't allowed to use. Other unavailable ones are disabled. */
export function allowedEntries(
  entries: AccountEntry[],
  obstacleOf: (action: AccountAction) => ActionObstacle | undefined,
): BrioMenuEntry[] {
  return entries
    .map((entry) => ({ ...entry, obstacle: entry.actionName && obstacleOf(entry.actionName) }))
    .filter(({ obstacle }) => obstacle !== 'user')
    .map((entry) => ({ ...entry, disabled: !!entry.obstacle, ...disabledIf(entry.obstacle === 'company') }));
}

/** Puts the payment from a wallet first, unless wallets are loaded and all of them are in other currencies. */
export function walletFirst() {
  const wallets = inject(Store).selectSignal(getUserWallets);
  return <Option>({ currency }: BeneficiaryAccount, fromWallet: Option, atLumraRate: Option): Option[] => {
    const { items } = wallets();
    const hasWallet = !items.length || items.some(({ currencyId }) => isSameId(currencyId, currency.id));
    return hasWallet ? [fromWallet, atLumraRate] : [atLumraRate, fromWallet];
  };
}

/** Applies the rules to the signed-in user. */
export function accountRules(viewOptions: () => Pick<Viewer, 'allowEdit' | 'isAdmin'>) {
  const appData = inject(AppDataService);
  const user = inject(Store).selectSignal(getUserProfileData);
  return (action: AccountAction, account: BeneficiaryAccount) =>
    actionObstacle(action, account, {
      ...viewOptions(),
      settings: user()?.companySettings,
      hasPermission: (permission) => appData.checkIfPermissionExist(permission),
    });
}

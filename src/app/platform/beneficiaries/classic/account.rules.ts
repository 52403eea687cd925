import { inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { CorePermission } from '@app/core/permissions/core.permissions';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { CompanySettings } from '@app/core/session/user.record';
import type { Currency } from '@app/domain/currencies/currency';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { getUserProfileData } from '@app/core/session/session.selector';
import type { BrioMenuEntry } from '@brio/menu.component';

const { writeExchangeNowMenu, writeExchangeLaterMenu, makePaymentToAccount, showTransactionHistoryMenu } =
  CorePermission;

/** A client's own account, or a recipient's. */
export interface BeneficiaryAccount extends Recipient {
  currency: Currency;
  isSelfAccount: boolean;
}

interface Need {
  permission: readonly string[];
  /** The switch of the company that stops this way of paying out. */
  setting?: 'bankOutDisabled' | 'walletOutDisabled';
  /** It changes the account, and moves no money. */
  isChange?: boolean;
}

const needs = {
  sendMoney: { permission: writeExchangeNowMenu, setting: 'bankOutDisabled' },
  withdrawMoneyWallet: { permission: makePaymentToAccount, setting: 'walletOutDisabled' },
  withdrawMoneyAccount: { permission: makePaymentToAccount, setting: 'bankOutDisabled' },
  exchangeAndSendMoney: { permission: writeExchangeLaterMenu },
  viewTransactions: { permission: showTransactionHistoryMenu },
  editAccount: { permission: CorePermission.updateBeneficiaryAccount, isChange: true },
  deleteAccount: { permission: CorePermission.deleteBeneficiaryAccount, isChange: true },
} satisfies Record<string, Need>;

export type AccountAction = keyof typeof needs;

/** Why an action cannot run: the user may not, the company must not, or operators have not approved the account. */
export type Refusal = 'user' | 'company' | 'approval';

export interface Viewer {
  allowEdit: boolean;
  /** An operator looks at a client's accounts, and moves none of the client's money. */
  isAdmin: boolean;
  settings?: CompanySettings;
  holds: (permission: readonly string[]) => boolean;
}

export function refusalOf(action: AccountAction, account: BeneficiaryAccount, viewer: Viewer): Refusal | undefined {
  const { permission, setting, isChange }: Need = needs[action];
  if (!viewer.holds(permission) || (isChange ? !viewer.allowEdit : viewer.isAdmin)) return 'user';
  if (!setting) return undefined;
  if (viewer.settings?.[setting]) return 'company';
  return account.adminVerified === 'approved' ? undefined : 'approval';
}

export interface AccountEntry extends BrioMenuEntry {
  needs?: AccountAction;
}

/** What the user may not do is left out; what must wait stands there disabled. */
export function allowedEntries(
  entries: AccountEntry[],
  refusalOf: (action: AccountAction) => Refusal | undefined,
): BrioMenuEntry[] {
  return entries
    .map((entry) => ({ ...entry, refusal: entry.needs && refusalOf(entry.needs) }))
    .filter(({ refusal }) => refusal !== 'user')
    .map((entry) => ({ ...entry, disabled: !!entry.refusal }));
}

/** The rules for the signed-in user. */
export function accountRules(view: () => Pick<Viewer, 'allowEdit' | 'isAdmin'>) {
  const appData = inject(AppDataService);
  const user = inject(Store).selectSignal(getUserProfileData);
  return (action: AccountAction, account: BeneficiaryAccount) =>
    refusalOf(action, account, {
      ...view(),
      settings: user()?.companySettings,
      holds: (permission) => appData.checkIfPermissionExist(permission),
    });
}

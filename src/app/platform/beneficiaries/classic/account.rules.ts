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
import type { Road } from '@app/domain/payments/payment.stops';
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
  /** A payment, which the company's switches can stop. */
  payment?: Road;
  /** It changes the account, and moves no money. */
  isChange?: boolean;
}

const needs = {
  sendMoney: { permission: writeExchangeNowMenu, payment: 'toAccount' },
  sendMoneyWallet: { permission: writeExchangeNowMenu, payment: 'fromWalletToAccount' },
  withdrawMoneyWallet: { permission: makePaymentToAccount, payment: 'fromWalletToAccount' },
  withdrawMoneyAccount: { permission: makePaymentToAccount, payment: 'toAccount' },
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
  const { permission, payment, isChange }: Need = needs[action];
  if (!viewer.holds(permission) || (isChange ? !viewer.allowEdit : viewer.isAdmin)) return 'user';
  if (!payment) return undefined;
  if (isSwitchedOff(payment, viewer.settings, account)) return 'company';
  return account.adminVerified === 'approved' ? undefined : 'approval';
}

export interface AccountEntry extends BrioMenuEntry {
  needs?: AccountAction;
}

/** Leaves out actions without the right to them; those that must wait are disabled. */
export function allowedEntries(
  entries: AccountEntry[],
  refusalOf: (action: AccountAction) => Refusal | undefined,
): BrioMenuEntry[] {
  return entries
    .map((entry) => ({ ...entry, refusal: entry.needs && refusalOf(entry.needs) }))
    .filter(({ refusal }) => refusal !== 'user')
    .map((entry) => ({ ...entry, disabled: !!entry.refusal, ...disabledIf(entry.refusal === 'company') }));
}

/** A payment out of a wallet comes first, unless it is known that none has the account's currency. */
export function walletFirst() {
  const wallets = inject(Store).selectSignal(getUserWallets);
  return <Way>({ currency }: BeneficiaryAccount, fromWallet: Way, atLumraRate: Way): Way[] => {
    const { items } = wallets();
    const isHeld = !items.length || items.some(({ currencyId }) => isSameId(currencyId, currency.id));
    return isHeld ? [fromWallet, atLumraRate] : [atLumraRate, fromWallet];
  };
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

import { computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { CompanySettings } from '@app/core/session/user.record';
import { getUserProfileData } from '@app/core/session/session.selector';
import { partners } from '@app/domain/banks/partners';
import { SUPPORTED_CURRENCY } from '@app/domain/banks/virtual.account.utils';
import { isSwitchedOff, disabledIf } from '@app/domain/payments/company.switches';
import { openAccounts } from '@app/domain/wallets/account.status';
import { type AccountMode, type Wallet, type WalletAccount, WalletType } from '@app/domain/wallets/wallet';

/** What the current user and company may do with a wallet. */
export function walletPermissions() {
  const appData = inject(AppDataService);
  const user = inject(Store).selectSignal(getUserProfileData);
  const hasPermission = (...lists: (readonly string[])[]) => appData.checkIfPermissionExist(lists.flat());
  const { addFunds, makePaymentToAccount, makePaymentToWallet, writeExchangeNowMenu, writeExchangeLaterMenu } =
    CorePermission;
  const permissions = {
    addMoney: hasPermission(addFunds),
    payAccounts: hasPermission(makePaymentToAccount),
    payBusinesses: hasPermission(makePaymentToWallet),
    pay: hasPermission(makePaymentToAccount, makePaymentToWallet),
    convert: hasPermission(writeExchangeNowMenu),
    trade: hasPermission(writeExchangeLaterMenu),
    seeTransactions: hasPermission(CorePermission.showTransactionHistoryMenu),
  };
  return computed(() => {
    const settings = user()?.companySettings;
    return {
      ...permissions,
      // Spread into menu entries, to disable payments that are switched off for the company.
      entryState: {
        pay: disabledIf(isSwitchedOff('fromWallet', settings)),
        payAccounts: disabledIf(isSwitchedOff('fromWalletToAccount', settings)),
        payBusinesses: disabledIf(isSwitchedOff('toBusiness', settings)),
      },
    };
  });
}

const modesOf = (wallet: Wallet) =>
  new Set(openAccounts(wallet).map(({ virtualAccount }) => virtualAccount.accountMode));

/** Whether a wallet can get another bank account. */
export function canLinkAccount(wallet: Wallet): boolean {
  const hasBothModes = modesOf(wallet).size === 2;
  return (
    wallet.type === WalletType.STANDARD && !hasBothModes && SUPPORTED_CURRENCY.includes(wallet.currency.currencyName)
  );
}

/** Whether any banking partner may open accounts for this client. */
export const canHaveAccounts = (settings: CompanySettings | undefined): boolean =>
  partners.some(({ accounts }) => accounts && settings?.[accounts.flag]);

/** The kinds of bank account that can be closed. If there's just one, its entry is `undefined`, as it needs no name. */
export function closableAccountModes(wallet: Wallet): (AccountMode | undefined)[] {
  const modes = modesOf(wallet);
  return modes.size > 1 ? ['LOCAL', 'INTERNATIONAL'] : modes.size ? [undefined] : [];
}

/** Returns the first open account of a kind, which is the one shown. Without a kind, returns the first open account. */
export function accountOfMode(wallet: Wallet, mode?: AccountMode): WalletAccount | undefined {
  return openAccounts(wallet).find(({ virtualAccount }) => !mode || virtualAccount.accountMode === mode);
}

/** Banking partners that can open an account for this client in this currency, those with the most currencies first. */
export function partnersFor(settings: CompanySettings | undefined, currencyName: string): string[] {
  return partners
    .flatMap(({ accounts }) => (accounts && settings?.[accounts.flag] ? [accounts] : []))
    .filter(({ currencies }) => currencies.includes(currencyName))
    .toSorted((first, second) => second.currencies.length - first.currencies.length)
    .map(({ provider }) => provider);
}

/*
 * Answers what the user may do with bank accounts and how an account is named and numbered on
 * screen. The list and the options panel both use these rules, so the two places agree.
 */
import { inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { getUserProfileData } from '@app/core/session/session.selector';
import { isSwitchedOff, disabledIf } from '@app/domain/payments/company.switches';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import type { BankAccount } from '@app/domain/wallets/wallet';

/** What the current user may do with the company's bank accounts. */
export function bankAccountPermissions() {
  // Calls inject, so it may run only while bankAccountPermissions itself runs. That is why the
  // permissions are read up front and the returned functions merely hand back the results.
  const hasPermission = (names: readonly string[]) => inject(AppDataService).checkIfPermissionExist(names);
  const user = inject(Store).selectSignal(getUserProfileData);
  const { makePaymentToAccount, writeExchangeNowMenu, writeExchangeLaterMenu } = CorePermission;
  // The names on the left must keep the order of the permissions on the right, as they are matched
  // by position.
  const [canPay, canConvert, canTrade] = [makePaymentToAccount, writeExchangeNowMenu, writeExchangeLaterMenu].map(
    hasPermission,
  );
  return {
    canPay: () => canPay,
    // Evaluated on each call, so it follows later changes to the company settings, unlike the
    // permissions.
    entryState: () => disabledIf(isSwitchedOff('toAccount', user()?.companySettings)),
    canConvert: () => canConvert,
    canTrade: () => canTrade,
    canSeeTransactions: hasPermission(CorePermission.showTransactionHistoryMenu),
  };
}

/** Returns the name to show for an account. */
export function setAccountName(account?: BankAccount): string {
  // An account with a provider but no name gives an empty text, not the title from AccountUtils.
  return account?.provider ? (account.name ?? '') : AccountUtils.getTitle(account);
}

export function numberOfAccount({ iban, accountNumber }: BankAccount): string {
  // An empty IBAN also falls through to the account number.
  return iban || accountNumber || '';
}

/*
 * Connects the bank account actions to the back end and bundles the store slice with its effect
 * for routes and panels. `listEffect` receives the actions to listen to, the list's selector and
 * the request; the result goes back to the reducer as `setBankAccounts` or
 * `bankAccountLoadFailure`.
 */
import { inject } from '@angular/core';
import { provideEffects } from '@ngrx/effects';
import { provideState } from '@ngrx/store';
import { defer, finalize } from 'rxjs';

import { listEffect } from '@app/core/lists/list.effect';
import type { PagedResponse } from '@app/core/lists/paged.list';
import { LoaderService } from '@app/core/notices/loader.service';
import type { BankAccount } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import * as actions from './bank-accounts.action';
import { bankAccountsFeature, getBankAccounts } from './bank-accounts.feature';

export const bankAccounts$ = listEffect<actions.BankAccountQuery, PagedResponse<BankAccount>>({
  load: actions.loadBankAccounts,
  refresh: actions.refreshBankAccounts,
  list: getBankAccounts,
  // The outer function injects the services, so it needs an injection context. The inner one is
  // called with a query and can do without.
  request: () => {
    const wallets = inject(WalletService);
    const loader = inject(LoaderService);
    return (query) =>
      defer(() => {
        // `defer` postpones this until someone subscribes, so a request that never starts can't
        // leave the loader busy. `finalize` undoes it on success, on failure and when the request
        // is cancelled.
        loader.setBusy();
        return wallets.getAllVirtualAccounts(query).pipe(finalize(() => loader.unsetBusy()));
      });
  },
  set: (payload, query) => actions.setBankAccounts({ payload, query }),
  failure: (message) => actions.bankAccountLoadFailure({ message }),
  fromStore: actions.loadBankAccountsFromStore,
});

/** Must stay a single object: the store starts the effects of each object once. */
const effects = { bankAccounts$ };

/** Providers for routes and panels that show bank accounts. */
export const provideBankAccounts = () => [provideState(bankAccountsFeature), provideEffects(effects)];

import { inject } from '@angular/core';
import { defer, finalize } from 'rxjs';

import * as v4 from '@app/store/beneficiaries-v4/beneficiaries.feature';
import type { AccountListActions } from '@app/store/beneficiaries/account.lists';
import type { BeneficiaryQuery } from '@app/store/beneficiaries/beneficiaries.action';
import * as classic from '@app/store/beneficiaries/beneficiaries.feature';
import type { Recipient } from '@app/store/config/config.state';
import type { PagedAnswer, PagedList } from '@app/store/paged.list';
import { LoaderService } from '../services/loader.service';
import { WalletService } from '../services/wallet.service';
import { listEffect } from './list.effect';

function request() {
  const wallets = inject(WalletService);
  const loader = inject(LoaderService);
  return (query: BeneficiaryQuery) =>
    defer(() => {
      loader.setBusy();
      return wallets.getBeneficiaries({ ...query }).pipe(finalize(() => loader.unsetBusy()));
    });
}

function accountsEffect(
  { load, refresh, set, failure, fromStore }: AccountListActions,
  list: (state: object) => PagedList<Recipient, BeneficiaryQuery>,
) {
  return listEffect<BeneficiaryQuery, PagedAnswer<Recipient>>({
    ...{ load, refresh, list, request, fromStore },
    set: (payload, query) => set({ payload, query }),
    failure: (message) => failure({ message }),
  });
}

export const beneficiaryEffects = {
  myAccounts$: accountsEffect(classic.beneficiaryActions.myAccounts, classic.getMyAccounts),
  myRecipients$: accountsEffect(classic.beneficiaryActions.myRecipients, classic.getMyRecipients),
};

/** Those of the new interface. */
export const beneficiaryV4Effects = {
  myAccounts$: accountsEffect(v4.beneficiaryActions.myAccounts, v4.getMyAccounts),
  myRecipients$: accountsEffect(v4.beneficiaryActions.myRecipients, v4.getMyRecipients),
};

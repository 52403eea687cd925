/*
 * Defines the effects that load two beneficiary lists, accounts and recipients. Both are built by
 * `listEffect` from the same request function and differ only in their actions and in the selector
 * for their list. A successful answer is dispatched together with its query, a failure as a
 * message.
 */
import { inject } from '@angular/core';
import { defer, finalize } from 'rxjs';

import * as actions from '@app/store/beneficiaries/beneficiaries.action';
import type { BeneficiaryQuery } from '@app/store/beneficiaries/beneficiaries.action';
import { getMyAccounts, getMyRecipients } from '@app/store/beneficiaries/beneficiaries.feature';
import type { Recipient } from '@app/store/config/config.state';
import type { PagedAnswer } from '@app/store/paged.list';
import { LoaderService } from '../services/loader.service';
import { WalletService } from '../services/wallet.service';
import { listEffect } from './list.effect';

/**
 * Injection happens in the outer function, which therefore needs an injection context; the
 * function it returns can be called later without one.
 */
function request() {
  const wallets = inject(WalletService);
  const loader = inject(LoaderService);
  // `defer` holds back `setBusy` until someone subscribes, so that it is paired with the
  // `unsetBusy` in `finalize`. Without it, a request that was created but never subscribed to
  // would leave the loader busy.
  return (query: BeneficiaryQuery) =>
    defer(() => {
      loader.setBusy();
      return wallets.getBeneficiaries({ ...query }).pipe(finalize(() => loader.unsetBusy()));
    });
}

export const beneficiaryEffects = {
  myAccounts$: listEffect<BeneficiaryQuery, PagedAnswer<Recipient>>({
    load: actions.loadMyAccounts,
    refresh: actions.refreshMyAccounts,
    list: getMyAccounts,
    request,
    set: (payload, query) => actions.setMyAccounts({ payload, query }),
    failure: (message) => actions.loadMyAccountsFailure({ message }),
    fromStore: actions.loadMyAccountsFromStore,
  }),
  myRecipients$: listEffect<BeneficiaryQuery, PagedAnswer<Recipient>>({
    load: actions.loadMyRecipients,
    refresh: actions.refreshMyRecipients,
    list: getMyRecipients,
    request,
    set: (payload, query) => actions.setMyRecipients({ payload, query }),
    failure: (message) => actions.loadMyRecipientsFailure({ message }),
    fromStore: actions.loadMyRecipientsFromStore,
  }),
};

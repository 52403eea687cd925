/*
 * Connects the list actions of both interfaces to the wallet service. Load and refresh fetch a
 * page and pass it on as a set or failure action, with the loader busy meanwhile. A deletion is
 * followed by a check of the remaining rows, which may dispatch a new page number and a refresh,
 * and so leads back into the first effect. Each effect is built from one action group and the
 * selector of the same list.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { defer, finalize, mergeMap } from 'rxjs';

import * as v4 from './beneficiaries.v4.feature';
import type { AccountListActions } from './account.lists';
import type { BeneficiaryQuery } from './beneficiaries.action';
import * as classic from './beneficiaries.feature';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { PagedResponse, PagedList } from '@app/core/lists/paged.list';
import { LoaderService } from '@app/core/notices/loader.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { listEffect } from '@app/core/lists/list.effect';

type AccountsOf = (state: object) => PagedList<Recipient, BeneficiaryQuery>;

/**
 * Calls inject, so it must run in an injection context. The function it returns can be called
 * later.
 */
function request() {
  const wallets = inject(WalletService);
  const loader = inject(LoaderService);
  return (query: BeneficiaryQuery) =>
    defer(() => {
      // Inside defer, this runs on subscription rather than when the request is created. The
      // finalize below ends the busy state on completion, error or cancellation.
      loader.setBusy();
      return wallets.getBeneficiaries({ ...query }).pipe(finalize(() => loader.unsetBusy()));
    });
}

function accountsEffect({ load, refresh, set, failure, fromStore }: AccountListActions, list: AccountsOf) {
  return listEffect<BeneficiaryQuery, PagedResponse<Recipient>>({
    load,
    refresh,
    list,
    request,
    fromStore,
    set: (payload, query) => set({ payload, query }),
    failure: (message) => failure({ message }),
  });
}

/** After a deletion, refills the page from the next one, or goes back to the last page that still has rows. */
function refillEffect({ remove, refresh, pageNumber }: AccountListActions, list: AccountsOf) {
  return createEffect(
    (actions$ = inject(Actions), state = inject(Store).selectSignal(list)) =>
      actions$.pipe(
        ofType(remove),
        mergeMap(() => {
          // Reducers run before effects, so this state no longer includes the deleted row.
          const { loadedQuery: query, items, total } = state();
          // The remove action is shared by both interfaces, so it also arrives for a list that was
          // never loaded.
          if (!query) return [];
          const rowsBefore = (query.page - 1) * query.customPageSize;
          // With 2 rows left at 2 per page, page 2 becomes min(2, ceil(2 / 2)) = 1. An empty list
          // stays on page 1.
          const page = Math.min(query.page, Math.max(1, Math.ceil(total / query.customPageSize)));
          // Nothing follows this page: on page 2 of size 2 with one row left and a total of 3, 2 +
          // 1 >= 3. A total of 4 would refresh.
          if (page === query.page && rowsBefore + items.length >= total) return [];
          return [pageNumber({ payload: page }), refresh({ ...query, page })];
        }),
      ),
    { functional: true },
  );
}

export const beneficiaryEffects = {
  myAccounts$: accountsEffect(classic.beneficiaryActions.myAccounts, classic.getMyAccounts),
  myRecipients$: accountsEffect(classic.beneficiaryActions.myRecipients, classic.getMyRecipients),
  refillMyAccounts$: refillEffect(classic.beneficiaryActions.myAccounts, classic.getMyAccounts),
  refillMyRecipients$: refillEffect(classic.beneficiaryActions.myRecipients, classic.getMyRecipients),
};

/** The same effects for the new interface. */
export const beneficiaryV4Effects = {
  myAccounts$: accountsEffect(v4.beneficiaryActions.myAccounts, v4.getMyAccounts),
  myRecipients$: accountsEffect(v4.beneficiaryActions.myRecipients, v4.getMyRecipients),
  refillMyAccounts$: refillEffect(v4.beneficiaryActions.myAccounts, v4.getMyAccounts),
  refillMyRecipients$: refillEffect(v4.beneficiaryActions.myRecipients, v4.getMyRecipients),
};

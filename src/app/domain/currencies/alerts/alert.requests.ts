/*
 * Builds a function that requests a page of alerts.
 */
import { inject } from '@angular/core';
import { defer, finalize, from } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import { firstRows } from '@app/core/requests/responses';
import { type AlertQuery, CurrencyAlertService } from '@app/domain/currencies/currency.alert.service';

/** How both stores of alerts request them. A refresh marks the page as busy. */
export function alertRequests() {
  const [alerts, loader] = [inject(CurrencyAlertService), inject(LoaderService)];
  // Page 1 goes through firstRows, which may replace the query's paging fields with its own. Later
  // pages are requested directly.
  const list = (query: AlertQuery) =>
    query.page === 1
      ? from(firstRows(query.customPageSize, (page) => alerts.list({ ...query, ...page })))
      : alerts.list(query);
  return (query: AlertQuery, isRefresh: boolean) =>
    defer(() => {
      // Because of defer, the page becomes busy on subscription. finalize then clears that on
      // completion, error or cancellation.
      if (!isRefresh) return list(query);
      loader.setBusy();
      return list(query).pipe(finalize(() => loader.unsetBusy()));
    });
}

import { inject } from '@angular/core';
import { defer, finalize } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import { type AlertQuery, CurrencyAlertService } from '@app/domain/currencies/currency.alert.service';

/** How both stores of alerts ask for them: a refresh keeps the page busy. */
export function alertRequests() {
  const [alerts, loader] = [inject(CurrencyAlertService), inject(LoaderService)];
  return (query: AlertQuery, isRefresh: boolean) =>
    defer(() => {
      if (!isRefresh) return alerts.list(query);
      loader.setBusy();
      return alerts.list(query).pipe(finalize(() => loader.unsetBusy()));
    });
}

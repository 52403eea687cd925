/*
 * Pairs each change to an alert with a key or record that identifies it and a way to find out from
 * the saved list whether it has already happened. The three requests share one runner, and so one
 * busy state.
 */
import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { fetchAllRows } from '@app/core/requests/responses';
import { onceOnly } from '@app/core/requests/once.only';
import {
  type CurrencyAlert,
  CurrencyAlertService,
  type NewCurrencyAlert,
} from '@app/domain/currencies/currency.alert.service';

export const ALERT_ADDED = 'Alert added. You will start receiving alerts starting tomorrow on your registered email';

/** Idempotent requests to add, change and remove rate alerts. */
export function alertActions() {
  const alerts = inject(CurrencyAlertService);
  const { busy, run } = onceOnly();
  const fetchAlerts = () => fetchAllRows((page) => alerts.list({ ...page, listAll: false }));
  // Number() makes rates comparable whatever their form: "1.20" and 1.2 give the same text.
  const fieldsOf = ({ currencyFrom, currencyTo, low, high, frequency }: CurrencyAlert) =>
    [currencyFrom.id, currencyTo.id, Number(low), Number(high), frequency].join();

  return {
    busy,
    add: (alert: NewCurrencyAlert) =>
      run({
        actionKey: ['add a rate alert', ...Object.values(alert)],
        // The response wraps the new alert, so it's unwrapped to match the rows of the list.
        send: async () => (await firstValueFrom(alerts.add(alert))).alert,
        existing: fetchAlerts,
        sent: { ...alert, currencyFrom: alert.currencyFromId, currencyTo: alert.currencyToId },
        message: ALERT_ADDED,
      }),
    update: (alert: CurrencyAlert) =>
      run({
        record: ['rate alert', alert.id],
        send: () => firstValueFrom(alerts.update(alert)),
        // An update counts as done once the saved alert with this id has the same pair, rates and
        // frequency.
        resultIfDoneByAnyone: async () =>
          (await fetchAlerts()).find((saved) => isSameId(saved.id, alert.id) && fieldsOf(saved) === fieldsOf(alert)),
      }),
    remove: (id: CurrencyAlert['id']) =>
      run<unknown>({
        record: ['rate alert', id],
        send: () => firstValueFrom(alerts.remove(id)),
        // Removal is proved by absence: true if no saved alert has the id, undefined if it's still
        // there.
        resultIfDoneByAnyone: async () =>
          (await fetchAlerts()).some((saved) => isSameId(saved.id, id)) ? undefined : true,
      }),
  };
}

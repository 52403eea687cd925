/*
 * Saves changed currency settings after comparing them with a fresh copy from the server, then
 * puts the resulting currency into the store. The check also tests the new limits together with
 * the latest ones, and a conflict ends the save with an error.
 */
import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { onlyChanges } from '@app/core/helpers/changes';
import { ConflictError } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { UpdateCurrency } from '@app/domain/currencies/currencies.action';
import type { Currency } from '@app/domain/currencies/currency';
import { AdminService } from '@app/domain/people/admin.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { changesLimits, limitsWarning, withLimits } from './card.fields';

/** Saves a currency's settings. If a colleague has changed the same ones, their values are shown instead of replaced. */
export function currencySaver() {
  // `inject` needs an injection context, so `currencySaver` has to be called while its user is
  // being created, for example in a field initialiser.
  const admin = inject(AdminService);
  const store = inject(Store);
  const wallets = inject(WalletService);
  const saving = onceOnly();
  return {
    busy: saving.busy,
    async save(shown: Currency, change: Partial<Currency>): Promise<void> {
      const read = async () => (await firstValueFrom(wallets.getCurrencyDetails(shown.id))).currency;
      const { currency } = await saving.run<{ currency: Currency }, Seen<Currency['id']>>({
        record: ['currency', shown.id],
        check: async () => {
          let latest: Currency | undefined;
          const id = await ensureUnchanged(shown.id, {
            recordLabel: 'currency',
            shown,
            // Keeps the fresh currency for the limit check below, which would otherwise have only
            // the possibly outdated `shown`.
            read: async () => (latest = await read()),
            // Compared as text: lists keep their order, and flags that are off may be missing.
            dependsOn: (record) => Object.keys(change).map((name) => `${record[name as keyof Currency] || ''}`),
            show: (current) => current && store.dispatch(UpdateCurrency(current)),
          });
          // A colleague may have set another limit that conflicts with this one.
          const warning = changesLimits(change) && limitsWarning(withLimits({ ...latest!, ...change }));
          if (!warning) return id;
          // If the latest maximum is 100 and this change sets a minimum of 500, the store gets the
          // latest currency first, so the operator sees the value that conflicts.
          store.dispatch(UpdateCurrency(latest!));
          throw new ConflictError('currency', warning);
        },
        send: (id) => firstValueFrom(admin.editCurrency({ ...change, id })),
        resultIfDoneByAnyone: async () => {
          const currency = await read();
          // If applying the change to the fresh currency makes no difference, the settings are
          // already in place and that currency is the result.
          return Object.keys(onlyChanges(currency, { ...currency, ...change })).length ? undefined : { currency };
        },
      });
      store.dispatch(UpdateCurrency(currency));
    },
  };
}

import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { type Seen, stillSeen } from '@app/core/requests/seen';
import { UpdateCurrency } from '@app/domain/currencies/currencies.action';
import type { Currency } from '@app/domain/currencies/currency';
import { WalletService } from '@app/domain/wallets/wallet.service';

/** Before a currency is changed: what a colleague has made of the same settings meanwhile is shown, and not replaced. */
export function currencyLook() {
  const store = inject(Store);
  const wallets = inject(WalletService);
  return (shown: Currency, change: Partial<Currency>): Promise<Seen<Currency['id']>> =>
    stillSeen(shown.id, {
      what: 'currency',
      shown,
      read: async () => (await firstValueFrom(wallets.getCurrencyDetails(shown.id))).currency,
      // Lists hold them in their order, and what is off may be left out.
      on: (one) => Object.keys(change).map((name) => `${one[name as keyof Currency] || ''}`),
      show: (now) => now && store.dispatch(UpdateCurrency(now)),
    });
}

import { inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { isSameId } from '@app/core/lists/by.id';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { WalletService } from '@app/domain/wallets/wallet.service';
import type { CorporateCard } from './corporate.card';

/** Returns a function for the currency code of a card's limits, which is `undefined` until the currencies have loaded. */
export function cardCurrency(): (card: Pick<CorporateCard, 'currencyId'>) => string | undefined {
  const currencies = inject(Store).selectSignal(getCurrencyData);
  inject(WalletService)
    .getCurrencies()
    .catch(() => undefined);
  return ({ currencyId }) => currencies().find(({ id }) => isSameId(id, currencyId))?.currencyName;
}

import { inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { getCurrencyData } from './currencies.selector';
import { decimalsOf } from './currency';

/** How many decimals an amount has where its currency is known by code alone. */
export function decimalsByCode(): (code: string | null | undefined) => number {
  const currencies = inject(Store).selectSignal(getCurrencyData);
  return (code) => decimalsOf(currencies().find(({ currencyName }) => currencyName === code));
}

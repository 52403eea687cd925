import { inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { getCurrencyData } from './currencies.selector';
import { decimalsOf } from './currency';

/** Like `decimalsOf`, for when only the currency's code is known. */
export function decimalsByCode(): (code: string | null | undefined) => number {
  const currencies = inject(Store).selectSignal(getCurrencyData);
  return (code) => decimalsOf(currencies().find(({ currencyName }) => currencyName === code));
}

/*
 * Derives currency lists and the default pair from the stored list, recomputing when their inputs
 * change.
 */
import { createSelector } from '@ngrx/store';

import { getUserProfileData } from '@app/core/session/session.selector';
import { getCurrenciesState } from './currencies.state';

export const getCurrencyData = createSelector(getCurrenciesState, ({ currencies }) => currencies);
export const getUsdCurrency = createSelector(getCurrencyData, (currencies) =>
  currencies.find(({ currencyName }) => currencyName === 'USD'),
);
/** The client's default pair. A missing side falls back to the first currency enabled for paying in or for paying out. */
export const getFavouriteCurrencies = createSelector(getCurrencyData, getUserProfileData, (currencies, record) => {
  const { currencyFromId, currencyToId } = record?.profileSettings?.defaultCurrencies ?? {};
  // An unknown or missing id falls through to the first currency enabled for paying in.
  const from =
    currencies.find(({ id }) => id === currencyFromId) ?? currencies.find(({ isPayinEnabled }) => isPayinEnabled);
  // Leaving out the first side keeps the pair distinct. If both defaults have id 1, the second
  // becomes the first other currency enabled for paying out.
  const others = currencies.filter(({ id }) => id !== from?.id);
  const to = others.find(({ id }) => id === currencyToId) ?? others.find(({ isPayoutEnabled }) => isPayoutEnabled);
  // Half a pair is never returned.
  return from && to ? [from, to] : undefined;
});
export const getCardsAvailableCurrencies = createSelector(getCurrencyData, (currencies) =>
  currencies.filter(({ isCardSupported }) => isCardSupported),
);

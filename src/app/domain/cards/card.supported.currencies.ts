import { createSelector } from '@ngrx/store';

import { getEWalletItems } from '@app/domain/wallets/e-wallet.feature';

/** Currencies in which a wallet can be topped up by card. */
export const acquiredSupportedCurrencies = [
  'AUD',
  'CAD',
  'DKK',
  'EUR',
  'GBP',
  'HKD',
  'JPY',
  'NOK',
  'SEK',
  'USD',
  'ZAR',
];

export const getCardSupportedWalletItems = createSelector(getEWalletItems, (wallets) =>
  wallets.filter(({ currency }) => acquiredSupportedCurrencies.includes(currency.currencyName)),
);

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

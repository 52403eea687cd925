/** Currencies in which ClearBank can give a wallet an account of its own. */
export const CLEARBANK_SUPPORTED_CURRENCY = [
  'USD',
  'GBP',
  'EUR',
  'CHF',
  'CZK',
  'DKK',
  'HUF',
  'NOK',
  'PLN',
  'RON',
  'SEK',
  'CAD',
  'MXN',
];

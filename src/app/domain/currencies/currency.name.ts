import type { Currency } from './currency';

const currencyNames = new Intl.DisplayNames('en', { type: 'currency', fallback: 'none' });

/** For example "British Pound" for GBP. Falls back to the country if the currency has no name. */
export function nameOfCurrency({ currencyName: code, countryName }: Currency): string {
  return (/^[a-z]{3}$/i.test(code) && currencyNames.of(code)) || countryName || '';
}

/** Finds the currencies whose code, name or country contains the text. */
export function findCurrencies(currencies: readonly Currency[], text: string): Currency[] {
  const searchText = text.trim().toLowerCase();
  return currencies.filter((currency) =>
    [currency.currencyName, nameOfCurrency(currency), currency.countryName ?? ''].some((name) =>
      name?.toLowerCase().includes(searchText),
    ),
  );
}

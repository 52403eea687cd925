import type { Currency } from './currency';

const names = new Intl.DisplayNames('en', { type: 'currency', fallback: 'none' });

/** "British Pound" for GBP. What has no name of its own keeps that of its country. */
export function nameOfCurrency({ currencyName: code, countryName }: Currency): string {
  return (/^[a-z]{3}$/i.test(code) && names.of(code)) || countryName || '';
}

/** Those whose code, name or country holds the text. */
export function findCurrencies(currencies: readonly Currency[], text: string): Currency[] {
  const sought = text.trim().toLowerCase();
  return currencies.filter((currency) =>
    [currency.currencyName, nameOfCurrency(currency), currency.countryName ?? ''].some((name) =>
      name?.toLowerCase().includes(sought),
    ),
  );
}

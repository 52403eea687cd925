/*
 * Checks naming and searching with a currency for each step of the name's fallback.
 */
import { findCurrencies, nameOfCurrency } from './currency.name';

const pound = { id: 1, currencyName: 'GBP', countryName: 'United Kingdom' };
/**
 * Four letters never reach `Intl.DisplayNames`, so the country serves as the name.
 */
const coin = { id: 2, currencyName: 'USDT', countryName: 'Tether' };
const unknown = { id: 3, currencyName: 'QQQ' };

it('returns the name of a currency, or else its country', () => {
  expect([pound, coin, unknown].map(nameOfCurrency)).toEqual(['British Pound', 'Tether', '']);
});

it.each(['gbp', 'kingdom', 'british p'])('finds a currency by %s', (text) => {
  expect(findCurrencies([coin, unknown, pound], text)).toEqual([pound]);
});

import type { Currency } from './currency';

/** A currency as selects and filters offer it, known by its id. */
export const currencyOption = ({ id, currencyName, countryName }: Currency) => ({
  name: currencyName,
  detail: countryName,
  value: id,
});

/** The same where its code stands for it. */
export const currencyCodeOption = ({ currencyName, countryName }: Currency) => ({
  name: currencyName,
  detail: countryName,
  value: currencyName,
});

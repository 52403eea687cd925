import type { Currency } from './currency';

/** A currency as an option of selects and filters, identified by its ID. */
export const currencyOption = ({ id, currencyName, countryName }: Currency) => ({
  name: currencyName,
  detail: countryName,
  value: id,
});

/** Like `currencyOption`, but identified by the currency's code. */
export const currencyCodeOption = ({ currencyName, countryName }: Currency) => ({
  name: currencyName,
  detail: countryName,
  value: currencyName,
});

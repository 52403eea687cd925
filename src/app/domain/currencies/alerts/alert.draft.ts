import { readAmount } from '@app/core/format/amount';
import type { Currency } from '@app/domain/currencies/currency';
import type { CurrencyAlert, NewCurrencyAlert } from '@app/domain/currencies/currency.alert.service';

/** A rate alert that is being edited. */
export interface AlertDraft {
  currencyFrom?: Currency;
  currencyTo?: Currency;
  low: number | null;
  high: number | null;
  frequency: string | null;
}

/** The values are those that the back end stores. */
export const alertFrequencies = [
  { name: 'Daily', value: 'Daily' },
  { name: 'Weekly', value: '1 week' },
  { name: 'Monthly', value: '1 month' },
  { name: 'Every 3 months', value: '3 months' },
  { name: 'Every 6 months', value: '6 months' },
  { name: 'Yearly', value: '1 year' },
];

/** Some older alerts say "3 month". */
export function frequencyOf(stored: string): string {
  return stored.replace(/^([36] month)$/, '$1s');
}

export function nameOfFrequency(stored: string): string {
  return alertFrequencies.find(({ value }) => value === frequencyOf(stored))?.name ?? stored;
}

export function draftOf({ currencyFrom, currencyTo, low, high, frequency }: CurrencyAlert): AlertDraft {
  return { currencyFrom, currencyTo, low: readAmount(low), high: readAmount(high), frequency: frequencyOf(frequency) };
}

/** Returns the alert to send to the back end, or `undefined` if a field is missing or invalid. */
export function alertFrom(draft: AlertDraft): NewCurrencyAlert | undefined {
  const { currencyFrom, currencyTo, frequency, low, high } = draft;
  if (!low || !high || low > high || !frequency || !currencyFrom || !currencyTo || currencyFrom.id === currencyTo.id)
    return undefined;
  return { currencyFromId: currencyFrom.id, currencyToId: currencyTo.id, high, low, frequency };
}

/*
 * Defines the two changes to the currency list: replacing all of it, or a single currency.
 */
import { createAction } from '@ngrx/store';
import { EConfigActions } from '@app/core/state/config.action';
import type { Currency } from './currency';

export const SetCurrencies = createAction(EConfigActions.SetCurrencies, (currencies: Currency[]) => ({ currencies }));
export const UpdateCurrency = createAction(EConfigActions.UpdateCurrency, (currency: Currency) => ({ currency }));

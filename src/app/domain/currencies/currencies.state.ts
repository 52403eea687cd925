/*
 * Keeps the list of currencies, which one action replaces whole and the other changes by id.
 */
import { createFeatureSelector, createReducer, on } from '@ngrx/store';

import { replaceById } from '@app/core/lists/by.id';
import { SetCurrencies, UpdateCurrency } from './currencies.action';
import type { Currency } from './currency';

/** The currencies in the `config` slice. */
export interface CurrenciesState {
  currencies: Currency[];
}

/**
 * Empty until currencies are set, which the dropdown takes as not loaded yet.
 */
export const initialCurrenciesState: CurrenciesState = { currencies: [] };

export const currenciesReducer = createReducer(
  initialCurrenciesState,
  on(SetCurrencies, (state, { currencies }): CurrenciesState => ({ ...state, currencies })),
  on(UpdateCurrency, (state, { currency }): CurrenciesState => ({
    ...state,
    currencies: replaceById(state.currencies ?? [], currency),
  })),
);

/**
 * The key must match the name under which the slice is registered.
 */
export const getCurrenciesState = createFeatureSelector<CurrenciesState>('config');

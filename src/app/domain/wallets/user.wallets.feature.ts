/*
 * Holds one user's wallets, together with their owner and the currency selected among them. A load
 * sets `loading`, and its outcome arrives as `setUserWallets` or `userWalletsLoadFailure`;
 * `loadUserWalletFromStore` clears the flag early when the stored wallets can stay on show. A
 * failure for the same owner keeps the wallets, while one for another owner resets everything.
 */
import { createFeature, createFeatureSelector, createReducer, on } from '@ngrx/store';

import { replaceById } from '@app/core/lists/by.id';
import type { Currency } from '@app/domain/currencies/currency';
import * as actions from './user.wallets.actions';
import type { Wallet } from './wallet';

/**
 * Used for the feature and for `getUserWallets` below; the two must agree, or the selector finds
 * no state.
 */
export const USER_WALLET_FEATURE = 'user-wallet';

export interface UserEwalletState {
  items: Wallet[];
  total: number;
  /** The owner of the wallets; `undefined` for the signed-in user. */
  userId: number | string | undefined;
  /**
   * One entry for each wallet of the last response that isn't archived, in the same order, so two
   * wallets in one currency list it twice.
   */
  availableCurrencies: Currency[];
  activeCurrency: Currency | undefined;
  loading: boolean;
  /** Why the last load failed. */
  error: string;
}

export const initialUserEwalletState: UserEwalletState = {
  items: [],
  total: 0,
  userId: undefined,
  availableCurrencies: [],
  activeCurrency: undefined,
  loading: false,
  error: '',
};

export const userWalletFeature = createFeature({
  name: USER_WALLET_FEATURE,
  reducer: createReducer(
    initialUserEwalletState,
    on(actions.loadUserWallets, (state): UserEwalletState => ({ ...state, loading: true, error: '' })),
    on(actions.loadUserWalletFromStore, (state): UserEwalletState => ({ ...state, loading: false })),
    on(actions.setUserWallets, (state, { payload, userId, isReload }): UserEwalletState => {
      const items = [...payload.items].filter(({ isArchived }) => !isArchived);
      const availableCurrencies = items.map(({ currency }) => currency);
      // Looked up among the new wallets, so a currency whose last wallet has been archived isn't
      // found. With EUR selected, a reload that brings GBP and an archived EUR wallet selects GBP.
      // Without any wallets, the selection becomes `undefined`.
      const previousCurrency = availableCurrencies.find(({ id }) => id === state.activeCurrency?.id);
      const activeCurrency = (isReload && previousCurrency) || availableCurrencies[0];
      // This is the back end's count, not the length of the filtered list.
      const total = payload.metadata.total;
      return { ...state, items, total, userId, availableCurrencies, activeCurrency, loading: false };
    }),
    // One client's wallets must never be mistaken for another's.
    on(actions.userWalletsLoadFailure, (state, { userId, message: error }): UserEwalletState => ({
      ...(userId === state.userId ? state : initialUserEwalletState),
      loading: false,
      error,
    })),
    on(actions.addUserWallet, (state, { ewallet }): UserEwalletState => ({
      ...state,
      items: [ewallet, ...state.items],
      total: state.total + 1,
    })),
    on(actions.removeUserWallet, (state, { id }): UserEwalletState => ({
      ...state,
      items: state.items.filter((wallet) => wallet.id !== id),
      total: state.total - 1,
    })),
    on(actions.updateUserWallet, (state, { ewallet }): UserEwalletState => ({
      ...state,
      items: replaceById(state.items, ewallet),
    })),
    on(actions.setActiveCurrency, (state, { currency }): UserEwalletState => ({ ...state, activeCurrency: currency })),
  ),
});

export const {
  selectItems: getUserWalletItems,
  selectAvailableCurrencies: getWalletCurrencies,
  selectActiveCurrency: getActiveCurrency,
} = userWalletFeature;
/**
 * Selects the whole state, as the effects compare `items` and `userId` from the same moment.
 */
export const getUserWallets = createFeatureSelector<UserEwalletState>(USER_WALLET_FEATURE);

import { createAction, props } from '@ngrx/store';

import type { Page } from '@app/core/requests/responses';
import type { Wallet } from './wallet';
import type { WalletListFilter, WalletQuery } from './e-wallet.state';

type Id = number | string;
const wallet = props<{ ewallet: Wallet }>();

/** Loads the wallets for a list that opens. Those of the same kind in the store stay on show until the response. */
export const loadEWallets = createAction('[Platform E-Wallets] Load', props<WalletQuery>());
export const refreshEWallets = createAction('[Platform E-Wallets] Refresh', props<WalletQuery>());
export const loadEWalletsFromStore = createAction('[Platform E-Wallets] Load from store');
/** With `version` "v4", the list has one wallet per currency, and the wallets of each currency are loaded next. */
export const setEWallets = createAction(
  '[Platform E-Wallets] Set',
  props<{ payload: Page<Wallet>; version?: string; loadedQuery?: WalletQuery }>(),
);
/** For the list or, with a `currencyId`, for the wallets of that currency. */
export const ewalletsLoadFailure = createAction(
  '[Platform E-Wallets] Load failure',
  props<{ message: string; currencyId?: Id; query?: WalletQuery }>(),
);
export const setPageNumber = createAction('[Platform E-Wallets] Set page', props<{ pageNumber: number }>());
export const setPageSize = createAction('[Platform E-Wallets] Set page size', props<{ size: number }>());

export const setCurrencyFilter = createAction(
  '[Platform E-Wallets] Set currency filter',
  props<Partial<WalletListFilter>>(),
);
export const reloadEWalletsCurrencyList = createAction(
  '[Platform E-Wallets] Reload currencies',
  props<{ mode: string }>(),
);
export const selectWalletCurrency = createAction('[Platform E-Wallets] Select currency', props<{ currencyId: Id }>());
export const getMultiWalletsWithBalances = createAction(
  '[Platform E-Wallets] Load wallets of currency',
  props<{ currencyId: Id }>(),
);
export const setMultiWallets = createAction(
  '[Platform E-Wallets] Set wallets of currency',
  props<{ currencyId: Id; payload: Wallet[] }>(),
);
/** Not needed after money has moved: the wallets then reload automatically. */
export const reloadMultiWallets = createAction('[Platform E-Wallets] Reload wallets of currencies');
export const setWalletFilter = createAction(
  '[Platform E-Wallets] Set wallet filter',
  props<Partial<WalletListFilter>>(),
);
export const selectedWalletId = createAction(
  '[Platform E-Wallets] Select wallet',
  props<{ selectedWalletId: Id | null }>(),
);

export const addEWallet = createAction('[Platform E-Wallets] Add', wallet);
export const removeEWallet = createAction('[Platform E-Wallets] Remove', wallet);
export const updateEWallet = createAction('[Platform E-Wallets] Update', wallet);

export const loadEWalletAccountModes = createAction('[Platform E-Wallets] Load account modes');
export const refreshEWalletAccountModes = createAction('[Platform E-Wallets] Refresh account modes');
/** `selected` is a mode's name in requests. */
export const setEWalletAcountModes = createAction(
  '[Platform E-Wallets] Set account modes',
  props<{ payload: string[]; selected?: string }>(),
);
export const eWalletAccountModesLoadFailure = createAction(
  '[Platform E-Wallets] Load account modes failure',
  props<{ message: string }>(),
);

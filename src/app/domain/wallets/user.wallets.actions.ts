import { createAction, props } from '@ngrx/store';

import type { Page } from '@app/core/requests/responses';
import type { Currency } from '@app/domain/currencies/currency';
import type { Wallet } from './wallet';

type Id = number | string;
/** Without a `userId`, the signed-in user. */
interface Owner {
  userId?: Id;
}

/** Loads a user's wallets. If they are in the store, they stay on show until the response. */
export const loadUserWallets = createAction('[Platform User Wallets] Load E-Wallet', props<Owner>());
export const userWalletsLoadFailure = createAction(
  '[Platform User Wallets] Load E-Wallet Failure',
  props<Owner & { message: string }>(),
);
/** With `isReload`, the same user's wallets have been reloaded, and the selected currency stays. */
export const setUserWallets = createAction(
  '[Platform User Wallets] Set E-Wallets',
  props<Owner & { payload: Page<Wallet>; isReload?: boolean }>(),
);
export const addUserWallet = createAction('[Platform User Wallets] Add E-Wallet', props<{ ewallet: Wallet }>());
export const removeUserWallet = createAction('[Platform User Wallets] Remove E-Wallet', props<{ id: Id }>());
export const updateUserWallet = createAction('[Platform User Wallets] Update E-Wallet', props<{ ewallet: Wallet }>());
export const setActiveCurrency = createAction(
  '[Platform User Wallets] Set Active Currency',
  props<{ currency: Currency }>(),
);
export const loadUserWalletFromStore = createAction('[Plaform User Wallets] Load from store');

/*
 * Keeps the list of wallet requests and the ID of the open one in an NgRx store. The open request
 * is looked up in the list and not stored a second time, so replacing a row also updates whatever
 * shows the open request.
 */
import { createActionGroup, createReducer, createSelector, on, props } from '@ngrx/store';

import { isSameId, replaceById } from '@app/core/lists/by.id';
import { openedFeature } from '@app/core/state/feature';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';

/** The wallet requests in an operator's list, and the one that is open in the side panel. */
export interface AdminWalletsState {
  items: TransferRequest[];
  activeRequestId: number | string | null;
}

export const ADMIN_WALLET_FEATURE = 'Admin Wallets';

export const { setRequests, updateRequest, setActiveRequest } = createActionGroup({
  source: 'Admin Wallet',
  events: {
    'Set requests': props<{ requests: TransferRequest[] }>(),
    'Update request': props<{ request: TransferRequest }>(),
    /** Selects the request that the side panel shows; `null` clears the selection. */
    'Set active request': props<{ id: number | string | null }>(),
  },
});

export const initialAdminWalletState: AdminWalletsState = { items: [], activeRequestId: null };

/**
 * Setting a new list leaves `activeRequestId` as it is, even if the list no longer contains that
 * request.
 */
export const adminWalletReducer = createReducer(
  initialAdminWalletState,
  on(setRequests, (state, { requests }): AdminWalletsState => ({ ...state, items: requests })),
  on(updateRequest, (state, { request }): AdminWalletsState => ({
    ...state,
    items: replaceById(state.items, request),
  })),
  on(setActiveRequest, (state, { id }): AdminWalletsState => ({ ...state, activeRequestId: id })),
);

export const getFeature = openedFeature<AdminWalletsState>(ADMIN_WALLET_FEATURE);
export const getItems = createSelector(getFeature, (wallets) => wallets?.items);
/**
 * Gives `undefined` if the feature has no state, if no request is selected, or if the selected one
 * isn't in the current list.
 */
export const getActiveItem = createSelector(getFeature, (wallets) =>
  wallets?.items.find(({ id }) => isSameId(id, wallets.activeRequestId)),
);

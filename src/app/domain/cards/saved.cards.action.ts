/*
 * Defines the messages through which saved cards get into the store and are changed there. Loading
 * and refreshing start the same request in the effect, which answers with the cards or a failure
 * message. The other actions change single cards in the reducer without a request of their own.
 */
import type { CardBillingDetails, SavedCard } from '@app/domain/wallets/saved.card.record';
import { createAction, props } from '@ngrx/store';

export const loadSavedCards = createAction('[Platform Saved Cards] Load Saved Cards');
export const refreshSavedCards = createAction('[Platform Saved Cards] Refresh Saved Cards');
/**
 * Setting `undefined` puts the list back to its state before loading.
 */
export const setSavedCards = createAction(
  '[Platform Saved Cards] Set Saved Cards',
  props<{ cards: SavedCard[] | undefined }>(),
);
export const savedCardsLoadFailure = createAction(
  '[Platform Saved Cards] Load Saved Cards Failure',
  props<{ message: string }>(),
);
export const addSavedCard = createAction('[Platform Saved Cards] Add Saved Card', props<{ card: SavedCard }>());
export const updateSavedCard = createAction(
  '[Platform Saved Cards] Update Saved Card',
  props<{ id: SavedCard['id']; billingDetails: CardBillingDetails }>(),
);
export const removeSavedCard = createAction(
  '[Platform Saved Cards] Remove Saved Card',
  props<{ id: SavedCard['id'] }>(),
);

/*
 * Collects saved cards in the order they are added. Adding builds a new array, and the first card
 * turns undefined into a list of one, so readers must handle both undefined and a list.
 */
import { createFeature, createReducer, on } from '@ngrx/store';

import { SavedCard, addSavedCard } from './saved.cards.action';

export const SAVED_CARD_FEATURE = 'saved-card';

export interface SavedCardState {
  /** Absent until cards have been loaded or pushed. */
  cards: SavedCard[] | undefined;
}

export const initialSavedCardState: SavedCardState = { cards: undefined };

export const savedCardFeature = createFeature({
  name: SAVED_CARD_FEATURE,
  reducer: createReducer(
    initialSavedCardState,
    on(addSavedCard, (state, { card }): SavedCardState => ({ ...state, cards: [...(state.cards ?? []), card] })),
  ),
});

export const getSavedCards = savedCardFeature.selectCards;

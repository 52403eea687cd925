/*
 * Keeps the saved cards in the store, with at most one entry added per ID. The reducer handles
 * loaded lists as well as single additions, address changes and removals. `addressOf` and
 * `billingOf` translate between the field names of a request and those of a saved card.
 */
import { createFeature, createReducer, on } from '@ngrx/store';

import * as actions from './saved.cards.action';
import type { CardBillingDetails, SavedCard } from '@app/domain/wallets/saved.card.record';

export const SAVED_CARD_FEATURE = 'saved-card';

export interface SavedCardState {
  /** `undefined` until cards have been loaded or pushed. */
  cards: SavedCard[] | undefined;
  /**
   * Message of the last failed load, emptied by the next `setSavedCards`. Cards loaded earlier
   * stay available after a failure.
   */
  error: string;
}

export const initialSavedCardState: SavedCardState = { cards: undefined, error: '' };

export const savedCardFeature = createFeature({
  name: SAVED_CARD_FEATURE,
  reducer: createReducer(
    initialSavedCardState,
    on(actions.setSavedCards, (_, { cards }): SavedCardState => ({ cards, error: '' })),
    on(actions.savedCardsLoadFailure, (state, { message }): SavedCardState => ({ ...state, error: message })),
    on(actions.addSavedCard, (state, { card }): SavedCardState => {
      // With cards 1 and 2 saved, adding 1 again replaces it in place, while adding 3 appends it.
      // Before loading, the list starts with just the added card.
      const savedCards = state.cards ?? [];
      const isSaved = savedCards.some(({ id }) => id === card.id);
      return {
        ...state,
        cards: isSaved
          ? savedCards.map((savedCard) => (savedCard.id === card.id ? card : savedCard))
          : [...savedCards, card],
      };
    }),
    on(actions.updateSavedCard, (state, { id, billingDetails }): SavedCardState => ({
      ...state,
      cards: state.cards?.map((card) => (card.id === id ? { ...card, ...addressOf(billingDetails) } : card)),
    })),
    on(actions.removeSavedCard, (state, { id }): SavedCardState => ({
      ...state,
      cards: state.cards?.filter((card) => card.id !== id),
    })),
  ),
});

export const { selectCards: getSavedCards, selectError: getSavedCardsError } = savedCardFeature;

/**
 * Holds only the address fields, so spreading it over a card keeps the ID, number and everything
 * else.
 */
export function addressOf(details: CardBillingDetails): Partial<SavedCard> {
  return {
    billingStreet: details.billing_street,
    billingCity: details.billing_city,
    billingZipCode: details.billing_zipcode,
    billingCountryCodeIso2: details.billing_country_code_iso2,
    billingPhone: details.billing_phone,
    billingEmail: details.billing_email,
  };
}

/**
 * Missing fields become empty strings, so the result is complete even for a card without an
 * address.
 */
export function billingOf(card: SavedCard): CardBillingDetails {
  return {
    billing_street: card.billingStreet ?? '',
    billing_city: card.billingCity ?? '',
    billing_zipcode: card.billingZipCode ?? '',
    billing_country_code_iso2: card.billingCountryCodeIso2 ?? '',
    billing_phone: card.billingPhone ?? '',
    billing_email: card.billingEmail ?? '',
  };
}

/*
 * Keeps the card lists in the store in step with changes to single cards, and reads a card's
 * latest status back from them. `cardLists` injects the store, so call it in an injection context;
 * the methods it returns can run later.
 */
import { inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { addCompanyCard, addUserCard, updateCompanyCard, updateUserCard } from './company.cards.action';
import { getCompanyCards, getUserCards } from './company.cards.feature';
import type { CorporateCard } from './corporate.card';

/** Updates the card lists without reloading them. */
export function cardLists() {
  const store = inject(Store);
  const userCards = store.selectSignal(getUserCards);
  const companyCards = store.selectSignal(getCompanyCards);
  return {
    /** Returns the card with its current status, as panels keep the card as it was when they opened. */
    withCurrentStatus(card: CorporateCard): CorporateCard {
      // The user's list comes first, so its entry wins if both lists hold the card.
      const listedCard = [...userCards().items, ...companyCards().items].find(
        ({ reference }) => reference === card.reference,
      );
      // A card in neither list keeps its own status.
      const { status, isDeleted } = listedCard ?? card;
      // An unchanged card is returned as the same object, and a missing `isDeleted` counts as
      // false.
      return status === card.status && !!isDeleted === !!card.isDeleted ? card : { ...card, status, isDeleted };
    },

    update(card: CorporateCard): void {
      store.dispatch(updateCompanyCard({ card }));
      store.dispatch(updateUserCard({ card }));
    },

    add(card: CorporateCard): void {
      store.dispatch(addCompanyCard({ card }));
      // The user's list gets the card only if it was loaded for that card's user.
      const userReference = userCards().loadedQuery?.userReference;
      if (userReference && userReference === card.associatedUserReference) store.dispatch(addUserCard({ card }));
    },
  };
}

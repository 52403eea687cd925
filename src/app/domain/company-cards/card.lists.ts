import { inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { addCompanyCard, addUserCard, updateCompanyCard, updateUserCard } from './company.cards.action';
import { getUserCards } from './company.cards.feature';
import type { CorporateCard } from './corporate.card';

/** Tells the lists of cards what has changed, without loading them anew. */
export function cardLists() {
  const store = inject(Store);
  const ofUser = store.selectSignal(getUserCards);
  return {
    update(card: CorporateCard): void {
      store.dispatch(updateCompanyCard({ card }));
      store.dispatch(updateUserCard({ card }));
    },

    add(card: CorporateCard): void {
      store.dispatch(addCompanyCard({ card }));
      const user = ofUser().filledBy?.userReference;
      if (user && user === card.associatedUserReference) store.dispatch(addUserCard({ card }));
    },
  };
}

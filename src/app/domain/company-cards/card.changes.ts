import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { cardLists } from '@app/domain/company-cards/card.lists';
import { LumraCardsService } from '@app/domain/company-cards/cards.service';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';

/** Sends changes to cards, and ensures that none is made twice. */
export function cardChanges() {
  const service = inject(LumraCardsService);
  const lists = cardLists();
  const { busy, run } = onceOnly();
  const read = async ({ reference }: CorporateCard) => (await firstValueFrom(service.getCardDetails(reference))).card;
  /** Checks the card first, as its user, a colleague or an operator may have blocked or replaced it in the meantime. */
  const recheck = (card: CorporateCard): Promise<Seen<string>> =>
    ensureUnchanged(card.reference, {
      recordLabel: 'card',
      shown: lists.withCurrentStatus(card),
      read: () => read(card),
      dependsOn: ({ status, isDeleted }) => [status, !!isDeleted],
      show: (current) => current && lists.update(current),
    });
  return {
    busy,
    run,
    read,
    recheck,

    /** If the response is lost, the card is read again to find out whether it was changed. */
    change: (
      card: CorporateCard,
      send: () => Promise<CorporateCard | undefined>,
      isDone: (card: CorporateCard) => boolean,
    ) =>
      run<CorporateCard | undefined, Seen<string>>({
        record: ['card', card.reference],
        check: () => recheck(card),
        send,
        resultIfDone: async () => {
          const current = await read(card);
          return isDone(current) ? current : undefined;
        },
      }),
  };
}

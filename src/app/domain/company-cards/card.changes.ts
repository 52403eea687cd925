import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { onceOnly } from '@app/core/requests/once.only';
import { LumraCardsService } from '@app/domain/company-cards/cards.service';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';

/** Sends changes of cards, each once. */
export function cardChanges() {
  const service = inject(LumraCardsService);
  const { busy, run } = onceOnly();
  const read = async ({ reference }: CorporateCard) => (await firstValueFrom(service.getCardDetails(reference))).card;
  return {
    busy,
    run,
    read,

    /** When the answer is lost, the card itself tells whether it was changed. */
    change: (
      card: CorporateCard,
      what: readonly unknown[],
      send: () => Promise<CorporateCard | undefined>,
      isDone: (card: CorporateCard) => boolean,
    ) =>
      run<CorporateCard | undefined>({
        what: ['card', card.reference, ...what],
        send,
        done: async () => {
          const held = await read(card);
          return isDone(held) ? held : undefined;
        },
      }),
  };
}

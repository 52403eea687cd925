import { DestroyRef, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { mergeListChanges, mergeChanges } from '@app/core/helpers/changes';
import { ToasterService } from '@app/core/notices/toaster.service';
import { cardLists } from '@app/domain/company-cards/card.lists';
import { LumraCardsService } from '@app/domain/company-cards/cards.service';
import type { CardAddress, CorporateCard, CustomerProfile } from '@app/domain/company-cards/corporate.card';
import { cardChanges } from '@app/domain/company-cards/card.changes';

type Holder = Pick<CorporateCard, 'cardHolderGender' | 'cardHolderTitle' | 'cardHolderFamilyStatus'>;

/** Settings that are saved together. */
export type SpendingSettings = Pick<CorporateCard, 'maxTransactionAmount' | 'allowAutoConvert'>;

const holderOf = ({ cardHolderGender, cardHolderTitle, cardHolderFamilyStatus }: CorporateCard): Holder => ({
  cardHolderGender,
  cardHolderTitle,
  cardHolderFamilyStatus,
});

const UPDATED = 'Card details updated successfully';
const isSame = (first: unknown, second: unknown) => JSON.stringify(first) === JSON.stringify(second);

/**
 * Saves what the classic panels change. Returns the updated card, or `undefined` if nothing was saved or the panel has closed by
 * then. Callers report failures.
 */
export function cardSaves() {
  const service = inject(LumraCardsService);
  const toaster = inject(ToasterService);
  const lists = cardLists();
  const destroyRef = inject(DestroyRef);
  const { busy, change, read } = cardChanges();

  const save = async (
    message: string,
    ...changeArgs: Parameters<typeof change>
  ): Promise<CorporateCard | undefined> => {
    const card = await change(...changeArgs);
    if (!card) return undefined;
    lists.update(card);
    toaster.success(message);
    return destroyRef.destroyed ? undefined : card;
  };
  const saveProfile = async ({ reference }: CorporateCard, customerProfile: CustomerProfile) => {
    const { success, card } = await firstValueFrom(service.updateCustomerProfile(reference, customerProfile));
    return success ? card : undefined;
  };

  return {
    busy,

    embossedName: (card: CorporateCard, embossedName: string) =>
      save(
        UPDATED,
        card,
        async () => {
          const response = await firstValueFrom(service.updateCardProperties(card.reference, { embossedName }));
          return response.success ? response.card : undefined;
        },
        (current) => current.cardHolderEmbossedName === embossedName,
      ),

    /** All three fields are saved together, so the edited ones are merged into the current ones. */
    holder: async (card: CorporateCard, selected: Holder) => {
      const holder = mergeChanges(holderOf(await read(card)), holderOf(card), selected);
      const { cardHolderGender: gender, cardHolderTitle: title, cardHolderFamilyStatus: familyStatus } = holder;
      const isDone = (current: CorporateCard) =>
        isSame(
          [current.cardHolderGender, current.cardHolderTitle, current.cardHolderFamilyStatus],
          [gender, title, familyStatus],
        );
      return save(UPDATED, card, () => saveProfile(card, { gender, title, familyStatus }), isDone);
    },

    /** All addresses are saved together, so the edited ones are merged into the current ones. */
    addresses: async (card: CorporateCard, shown: CardAddress[], edited: CardAddress[]) => {
      const { address } = await firstValueFrom(service.getCustomerAddress(card.associatedUserReference!));
      const addressData = mergeListChanges(address, shown, edited, ({ addressCategory }) => addressCategory);
      return save(
        UPDATED,
        card,
        () => saveProfile(card, { addressData }),
        (current) => isSame(current.addressData, addressData),
      );
    },

    /** Merged into the current card, as a colleague may have changed the other setting. */
    spendingSettings: async (card: CorporateCard, edited: SpendingSettings) => {
      const updatedCard = { ...(await read(card)), ...edited };
      return save(
        'Your card spending settings has been updated',
        card,
        async () => (await firstValueFrom(service.updateCardSpendingSettings(updatedCard))).card,
        (current) =>
          Number(current.maxTransactionAmount) === Number(updatedCard.maxTransactionAmount) &&
          current.allowAutoConvert === updatedCard.allowAutoConvert,
      );
    },
  };
}

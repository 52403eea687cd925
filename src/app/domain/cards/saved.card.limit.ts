import type { SavedCard } from '@app/domain/wallets/saved.card.record';

/** How many cards a company can save, across all currencies. */
const MAX_SAVED_CARDS = 3;

export const HOW_TO_MAKE_ROOM = 'Delete one first. You’ll find it when you add money in its currency.';

export const isCardLimitReached = (cards: readonly SavedCard[] = []): boolean => cards.length >= MAX_SAVED_CARDS;

export const cardsInCurrency = (currencyId: unknown, cards: readonly SavedCard[] = []): SavedCard[] =>
  cards.filter((card) => card.currencyId === currencyId);

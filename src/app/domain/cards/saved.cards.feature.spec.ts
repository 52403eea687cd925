/*
 * Runs a series of actions through the real reducer and checks the card that remains.
 */
import { addSavedCard, removeSavedCard, updateSavedCard } from './saved.cards.action';
import { billingOf, initialSavedCardState, savedCardFeature } from './saved.cards.feature';

it('keeps each saved card once, with the address that was accepted last', () => {
  const { reducer } = savedCardFeature;
  const billingDetails = { ...billingOf({ id: 1 }), billing_city: 'Leeds', billing_country_code_iso2: 'GB' };
  // Card 1 is added twice, so the second version must replace the first. The address update then
  // has to keep the new number, and removing card 2 leaves one card.
  const state = [
    addSavedCard({ card: { id: 1, cardNumber: 'ends 1111' } }),
    addSavedCard({ card: { id: 2 } }),
    addSavedCard({ card: { id: 1, cardNumber: 'ends 2222' } }),
    updateSavedCard({ id: 1, billingDetails }),
    removeSavedCard({ id: 2 }),
  ].reduce(reducer, initialSavedCardState);
  expect(state.cards).toHaveLength(1);
  expect(state.cards![0]).toMatchObject({
    cardNumber: 'ends 2222',
    billingCity: 'Leeds',
    billingCountryCodeIso2: 'GB',
  });
});

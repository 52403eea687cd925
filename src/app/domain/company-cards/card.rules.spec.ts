/*
 * Checks the pure rules for card fees and eligibility, and the formatting of numbers, expiry dates
 * and transaction amounts, with tables of inputs and expected results.
 */
import { CardExpiryDateFormatterPipe } from './card-expiry-formatter.pipe';
import { CardNumberFormatterPipe } from './card-number-formatter.pipe';
import { amountOfTransaction } from './card.transactions';
import { CartaUtils, feeOfCard } from './cards.utils';
import type { CardTransaction } from './corporate.card';
import { ECorporateCardType } from './lumra.cards';

const { PHYSICAL, VIRTUAL } = ECorporateCardType;

// Letter case doesn't matter, as "scotland" shows. A missing country isn't eligible and costs 8.5.
it.each([
  ['United Kingdom', true, 0],
  ['scotland', true, 0],
  ['Republic of Ireland', false, 7.5],
  ['Netherland', false, 7.5],
  ['Netherlands', false, 8.5],
  [undefined, false, 8.5],
])('in %s: physical cards %s, delivery %d', (country, isEligible, fee) => {
  expect(CartaUtils.isCompanyEligibleForPhysicalCards(country)).toBe(isEligible);
  expect(CartaUtils.getCardDeliveryFee(country)).toBe(fee);
});

// The first card costs 20 whatever its type or country, and an unknown count is treated like zero.
it.each([
  [0, PHYSICAL, 'Germany', 20],
  [undefined, VIRTUAL, 'Wales', 20],
  [3, PHYSICAL, 'Germany', 17.5],
  [3, VIRTUAL, 'Italy', 8.5],
  [3, VIRTUAL, 'England', 0],
])('with %s cards, a %s one for %s costs %d', (count, type, country, fee) => {
  expect(feeOfCard(count, type, country)).toBe(fee);
});

it('formats card numbers in groups of four, and expiry dates with the month first', () => {
  const number = new CardNumberFormatterPipe();
  // Existing spaces aren't doubled, an incomplete group stays at the end, and a masked number is
  // left alone.
  const texts = ['5412751234122208', '5412 7512 3412 2208', '12345', 'xxxx-xxxx-xxxx-2208', null];
  expect(texts.map((text) => number.transform(text))).toEqual([
    '5412 7512 3412 2208',
    '5412 7512 3412 2208',
    '1234 5',
    'xxxx-xxxx-xxxx-2208',
    '',
  ]);
  expect(new CardExpiryDateFormatterPipe().transform('2612')).toBe('12/26');
});

// For "D000000012345" the letter is dropped and the last two digits become decimals: 123.45. An
// empty billed amount falls back to the transaction amount, 1,204.36. The word "nothing" isn't
// empty, so it is parsed, gives no number and is shown as 0.00.
it.each([
  ['ONLINE_AUTHORIZATION', 'D000000012345', '123.45', 'out'],
  ['ONLINE_AUTHORIZATION_ADVICE', '', '1,204.36', 'out'],
  ['ONLINE_AUTHORIZATION_REVERSAL', 'D000000010000', '100.00', 'in'],
  ['BALANCE_INQUIRY', 'nothing', '0.00', null],
])('formats the amount of a transaction: %s %s', (transactionState, cardholderBillingAmount, text, direction) => {
  const transaction: CardTransaction = {
    transactionState,
    cardholderBillingAmount,
    transactionAmount: 'D000000120436',
    currency: { currencyName: 'GBP' },
  };
  expect(amountOfTransaction(transaction)).toEqual({ text, code: 'GBP', direction });
});

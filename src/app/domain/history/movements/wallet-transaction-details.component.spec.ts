/*
 * Checks that masking keeps the first six and last four digits.
 */
import { cardNumber } from './wallet-transaction-details.component';

it('shows only the permitted digits of a card number', () => {
  const card = { requestId: 7, bin: '411111', hashedCardNumber: '411111******1111' };
  expect(cardNumber(card)).toBe('4111-11*****1111');
});

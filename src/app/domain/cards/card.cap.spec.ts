/*
 * Checks the card top-up cap at its edges: exactly 5000 dollars is allowed, a cent more isn't, and
 * an unknown rate never blocks an amount.
 */
import { cardCapWarning, exceedsCardCap } from './card.cap';

describe('the cap on card top-ups', () => {
  it.each([
    [5000, 1, false],
    [5000.01, 1, true],
    [3700, 1.3521, true],
    [3690, 1.3521, false],
    [9999, undefined, false],
  ])('is exceeded by %s at %s dollars each: %s', (amount, rate, expected) => {
    expect(exceedsCardCap(amount, rate)).toBe(expected);
  });

  it('is shown in the currency of the wallet', () => {
    expect(cardCapWarning(1, { currencyName: 'USD' })).toBe(
      'Please enter amount less than or equal to 5000 USD for top-up via card.',
    );
    expect(cardCapWarning(1.25, { currencyName: 'GBP' })).toContain('4000.00 GBP (5000 USD equivalent)');
    // A penny more would be refused.
    expect(cardCapWarning(1.35145, { currencyName: 'GBP' })).toContain('3699.72');
    // 5000 / 0.0067 is about 746268.66, which is rounded down to whole yen so the amount shown
    // stays within the cap.
    expect(cardCapWarning(0.0067, { currencyName: 'JPY', isDecimal: false })).toContain('746268 JPY');
  });
});

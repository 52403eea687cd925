/*
 * Checks which drafts turn into a request and which give undefined, then follows a saved alert
 * through draftOf and alertFrom.
 */
import { type AlertDraft, alertFrom, draftOf } from './alert.draft';

/**
 * GBP gets id 1 and EUR id 2, which the last test expects in its result.
 */
const [gbp, eur] = ['GBP', 'EUR'].map((currencyName, index) => ({ id: index + 1, currencyName }));
const draft: AlertDraft = { currencyFrom: gbp, currencyTo: eur, low: 9.5, high: 10.25, frequency: 'Daily' };

// Each row changes the valid draft just enough to test one rule. The row with equal currencies
// uses a copy, so it passes only if ids are compared.
it.each<[string, Partial<AlertDraft>, boolean]>([
  ['a range', {}, true],
  ['the same rate twice', { low: 1.2, high: 1.2 }, true],
  ['a low rate above the high one', { low: 1.3, high: 1.2 }, false],
  ['a rate of zero', { low: 0 }, false],
  ['no rate', { high: null }, false],
  ['an unreadable rate', { high: NaN }, false],
  ['the same currency on both sides', { currencyTo: { ...gbp } }, false],
  ['no currency', { currencyFrom: undefined }, false],
  ['no frequency', { frequency: null }, false],
])('decides whether an alert with %s can be sent', (_, fields, isReady) => {
  expect(!!alertFrom({ ...draft, ...fields })).toBe(isReady);
});

it('converts an older spelling of a frequency to the current one', () => {
  const alert = { id: 1, currencyFrom: gbp, currencyTo: eur, low: 1, high: 2, frequency: '6 month' };
  expect(alertFrom(draftOf(alert))).toEqual({
    currencyFromId: 1,
    currencyToId: 2,
    low: 1,
    high: 2,
    frequency: '6 months',
  });
});

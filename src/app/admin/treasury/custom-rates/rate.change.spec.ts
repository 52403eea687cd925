/*
 * Covers a change of exactly 5%, both up and down, and one just under it, plus a rate given as
 * text and an old rate of 0.
 */
import { changeText, isSafeLimitExceeded } from './rate.change';

describe('a changed rate', () => {
  it.each([
    [100, 95, true, '−5.00%'],
    [100, '105', true, '+5.00%'],
    [100, 95.01, false, '−4.99%'],
    [1.1, 1.155, true, '+5.00%'],
    [0, 1, true, ''],
    [0, 0, false, ''],
  ])('from %s to %s is large: %s', (before, after, isLarge, text) => {
    expect(isSafeLimitExceeded(before, after)).toBe(isLarge);
    expect(changeText(before, after)).toBe(text);
  });
});

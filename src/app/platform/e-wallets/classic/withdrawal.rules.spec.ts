/*
 * Runs withdrawalProblem over a table of purposes and amounts, comparing the exact message, or
 * undefined where nothing stops the withdrawal from being submitted.
 */
import { withdrawalProblem } from './withdrawal.rules';

describe('the rules of a withdrawal', () => {
  it.each([
    [null, '5', 'Please select purpose of withdrawal.'],
    [27, '', 'Please enter valid amount'],
    [27, '0.00', 'Please enter valid amount'],
    [27, 'abc', 'Please enter valid refund amount.'],
    [27, '-5', 'Please enter valid refund amount.'],
    [27, '1,250.50', undefined],
  ])('purpose %s, amount "%s": %s', (purpose, amount, expected) =>
    expect(withdrawalProblem(purpose, amount)).toBe(expected),
  );
});

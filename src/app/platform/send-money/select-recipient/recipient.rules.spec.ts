/*
 * Checks the plain functions that decide whether a payment can be sent and which ways to send it
 * are open. Both test tables work the same way: the result of a case is compared with the exact
 * message, or with a map of the kinds that have no obstacle.
 */
import { payoutProblem, transferProblem } from './payment.rules';
import { FX_BALANCE_OBSTACLE, recipientOptions } from './recipient.options';

const purpose = 27;

describe('rules for who receives money', () => {
  // The problems are computed while the table is built, so each row only compares two values. An
  // amount of '0.00' reads as zero and is reported before the check for negative amounts. 1,234.51
  // against a balance of 1234.50 is refused, while an equal amount passes.
  it.each([
    ['a purpose is missing', payoutProblem({ amount: 5 }), 'Please select purpose of withdrawal.'],
    ['the amount is zero', payoutProblem({ purpose, amount: '0.00' }), 'Please enter valid amount'],
    ['an amount is negative', payoutProblem({ purpose, amount: '-5' }), 'Please enter valid refund amount.'],
    ['a transfer has no purpose', transferProblem({ amount: 5 }), 'Please select a purpose of payment'],
    [
      'a transfer has a negative amount',
      transferProblem({ purpose, amount: -5 }),
      'Please enter valid transfer amount',
    ],
    [
      'a wallet is a cent short',
      transferProblem({ purpose, amount: '1,234.51', balance: '1234.50' }),
      'Wallet has insufficient balance',
    ],
    ['the balance is just enough', transferProblem({ purpose, amount: '1,234.50', balance: '1234.50' }), undefined],
  ])('report the right problem when %s', (_, problem, expected) => expect(problem).toBe(expected));

  // Disabled payouts close only the bank account, as the client's own wallet has no payment type
  // to check against the company's settings.
  it.each([
    [true, {}, ['MAKE_PAYMENT_TO_ACCOUNT'], { account: true, wallet: false }],
    [true, { walletOutDisabled: true }, ['WRITE_ALL'], { account: false, wallet: true }],
    [true, { bankOutDisabled: true }, ['WRITE_ALL'], { account: false, wallet: true }],
    [false, { blockB2BTransfer: true }, ['WRITE_ALL'], { account: true, business: false }],
    [false, {}, [], { account: false, business: false }],
  ])('order: %s, company: %j, user: %j', (isOrder, settings, permissions, expected) => {
    // Compares by substring, so 'WRITE_ALL' opens a way if one of the permission names for it
    // contains that text.
    const hasPermission = (names: readonly string[]) =>
      names.some((name) => permissions.some((permission) => name.includes(permission)));
    const options = recipientOptions(isOrder, { settings, hasPermission });
    expect(Object.fromEntries(options.map(({ kind, obstacle }) => [kind, !obstacle]))).toEqual(expected);
  });

  it('do not let an FX balance go to another business', () => {
    const [account, business] = recipientOptions(false, { isFromFxBalance: true, hasPermission: () => true });
    expect([account.obstacle, business.obstacle]).toEqual([undefined, FX_BALANCE_OBSTACLE]);
  });
});

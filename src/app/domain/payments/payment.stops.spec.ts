/*
 * Checks which kinds of payment are stopped by a client's settings, and how the reason is worded.
 * Each row of the table pairs a kind and its context with whether an obstacle is expected.
 */
import { type PaymentContext, type PaymentKind, paymentObstacle } from './payment.stops';

const [othersAccount, ownAccount] = [{ isSelfAccount: false }, { isSelfAccount: true }];
const blocked = { settings: { blockBeneficiary: true } };
const switchedOff = { settings: { blockB2BTransfer: true, walletOutDisabled: true } };

// A blocked beneficiary doesn't stop payments to the client's own account, and an approved
// recipient is still stopped. With no payee given, an account payment passes but a new recipient
// doesn't.
it.each<[PaymentKind, PaymentContext, boolean]>([
  ['toAccount', { ...blocked, payee: othersAccount }, true],
  ['toAccount', { ...blocked, payee: ownAccount }, false],
  ['fromWalletToAccount', { ...blocked, recipient: { ...othersAccount, adminVerified: 'approved' } }, true],
  ['toAccount', blocked, false],
  ['newRecipient', blocked, true],
  ['newRecipient', { ...blocked, payee: ownAccount }, false],
  ['byTrade', switchedOff, true],
  ['byAgreedTrade', switchedOff, false],
  ['byDeal', switchedOff, false],
])('a payment "%s" with %j is blocked: %s', (paymentKind, context, isBlocked) => {
  // The obstacle is a text, so the double negation reduces it to whether there is one.
  expect(!!paymentObstacle(paymentKind, context)).toBe(isBlocked);
});

it('words the reason for the client or for an operator', () => {
  expect(paymentObstacle('toBusiness', switchedOff)).toContain('your company');
  expect(paymentObstacle('toBusiness', { ...switchedOff, isForOperator: true })).toContain('this client');
});

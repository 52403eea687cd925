import { type Passage, type Road, paymentObstacle } from './payment.stops';

const [theirs, own] = [{ isSelfAccount: false }, { isSelfAccount: true }];
const blocked = { settings: { blockBeneficiary: true } };
const alone = { settings: { blockB2BTransfer: true, walletOutDisabled: true } };

it.each<[Road, Passage, boolean]>([
  ['toAccount', { ...blocked, payee: theirs }, true],
  ['toAccount', { ...blocked, payee: own }, false],
  ['fromWalletToAccount', { ...blocked, recipient: { ...theirs, adminVerified: 'approved' } }, true],
  ['toAccount', blocked, false],
  ['newRecipient', blocked, true],
  ['newRecipient', { ...blocked, payee: own }, false],
  ['byTrade', alone, true],
  ['byAgreedTrade', alone, false],
  ['byDeal', alone, false],
])('the road "%s" with %j is closed: %s', (road, money, isClosed) => {
  expect(!!paymentObstacle(road, money)).toBe(isClosed);
});

it('words the reason for the client or, at the desk, for an operator', () => {
  expect(paymentObstacle('toBusiness', alone)).toContain('your company');
  expect(paymentObstacle('toBusiness', { ...alone, isAtDesk: true })).toContain('this client');
});

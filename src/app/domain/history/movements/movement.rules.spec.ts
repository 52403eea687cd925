/*
 * Checks the rules that turn a movement's raw fields into the words, direction, reference and
 * currency shown for it. The first table runs four functions on the same movement, so that a
 * change to one kind shows up in all of its results. The later tests cover who is named as the
 * other party, and how conversions and deals without an order are titled.
 */
import type { Currency } from '@app/domain/currencies/currency';
import type { Order } from '@app/domain/orders/order';
import {
  currencyOf,
  directionOf,
  nameOf,
  nameOfKind,
  payerOrPayeeOf,
  partyOf,
  purposeOf,
  referenceOf,
} from './movement.rules';
import type { WalletMovement } from './wallet.movement';

const order = { reference: 'EN-7' } as WalletMovement['order'];
/**
 * A credited refund, which the rows below vary: an "FR-" transaction ID changes its purpose, and a
 * null `isCredited` turns it into an outgoing "Reverted".
 */
const refunded: WalletMovement = { status: 'refunded', mode: 'refund', isCredited: true };

// The `as never` modes stand for values outside the type: they get no direction and no reference,
// and a purpose only if there is a `walletId`. A credited `card_issuing` is still called
// "Withdrawal", because its name is fixed while its direction follows `isCredited`.
it.each<[WalletMovement, purpose: string, kind: string, direction: 'in' | 'out' | null, reference: string]>([
  [{ mode: 'wallet_topup', walletId: 7 }, 'Wallet Topup', 'Deposit', 'in', 'T-1'],
  [{ mode: 'wallet_topup' }, '', 'Deposit', 'in', 'T-1'],
  [{ mode: 'card_to_wallet' }, 'Topup Via Card', 'Deposit', 'in', 'T-1'],
  [{ mode: 'escrow_to_user', walletId: 7 }, 'Wallet Withdrawal', 'Deposit', 'in', ''],
  [{ mode: 'user_to_escrow', orderId: 7, order }, 'Paid for Order', 'Withdrawal', 'out', 'EN-7'],
  [{ mode: 'wallet_to_wallet', status: 'refunded', isCredited: true }, 'Wallet To Wallet', 'Deposit', 'in', 'T-1'],
  [{ ...refunded, transactionID: 'FR-1' }, 'Transaction Reviewed', 'Deposit', 'in', 'FR-1'],
  [refunded, 'Refund', 'Deposit', 'in', 'T-1'],
  [{ ...refunded, isCredited: null }, 'Reverted', 'Withdrawal', 'out', 'T-1'],
  [{ mode: 'freeze', isCredited: true }, 'Your account is being reviewed', '', 'in', 'T-1'],
  [{ mode: 'card_issuing', isCredited: true }, 'Card Issuing', 'Withdrawal', 'in', 'T-1'],
  [{ mode: 'admin-initiated', comment: 'Goodwill' }, 'Goodwill', 'Manual', 'out', 'T-1'],
  [{ mode: 'tomorrow' as never }, '', '', null, ''],
  [{ mode: 'crypto_to_wallet' as never, walletId: 7 }, 'Crypto To Wallet', '', null, ''],
])('describes %o', (fields, purpose, kind, direction, reference) => {
  // The default ID comes first, so a row can override it, as "FR-1" does. An expected reference
  // other than "T-1" therefore shows that the rule ignored or replaced the ID.
  const movement = { transactionID: 'T-1', ...fields };
  expect([purposeOf(movement), nameOfKind(movement), directionOf(movement), referenceOf(movement)]).toEqual([
    purpose,
    kind,
    direction,
    reference,
  ]);
});

it('names the other party if there is one', () => {
  expect(payerOrPayeeOf({ mode: 'wallet_to_account', counterParty: { name: 'Oakline' } })).toBe('Oakline');
  expect(payerOrPayeeOf({ mode: 'wallet_to_account', counterParty: { name: 'NA' } })).toBe('');
  expect(payerOrPayeeOf({ mode: 'wallet_deduction', counterParty: { name: 'Oakline' } })).toBe('');
  const transfer: WalletMovement = { mode: 'wallet_to_wallet', counterParty: { name: 'Oakline' } };
  // A transfer between wallets is where the two functions differ: only `partyOf` names the other
  // business.
  expect([payerOrPayeeOf(transfer), partyOf(transfer)]).toEqual(['', 'Oakline']);
  expect(partyOf({ ...transfer, counterParty: { name: 'NA' } })).toBe('');
  expect(partyOf(transfer, 'Oakline')).toBe('');
  const orderDetail = {
    reference: 'EN-7',
    currencyFrom: {},
    currencyTo: {},
    accountTo: { bankName: 'Alder' },
  } as Order;
  // The order has both currencies and a payee's bank, yet `conversionOf` skips refunds. The title
  // therefore stays "Refund", and the note comes from the transaction ID.
  const refund = { ...refunded, transactionID: 'EN-7', counterParty: { name: 'NA', orderDetail } };
  expect(nameOf(refund)).toEqual({ title: 'Refund', note: 'EN-7' });
});

it.each<[WalletMovement['mode'], string]>([
  ['user_to_escrow', 'GBP'],
  ['escrow_to_user', 'EUR'],
])('calls a %s movement of a deal "Conversion"', (mode, currencyName) => {
  // Neither an `orderId` nor an order detail is set, which is what makes `dealOf` return "OTC-5".
  // Without an order, the currency comes from the wallet in both directions.
  const movement = { mode, walletId: 7, transactionID: 'OTC-5', wallet: { currency: { currencyName } as Currency } };
  expect([nameOf(movement), currencyOf(movement)]).toEqual([{ title: 'Conversion', note: 'OTC-5' }, currencyName]);
});

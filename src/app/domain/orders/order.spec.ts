/*
 * Checks which account `recipientAccountOf` picks, depending on the payout state, the accounts
 * present and delivery to a wallet.
 */
import type { Recipient } from '@app/domain/wallets/recipient';
import { type Order, recipientAccountOf } from './order';

/**
 * Both have ID 7 and differ only in name, so `toBe` proves which object was returned; comparing
 * IDs couldn't.
 */
const [depositAccount, accountTo] = ['Current name', 'Name at payout'].map(
  (representativeName) => ({ id: 7, representativeName }) as Recipient,
);

it.each<[string, Partial<Order>, Recipient | undefined]>([
  [
    'the selected account',
    { depositAccount, accountTo, transactionState: 'inward_remittance_confirmed' },
    depositAccount,
  ],
  [
    'the account that was paid',
    { depositAccount, accountTo, transactionState: 'outward_remittance_complete' },
    accountTo,
  ],
  ['whichever the order contains', { depositAccount: null, accountTo }, accountTo],
  ['no account, but a wallet', { depositAccount, accountTo, deliverToWallet: true }, undefined],
])('an order’s money goes to %s', (_, order, expected) => expect(recipientAccountOf(order)).toBe(expected));

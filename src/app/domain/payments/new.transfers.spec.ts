/*
 * Checks that a lost payment is recognised by comparing two readings of the transfer list. A stub
 * serves the list, and all rows share the type, wallet and amount of the filter, so they differ
 * just by ID and recipient.
 */
import { of } from 'rxjs';

import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { newTransfers } from './new.transfers';

const filter = { type: 'wallet_to_account', walletId: 701, amount: 1250.5, to: [902] } as const;
/**
 * The amount is formatted text, while the filter holds a number. Without an account ID, the row
 * names no recipient.
 */
const transfer = (id: number, accountId?: number) =>
  ({
    id,
    type: 'wallet_to_account',
    walletId: 701,
    amount: '1,250.50',
    account: accountId && { id: accountId },
  }) as unknown as TransferRequest;

/** IDs of the transfers found after a payment was sent, if the list contained one payment before. */
async function foundAfter(...added: TransferRequest[]): Promise<number[]> {
  const items = [transfer(1, 902)];
  const readNewTransfers = newTransfers({ getRequestsByUser: () => of({ items }) } as never, filter);
  await readNewTransfers();
  // The stub hands out this same array, so the second reading sees the added rows.
  items.unshift(...added);
  return (await readNewTransfers()).map(({ id }) => id);
}

it('finds a payment whose response was lost only among new payments to the same recipient', async () => {
  expect(await foundAfter(transfer(2, 903))).toEqual([]);
  // Transfer 1 was there before and 2 went to account 903, which leaves 3.
  expect(await foundAfter(transfer(2, 903), transfer(3, 902))).toEqual([3]);
});

it('fails if the list names no recipient', async () => {
  await expect(foundAfter(transfer(2))).rejects.toThrow('The listed transfer doesn’t name its recipient.');
});

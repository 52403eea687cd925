/*
 * Checks the title and direction that displayOf gives a transfer, including a type without a
 * display name, whose title is then made from the type itself.
 */
import type { THItem } from '@app/domain/history/unified.history';
import { displayOf } from './history.rows';

it.each([
  ['wallet_to_account', 'Transfer out', { title: 'Transfer out', direction: 'out' }],
  ['iban_to_wallet', 'Pay in', { title: 'Pay in', direction: 'in' }],
  // The back end may use a type that isn't known here.
  ['wallet_to_crypto', '', { title: 'Wallet To Crypto', direction: null }],
])('shows a transfer of type "%s" with its name and direction', (type, displayType, expected) => {
  const row = { type, displayType, senderName: 'Not available yet', getAPIItem: () => ({}) };
  // toMatchObject compares just the listed fields, so icon and note aren't covered here.
  expect(displayOf(row as unknown as THItem, 501)).toMatchObject(expected);
});

/*
 * Checks how the type, state and extra fields of a transfer request determine its step, its
 * progress and the sentence shown for it. The tables pair small sample requests with the expected
 * results, and a last test covers the date of a recorded transfer and the recipient.
 */
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { inwardTransferStatus, progress, recipientType, statusNumber } from './fund.request';

/**
 * The amount contains a comma, while the texts expect 1500.00, so it has to be parsed before it's
 * formatted.
 */
const request = (type: string, state: string, fields: object = {}) =>
  ({ type, state, amount: '1,500', currency: { currencyName: 'EUR' }, ...fields }) as TransferRequest;

describe('a request to move money', () => {
  it.each([
    ['account_to_wallet', 'requested', {}, 1, 50],
    ['account_to_wallet', 'requested', { transaction: {} }, 2, 100],
    ['account_to_wallet', 'disputed', {}, 2, 100],
    ['account_to_wallet', 'completed', {}, 3, 100],
    ['card_to_wallet', 'disputed', {}, 1, 50],
    ['card_to_wallet', 'completed', {}, 3, 100],
    ['wallet_to_account', 'requested', {}, 1, 100],
    ['wallet_to_wallet', 'completed', {}, 2, 100],
  ])('%s, %s %o: step %s, %s per cent', (type, state, fields, step, percent) => {
    const fundRequest = request(type, state, fields);
    // Step and percentage don't rise together: an account transfer reaches 100 at step 2, once it
    // has a transaction, and stays there at step 3.
    expect([statusNumber(fundRequest), progress(fundRequest)]).toEqual([step, percent]);
  });

  // The archived request gets its warning although its state is still `requested`.
  it.each([
    ['wallet_topup', 'completed', {}, 'Lumra has transferred 1500.00 EUR to your wallet.'],
    ['wallet_to_wallet', 'completed', {}, 'You have transferred 1500.00 EUR from your wallet.'],
    ['card_to_wallet', 'completed', {}, 'Lumra confirms receipt of 1500.00 EUR.'],
    ['card_to_wallet', 'disputed', {}, 'Lumra is not able to verify the request.'],
    ['account_to_wallet', 'requested', { archive: true }, 'Please don’t send money for it.'],
  ])('%s, %s: %o reads "%s"', (type, state, fields, text) =>
    expect(inwardTransferStatus(request(type, state, fields)).text).toContain(text),
  );

  it('shows when a recorded transfer was made, and who receives the money', () => {
    // 10:00 UTC falls on 5 March in time zones from UTC−10 to UTC+13, so the local date in the
    // pattern holds there.
    const transaction = { createdAt: '2026-03-05T10:00:00Z' };
    const { text } = inwardTransferStatus(request('account_to_wallet', 'completed', { transaction }));
    expect(text).toMatch(/^As on \w{3} Mar 05 2026 .*GMT.*, Lumra confirms receipt of 1500.00 EUR.$/);
    expect(['wallet_deduction', 'card_to_wallet'].map((type) => recipientType(request(type, 'completed')))).toEqual([
      'Lumra',
      'Account',
    ]);
  });
});

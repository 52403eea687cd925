/*
 * Checks the wallet rules against small hand-built wallets and company settings: which accounts
 * can be linked or closed, which one is shown, and which partners are offered.
 */
import type { CompanySettings } from '@app/core/session/user.record';
import { type Wallet, WalletType } from '@app/domain/wallets/wallet';
import { accountOfMode, closableAccountModes, canLinkAccount, partnersFor } from './wallet.rules';

/**
 * Builds a wallet from a space-separated list of modes, with each account's position as its ID.
 * Splitting an empty string yields one empty entry, which the filter drops, so '' means no
 * accounts.
 */
const wallet = (modes: string, currencyName = 'GBP', type = WalletType.STANDARD) =>
  ({
    type,
    currency: { currencyName },
    walletAccounts: modes
      .split(' ')
      .filter(Boolean)
      .map((accountMode, id) => ({ virtualAccount: { id, accountMode } })),
  }) as unknown as Wallet;

// Two accounts of one mode count as a single kind, so another can still be linked and the closable
// entry is `undefined`.
it.each([
  [wallet(''), true, []],
  [wallet('', 'NGN'), true, []],
  [wallet('', 'KES'), false, []],
  [wallet('', 'GBP', WalletType.FX_BALANCE), false, []],
  [wallet('LOCAL LOCAL'), true, [undefined]],
  [wallet('LOCAL INTERNATIONAL'), false, ['LOCAL', 'INTERNATIONAL']],
])('knows which bank accounts can be linked and closed, %#', (testWallet, isLinkable, modes) => {
  expect(canLinkAccount(testWallet)).toBe(isLinkable);
  expect(closableAccountModes(testWallet)).toEqual(modes);
});

it('finds the account that is shown, which is the one to close', () => {
  const testWallet = wallet('INTERNATIONAL LOCAL LOCAL');
  expect(accountOfMode(testWallet, 'LOCAL')?.virtualAccount.id).toBe(1);
  expect(accountOfMode(testWallet)?.virtualAccount.id).toBe(0);
});

it('ignores closed accounts', () => {
  const testWallet = wallet('LOCAL INTERNATIONAL LOCAL');
  // These are the wallet's own account objects, so setting a status below changes `testWallet`
  // itself.
  const [first, , second] = testWallet.walletAccounts!.map(({ virtualAccount }) => virtualAccount);
  first.status = 'CLOSED';
  expect(accountOfMode(testWallet, 'LOCAL')?.virtualAccount.id).toBe(2);
  second.status = 'CLOSED';
  expect([
    canLinkAccount(testWallet),
    closableAccountModes(testWallet),
    accountOfMode(testWallet)?.virtualAccount.id,
  ]).toEqual([true, [undefined], 1]);
});

/**
 * With both flags on, GBP shows the order of the partners, and SGD shows that one without the
 * currency is left out.
 */
const bothPartners = { eligibleForBankingCircle: true, eligibleForClearbankMCCY: true };
it.each<[CompanySettings | undefined, string, string[]]>([
  [bothPartners, 'GBP', ['Bankingcircle', 'Clearbank']],
  [bothPartners, 'SGD', ['Bankingcircle']],
  [bothPartners, 'NGN', []],
  [{ eligibleForCFSB: true }, 'USD', ['CFSB']],
  [{ eligibleForCFSB: true }, 'EUR', []],
  [{ eligibleForProvidus: true }, 'NGN', ['Providus']],
  [undefined, 'GBP', []],
])('offers the partners for %o in %s', (settings, currency, partners) => {
  expect(partnersFor(settings, currency)).toEqual(partners);
});

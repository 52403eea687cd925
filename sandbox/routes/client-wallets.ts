/*
 * Books operators' corrections and inbound payments on client wallets, and opens virtual bank
 * accounts. Both booking routes find the wallet, check the amount against its currency and then
 * call book, which moves the money and hands back a fresh reference. Opening an account moves no
 * money: it finds the client's wallet in the wanted currency and attaches the account to it.
 * Checks come before changes throughout, so a refused call leaves the wallet as it was.
 */
import { Hono } from 'hono';

import { endpoints } from '../../src/app/core/requests/endpoints';
import type { BankAccount, Wallet } from '../../src/app/domain/wallets/wallet';
import { agreedOperatorEndpoints } from '../../src/app/core/requests/operator.endpoints';
import type { World } from '../world';
import { demandNewPayment } from '../world/allowed';
import { clearbankIban } from '../world/banks';
import { demandAmount, moveMoney, newReference } from '../world/ledger';
import { refuse } from '../refuse';
import { type WithCaller, companyFor, walletOf } from './caller';

const { clientWallets } = endpoints;

/** What operators do with a client's wallets and bank accounts. */
export function clientWalletRoutes(world: World) {
  // The sign of amount gives the direction: positive adds to the wallet, negative takes from it.
  // Callers check the amount first, as this helper does not.
  const book = (wallet: Wallet, amount: number, label: string) => {
    const reference = newReference('MT');
    moveMoney(world, wallet, amount, { reference, type: 'admin-initiated', label });
    return reference;
  };
  return new Hono<WithCaller>()
    .post(clientWallets.transactions, async (c) => {
      const wallet = walletOf(world, c, c.req.param('walletId'));
      const { actionType, actionableAmount, comment } = await c.req.json();
      // Checks the amount as entered, before a sign is put on it.
      demandAmount(actionableAmount, wallet.currency);
      // Any actionType other than credit is booked as a debit, so 25 becomes -25.
      book(wallet, actionType === 'credit' ? actionableAmount : -actionableAmount, comment);
      return c.json({ wallet }, 201);
    })
    .post(clientWallets.inboundPayments, async (c) => {
      const wallet = walletOf(world, c, c.req.param('walletId'));
      const { amount, comment, vendorTransactionId } = await c.req.json();
      demandAmount(amount, wallet.currency);
      // Has to pass before the booking, so that a refused transaction id moves no money.
      demandNewPayment(world, vendorTransactionId);
      // The message is the new booking reference, not a text for the user.
      return c.json({ message: book(wallet, amount, comment) }, 201);
    })
    .post(agreedOperatorEndpoints.clients.bankAccounts, async (c) => {
      const request = await c.req.json();
      // The provider and currency have defaults, ClearBank and GBP. The account name has none.
      const { newAccountName: name, virtualAccountProvider: provider = 'ClearBank' } = request;
      const { virtualAccountCurrency = 'GBP' } = request;
      const companyId = companyFor(world, c, c.req.param('userId'));
      // The company and the currency must both match, so an account is not attached to a wallet in
      // another currency.
      const wallet = world.money.wallets.find(
        (candidate) => candidate.companyId === companyId && candidate.currency.currencyName === virtualAccountCurrency,
      );
      if (!wallet) return refuse(400, `This client has no wallet in ${virtualAccountCurrency}.`);
      // Counts the accounts of all wallets, not just this client's, and takes wallets without a
      // list as empty. With three accounts in the world, the new id is 6003.
      const id = 6000 + world.money.wallets.flatMap(({ walletAccounts = [] }) => walletAccounts).length;
      // The id is also part of the number given to clearbankIban: 6003 makes 04060520600300, which
      // is 14 digits as long as the id has four.
      const virtualAccount = {
        id,
        name,
        provider,
        accountMode: 'INTERNATIONAL',
        iban: clearbankIban(`04060520${id}00`),
      } as const;
      // A new array replaces the old one, which also covers a wallet that had no accounts.
      wallet.walletAccounts = [...(wallet.walletAccounts ?? []), { virtualAccount }];
      const { currency, currencyId } = wallet;
      // The wallet stores the account nested under virtualAccount, while the answer is flat and
      // adds the currency and a reference such as BA-6003.
      const account: BankAccount = { ...virtualAccount, accountReference: `BA-${id}`, currency, currencyId };
      return c.json({ account }, 201);
    });
}

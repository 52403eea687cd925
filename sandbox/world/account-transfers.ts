/*
 * Handles money that leaves a client's bank account, either to a recipient or into one of the
 * client's wallets. `withdraw` checks the request and then files it twice under one id: as the
 * client's transfer and as the withdrawal that operators work on. `clientWithdrawals` joins the
 * two again by that id and translates the operators' state into the one clients see.
 * `moveIntoWallet` needs no such wait: it books both sides in the ledger and completes the request
 * at once.
 */
import type { WithdrawalState } from '../../src/app/domain/banks/bank-request-card/withdrawal.actions';
import type { UserRecord } from '../../src/app/core/session/user.record';
import { isAccountOpen } from '../../src/app/domain/wallets/account.status';
import type { TransferRequest, TransferState } from '../../src/app/domain/wallets/transfer.request';
import type { BankAccountTransfer, FundRequest } from '../../src/app/domain/wallets/wallet.payments';

import { byId } from '../routes/paged';
import { refuse } from '../refuse';
import { availableCents, cents, moveMoney, newReference } from './ledger';
import { walletOfAccount } from './locks';
import { demandPaymentAllowed } from './stops';
import type { World } from '.';

/** What clients see of a withdrawal's state. */
const transferStates: Record<WithdrawalState, TransferState> = {
  requested: 'requested',
  hold: 'requested',
  processing: 'requested',
  disputed: 'disputed',
  completed: 'completed',
  rejected: 'refunded',
};

const ownerOf = ({ people }: World, companyId: number | undefined) =>
  people.find(({ record }) => record.companyId === companyId)?.record;

/**
 * Pays out of a client's bank account. The request waits for operators, and its amount is locked in the account.
 * Operators may also withdraw to one of the platform's own accounts.
 */
export function withdraw(world: World, requester: UserRecord, request: BankAccountTransfer): { id: number } {
  const { money, partners } = world;
  const { amount, accountId } = request;
  const wallet = walletOfAccount(world, accountId) ?? refuse(404, 'There is no such account.');
  const { virtualAccount } = wallet.walletAccounts!.find(
    (account) => `${account.virtualAccount.id}` === `${accountId}`,
  )!;
  if (!isAccountOpen(virtualAccount)) refuse(409, 'This account is closed.');
  const recipient = byId(money.recipients, request.recipient);
  // The recipient may belong to the account's owner or to the requester's company. The second case
  // is what lets operators withdraw to the platform's accounts.
  if (!recipient || ![wallet.companyId, requester.companyId].includes(recipient.companyId))
    refuse(400, 'Choose a recipient.');
  const isOwnWallet = wallet.companyId === requester.companyId;
  demandPaymentAllowed(world, isOwnWallet ? 'toAccount' : 'byOperator', wallet.companyId, { recipient });
  // Compared in cents, and an amount equal to what is available still passes.
  if (cents(amount) > availableCents(world, wallet)) refuse(409, 'There is not enough money on this account.');
  // Counted before the insertion below: the first transfer gets 90001, the third 90003. Ids stay
  // unique as long as transfers aren't removed from the list.
  const id = 90_001 + money.accountTransfers.length;
  money.accountTransfers.unshift({ ...request, id, createdAt: new Date().toISOString() });
  partners.withdrawals.unshift({
    id,
    amount,
    state: 'requested',
    reference: newReference('WR'),
    currency: wallet.currency,
    audits: [],
    account: { ...virtualAccount, userRecord: ownerOf(world, wallet.companyId) },
    recipient,
  });
  return { id };
}

/** Withdrawals from clients' bank accounts in the form of transfer requests, to be listed with all others. */
export function clientWithdrawals(world: World): TransferRequest[] {
  return world.money.accountTransfers.flatMap(({ id, accountId, amount, createdAt }) => {
    const [withdrawal, wallet] = [byId(world.partners.withdrawals, id), walletOfAccount(world, accountId)];
    // A transfer is left out unless both its withdrawal and its wallet are found.
    if (!withdrawal || !wallet) return [];
    const { companyId, currency } = wallet;
    const userRecord = ownerOf(world, companyId);
    return {
      id,
      reference: withdrawal.reference!,
      type: 'wallet_to_account',
      state: transferStates[withdrawal.state!],
      amount,
      createdAt,
      currency,
      currencyId: currency.id,
      companyId,
      userRecord,
      account: withdrawal.recipient,
      walletId: wallet.id,
      wallet: { ...wallet, userRecord },
    };
  });
}

/** Money moves between a client's own accounts without an operator. */
export function moveIntoWallet(world: World, request: TransferRequest, { accountId }: FundRequest): void {
  const source = walletOfAccount(world, accountId) ?? refuse(404, 'There is no such account.');
  const { reference, type, wallet, amount } = request;
  // Has to come before the bookings, which would otherwise take the amount out of a wallet and put
  // it back into the same one.
  if (source.id === wallet!.id) refuse(409, 'The money on this account is in this wallet already.');
  moveMoney(world, source, -Number(amount), { reference, type: 'between_wallets' });
  moveMoney(world, byId(world.money.wallets, wallet!.id)!, Number(amount), { reference, type });
  // Changes the caller's request object itself, and only after both bookings have gone through.
  Object.assign(request, { state: 'completed', transaction: { amount, createdAt: request.createdAt } });
}

import { isOpenTrade } from '../../src/app/domain/marketplace/turn.rules';
import type { Order } from '../../src/app/domain/orders/order';
import { EAdminActionEntity, EFreezeLevel, EUserAction } from '../../src/app/domain/people/admin.action.request';

import type { PlacedOffer } from './marketplace';
import type { World } from '.';

/** An amount in cents that is locked in a wallet, such as while a trade, bid or payment is open. */
interface Lock {
  walletId: number;
  reference: string;
  amount: number;
  reason: string;
  createdAt: string;
}

/** The percentages of a trade and of a bid that are locked. A client's own rule takes precedence over the currency's. */
export function lockPercents(world: World, companyId: number | undefined, { id }: { id: number }) {
  const rule = world.lockInRules.find(
    (rule) => rule.companyId === companyId && `${rule.currencyId}` === `${id}` && rule.status === 'active',
  );
  const currency = world.money.currencies.find((currency) => currency.id === id);
  return {
    tradeLockedPercent: rule?.tradeLockedPercent ?? Number(currency?.tradeLockedPercent ?? 0),
    offerLockedPercent: rule?.offerLockedPercent ?? Number(currency?.offerLockedPercent ?? 0),
  };
}

/** A company's default wallet in a currency, otherwise another one. An archived one is the last resort. */
export function walletInCurrency(world: World, companyId: number | undefined, currencyId: number) {
  const companyWallets = world.money.wallets.filter(
    (wallet) => wallet.companyId === companyId && wallet.currencyId === currencyId,
  );
  return (
    companyWallets.find(({ isDefault }) => isDefault) ??
    companyWallets.find(({ isArchived }) => !isArchived) ??
    companyWallets[0]
  );
}

/** The wallet that holds the money of a client's bank account. */
export const walletOfAccount = ({ money }: Pick<World, 'money'>, accountId: number | string | undefined) =>
  money.wallets.find(({ walletAccounts }) =>
    walletAccounts?.some(({ virtualAccount }) => `${virtualAccount.id}` === `${accountId}`),
  );

const percentInCents = (amount: number | string | undefined, percent: number) => Math.round(Number(amount) * percent);

export const lockOfTrade = (
  world: World,
  order: Pick<Order, 'pendingExchangeLaterAmountFrom' | 'currencyFrom' | 'companyId'>,
) =>
  percentInCents(
    order.pendingExchangeLaterAmountFrom,
    lockPercents(world, order.companyId, order.currencyFrom).tradeLockedPercent,
  );
export const lockOfBid = (
  world: World,
  { amount, companyId }: Pick<PlacedOffer, 'amount' | 'companyId'>,
  order: Order,
) => percentInCents(amount, lockPercents(world, companyId, order.currencyTo).offerLockedPercent);

/** Calculated from what is open now, so no lock can be left over. */
export function locks(world: World): Lock[] {
  const trades = world.money.orders.filter(isOpenTrade);
  const createLock = (lock: Omit<Lock, 'walletId'>, companyId: number | undefined, currencyId: number): Lock[] => {
    const wallet = walletInCurrency(world, companyId, currencyId);
    return wallet && lock.amount ? [{ ...lock, walletId: wallet.id }] : [];
  };
  const marketplaceLocks = trades.flatMap((order) => {
    const { reference, createdAt, companyId, currencyFrom, currencyTo } = order;
    const bids = world.offers.filter((bid) => bid.destinationOrderId === order.id && bid.state === 'offered');
    return [
      ...createLock(
        { reference, createdAt, amount: lockOfTrade(world, order), reason: 'Open trade' },
        companyId,
        currencyFrom.id,
      ),
      ...bids.flatMap((bid) => {
        const lock = { reference: `${reference} + ${bid.reference}`, createdAt: bid.updatedAt!, reason: 'Open bid' };
        return createLock({ ...lock, amount: lockOfBid(world, bid, order) }, bid.companyId, currencyTo.id);
      }),
    ];
  });
  const otherLocks = [...marketplaceLocks, ...withdrawalLocks(world)];
  return [...otherLocks, ...freezeLocks(world, otherLocks)];
}

/** Payouts from bank accounts, until operators have sent or refused them. */
function withdrawalLocks(world: World): Lock[] {
  return world.money.accountTransfers.flatMap(({ id, accountId, amount, createdAt }) => {
    const request = world.partners.withdrawals.find((request) => request.id === id);
    const wallet = walletOfAccount(world, accountId);
    if (!wallet || !['requested', 'disputed', 'hold'].includes(`${request?.state}`)) return [];
    const lock = { reference: request!.reference!, createdAt, reason: 'Payment in progress' };
    return [{ ...lock, walletId: wallet.id, amount: Math.round(Number(amount) * 100) }];
  });
}

const activeFreezes = ({ adminActions }: World) =>
  adminActions.filter(
    ({ action, state, entity }) => action === EUserAction.FREEZE && state && entity === EAdminActionEntity.WALLET,
  );

/** The frozen amount that has to stay in a wallet, in cents. `Infinity` if the whole wallet is frozen. */
export function frozenCents(world: World, walletId: number): number {
  const walletFreezes = activeFreezes(world).filter(({ entityReference }) => `${entityReference}` === `${walletId}`);
  return walletFreezes.reduce(
    (sum, { actionLabel, amount }) =>
      sum + (actionLabel === EFreezeLevel.WALLET_FREEZE ? Infinity : Math.round(Number(amount ?? 0) * 100)),
    0,
  );
}

/** Locks for operators' freezes: up to an amount, or all that a wallet has. */
function freezeLocks(world: World, otherLocks: Lock[]): Lock[] {
  const frozen: Lock[] = [];
  for (const { entityReference, actionLabel, amount = 0, createdAt, withdrawalReference } of activeFreezes(world)) {
    const wallet = world.money.wallets.find(({ id }) => `${id}` === `${entityReference}`);
    if (!wallet) continue;
    // No cent is locked twice.
    const alreadyLocked = [...otherLocks, ...frozen].reduce(
      (sum, lock) => sum + (lock.walletId === wallet.id ? lock.amount : 0),
      0,
    );
    const unlocked = Math.max(0, Math.round(Number(wallet.balance) * 100) - alreadyLocked);
    const isWholeWallet = actionLabel === EFreezeLevel.WALLET_FREEZE;
    const lock = { walletId: wallet.id, reference: withdrawalReference!, createdAt, reason: 'Under review' };
    frozen.push({ ...lock, amount: isWholeWallet ? unlocked : Math.min(unlocked, Math.round(Number(amount) * 100)) });
  }
  return frozen;
}

export function lockedCents(world: World, walletId: number): number {
  return locks(world)
    .filter((lock) => lock.walletId === walletId)
    .reduce((sum, { amount }) => sum + amount, 0);
}

import { round } from '../../src/app/core/format/amount';
import { type Currency, decimalsOf } from '../../src/app/domain/currencies/currency';
import type { Road } from '../../src/app/domain/payments/payment.stops';
import type { Wallet } from '../../src/app/domain/wallets/wallet';
import { refuse } from '../refuse';

import { frozenIn, lockedIn, usualWallet } from './locks';
import type { LedgerEntry, Money } from './money';
import { demandRoad } from './stops';
import type { World } from '.';

export const cents = (amount: string | number | undefined) => Math.round(round(Number(amount)) * 100);
const text = (amount: number) => (amount / 100).toFixed(2);

type Amount = string | number | null | undefined;

/** Refuses typed amounts that their currency does not have. What is worked out from others may be more exact. */
export function demandDecimals(currency: Currency | undefined, ...amounts: Amount[]): void {
  const decimals = decimalsOf(currency);
  if (amounts.map((amount) => Number(amount ?? 0)).some((amount) => round(amount, decimals) !== amount))
    refuse(
      400,
      `Amounts in ${currency?.currencyName} have ${decimals ? `${decimals} decimals at most` : 'no decimals'}.`,
    );
}

export function demandAmount(amount: Amount, currency: Currency | undefined): void {
  if (!(Number(amount) > 0)) refuse(400, 'Enter more than 0.');
  demandDecimals(currency, amount);
}

export const currencyNamed = ({ currencies }: Pick<Money, 'currencies'>, code: string | null | undefined) =>
  currencies.find(({ currencyName }) => currencyName === code);

/** What of a wallet is not held back, in cents. */
export function available(world: World, wallet: Wallet): number {
  return cents(wallet.balance) - lockedIn(world, wallet.id);
}

/** By which a company's bank accounts are known. */
export function bankNumbers({ money }: World, companyId?: number): unknown[] {
  return money.wallets
    .filter((wallet) => wallet.companyId === companyId)
    .flatMap(({ walletAccounts = [] }) =>
      walletAccounts.map(({ virtualAccount: { iban, accountNumber } }) => [iban, accountNumber]),
    );
}

/** What arrives for an archived wallet goes into another one of its currency. The last one opens again. */
function receiving(world: World, wallet: Wallet): Wallet {
  if (!wallet.isArchived) return wallet;
  const open = usualWallet(world, wallet.companyId, wallet.currencyId!) ?? wallet;
  return open.isArchived ? Object.assign(open, { isArchived: false, isDefault: true }) : open;
}

/** On which road money leaves that is written down so. */
const roadOf = {
  wallet_to_account: 'fromWalletToAccount',
  wallet_to_wallet: 'toBusiness',
  between_wallets: 'betweenOwnWallets',
  conversion: 'betweenOwnWallets',
  card_withdrawal: 'byCard',
  card_issuing: 'byCard',
  wallet_deduction: 'byOperator',
  wallet_topup: 'byOperator',
  freeze: 'byOperator',
  account_to_wallet: 'byOperator',
  bank_account_to_wallet: 'byOperator',
  iban_to_wallet: 'byOperator',
  card_to_wallet: 'byOperator',
  pay_by_link_to_wallet: 'byOperator',
  'admin-initiated': 'byOperator',
} satisfies Record<LedgerEntry['type'], Road>;

/** Refuses what may not leave a wallet. No cent of what is frozen does, whoever takes it. */
export function demandExit(world: World, wallet: Wallet, amount: number, road: Road): void {
  const [frozen, left] = [frozenIn(world, wallet.id), cents(wallet.balance) - cents(amount)];
  demandRoad(world, road, wallet.companyId, { isFrozen: !!frozen && left < frozen });
}

/** Moves money into a wallet, or out of it when the amount is negative, and writes it down. */
export function move(
  world: World,
  named: Wallet,
  amount: number,
  entry: Pick<LedgerEntry, 'reference' | 'type' | 'counterparty' | 'label'>,
  /** Where it leaves in another way than its type says. Forced, it may overdraw the wallet, but not pass a freeze. */
  { road = roadOf[entry.type], isForced = false }: { road?: Road; isForced?: boolean } = {},
) {
  if (!cents(amount)) refuse(400, 'Enter more than 0.');
  const wallet = amount > 0 ? receiving(world, named) : named;
  if (amount < 0) {
    demandExit(world, wallet, -amount, road);
    if (!isForced && -cents(amount) > available(world, wallet))
      refuse(400, `This wallet has ${text(available(world, wallet))} ${wallet.currency.currencyName} available.`);
  }
  wallet.balance = wallet.ledgerBalance = text(cents(wallet.balance) + cents(amount));
  world.money.ledger.unshift({
    ...entry,
    id: Date.now() + world.money.ledger.length,
    walletId: wallet.id,
    companyId: wallet.companyId,
    amount: text(cents(amount)),
    balance: wallet.balance,
    currencyName: wallet.currency.currencyName,
    createdAt: new Date().toISOString(),
  });
}

let last = 40_000;
/** A reference that nothing else has. */
export const newReference = (kind: string) => `${kind}-${++last}`;

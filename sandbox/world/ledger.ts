import { round } from '../../src/app/core/format/amount';
import { type Currency, decimalsOf } from '../../src/app/domain/currencies/currency';
import type { PaymentKind } from '../../src/app/domain/payments/payment.stops';
import type { Wallet } from '../../src/app/domain/wallets/wallet';
import { refuse } from '../refuse';

import { frozenCents, lockedCents, walletInCurrency } from './locks';
import type { LedgerEntry, Money } from './money';
import { demandPaymentAllowed } from './stops';
import type { World } from '.';

export const cents = (amount: string | number | undefined) => Math.round(round(Number(amount)) * 100);
const centsText = (amount: number) => (amount / 100).toFixed(2);

type Amount = string | number | null | undefined;

/** Refuses typed amounts with more decimals than their currency has. Calculated amounts may be more precise. */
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

/** The part of a wallet's balance that isn't locked, in cents. */
export function availableCents(world: World, wallet: Wallet): number {
  return cents(wallet.balance) - lockedCents(world, wallet.id);
}

/** The IBANs and account numbers of a company. */
export function bankNumbers({ money }: World, companyId?: number): unknown[] {
  return money.wallets
    .filter((wallet) => wallet.companyId === companyId)
    .flatMap(({ walletAccounts = [] }) =>
      walletAccounts.map(({ virtualAccount: { iban, accountNumber } }) => [iban, accountNumber]),
    );
}

/** Money for an archived wallet goes to another one in the same currency. If all are archived, one is reopened. */
function unarchivedWallet(world: World, wallet: Wallet): Wallet {
  if (!wallet.isArchived) return wallet;
  const target = walletInCurrency(world, wallet.companyId, wallet.currencyId!) ?? wallet;
  return target.isArchived ? Object.assign(target, { isArchived: false, isDefault: true }) : target;
}

/** The default kind of payment, by the type of the ledger entry. */
const paymentKinds = {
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
} satisfies Record<LedgerEntry['type'], PaymentKind>;

/** Refuses money that may not leave a wallet. Frozen money stays, whoever takes it. */
export function demandMoneyCanLeave(world: World, wallet: Wallet, amount: number, paymentKind: PaymentKind): void {
  const [frozen, remaining] = [frozenCents(world, wallet.id), cents(wallet.balance) - cents(amount)];
  demandPaymentAllowed(world, paymentKind, wallet.companyId, { isFrozen: !!frozen && remaining < frozen });
}

/** Moves money into a wallet, or out of it if the amount is negative, and adds a ledger entry. */
export function moveMoney(
  world: World,
  requestedWallet: Wallet,
  amount: number,
  entry: Pick<LedgerEntry, 'reference' | 'type' | 'counterparty' | 'label'>,
  /** `paymentKind` replaces the default for the type. A forced payment may overdraw the wallet, but not touch frozen money. */
  { paymentKind = paymentKinds[entry.type], isForced = false }: { paymentKind?: PaymentKind; isForced?: boolean } = {},
) {
  if (!cents(amount)) refuse(400, 'Enter more than 0.');
  const wallet = amount > 0 ? unarchivedWallet(world, requestedWallet) : requestedWallet;
  if (amount < 0) {
    demandMoneyCanLeave(world, wallet, -amount, paymentKind);
    if (!isForced && -cents(amount) > availableCents(world, wallet))
      refuse(
        400,
        `This wallet has ${centsText(availableCents(world, wallet))} ${wallet.currency.currencyName} available.`,
      );
  }
  wallet.balance = wallet.ledgerBalance = centsText(cents(wallet.balance) + cents(amount));
  world.money.ledger.unshift({
    ...entry,
    id: Date.now() + world.money.ledger.length,
    walletId: wallet.id,
    companyId: wallet.companyId,
    amount: centsText(cents(amount)),
    balance: wallet.balance,
    currencyName: wallet.currency.currencyName,
    createdAt: new Date().toISOString(),
  });
}

let lastNumber = 40_000;
export const newReference = (prefix: string) => `${prefix}-${++lastNumber}`;

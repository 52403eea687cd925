/*
 * Holds a list of wallets and publishes it sorted by balance. Both setters store their value and
 * then call process, which sorts the whole list again and sends it to walletsOutputStream.
 */
import { BehaviorSubject } from 'rxjs';

export enum EWalletFilter {
  BALANCE_DESCENDING = 1,
  BALANCE_ASCENDING = 2,
}

export const WalletFilters = [
  {
    value: EWalletFilter.BALANCE_DESCENDING,
    field: 'balance',
    order: -1,
    label: 'Balance Descending',
    short: 'Balance Desc.',
  },
  {
    value: EWalletFilter.BALANCE_ASCENDING,
    field: 'balance',
    order: 1,
    label: 'Balance Ascending',
    short: 'Balance Asc.',
  },
] as const;

interface WithBalance {
  balance?: string | number;
}

/** Sorts wallets by balance and publishes them. */
export class WalletFilter<T extends WithBalance = WithBalance> {
  filter = EWalletFilter.BALANCE_DESCENDING;
  stockWallets: T[] = [];
  readonly walletsOutputStream = new BehaviorSubject<T[]>([]);

  setWallets(wallets: T[]): void {
    this.stockWallets = wallets;
    this.process();
  }

  setFilter(filter: EWalletFilter): void {
    this.filter = filter;
    this.process();
  }

  process(): void {
    // The assertion holds because both filters have an entry in WalletFilters.
    const { field, order } = WalletFilters.find(({ value }) => value === this.filter)!;
    const amount = (wallet: T) => Number(wallet[field] ?? 0);
    // toSorted leaves stockWallets in its own order. With order -1, balances 5 and 20 compare as
    // 15, so 20 comes first.
    this.walletsOutputStream.next(this.stockWallets.toSorted((a, b) => order * (amount(a) - amount(b))));
  }
}

import type { Wallet } from './wallet';

type Id = number | string;

/** What the back end is asked for. */
export interface WalletQuery {
  customPageSize?: number;
  page?: number;
  /** Every wallet, without pages. */
  listAll?: boolean;
  searchQuery?: string;
  walletAccountMode?: string;
  /** The client whose wallets an operator views. */
  userRecordId?: Id;
  defaultWalletsOnly?: boolean;
  currencyId?: Id;
  includeBalances?: boolean;
  archived?: boolean | null;
}

export interface AccountModeEntry {
  mode: string;
  selected: boolean;
}

export const ICurrencyFilterState = { page: 1, pageSize: 10, searchText: '' };
export const IWalletFilterState = { page: 1, pageSize: 5, searchText: '' };
export type WalletListFilter = typeof IWalletFilterState;

/**
 * Wallets in two views: `items` as one list, or with one default wallet for each currency; and every wallet of the
 * currencies that were opened, by currency.
 */
export interface EWalletState {
  items: Wallet[];
  total: number;
  /** Which kind of list `items` holds. */
  filledBy: Pick<WalletQuery, 'listAll' | 'defaultWalletsOnly' | 'archived'> | null;
  /** Of the one list. */
  currentPage: number;
  /** Of the list of currencies. */
  currencyPage: number;
  currentPageSize: number;
  searchQuery: string;
  /** All active wallets, archived ones, or those with one kind of account. */
  mode: string;
  accountModes: AccountModeEntry[];
  selectedCurrencyId: Id | null;
  selectedWalletId: Id | null;
  overrideUserRecordId: Id | null;
  multiWalletsPerCurrency: Record<string, Wallet[]>;
  /** The currencies whose wallets could not be read last time; what is held of them may be old. */
  unread: readonly Id[];
  walletFilters: WalletListFilter;
  loading: boolean;
  error: string;
}

export const initialEwalletState: EWalletState = {
  items: [],
  total: 0,
  filledBy: null,
  currentPage: ICurrencyFilterState.page,
  currencyPage: ICurrencyFilterState.page,
  currentPageSize: ICurrencyFilterState.pageSize,
  searchQuery: ICurrencyFilterState.searchText,
  mode: 'account',
  accountModes: [],
  selectedCurrencyId: null,
  selectedWalletId: null,
  overrideUserRecordId: null,
  multiWalletsPerCurrency: {},
  unread: [],
  walletFilters: IWalletFilterState,
  loading: true,
  error: '',
};

import type { Wallet } from './wallet';

type Id = number | string;

/** A query for wallets. */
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
 * Wallets in two views: `items` is one list, of single wallets or with one default wallet per currency; `multiWalletsPerCurrency`
 * has all wallets of each currency loaded so far.
 */
export interface EWalletState {
  items: Wallet[];
  total: number;
  /** The query that loaded `items`. Until a list of currencies has replaced another list, only its kind. */
  loadedQuery: Pick<WalletQuery, 'listAll' | 'defaultWalletsOnly' | 'archived'> | null;
  /** Page of the list of single wallets. */
  currentPage: number;
  /** Page of the list of currencies. */
  currencyPage: number;
  currentPageSize: number;
  searchQuery: string;
  /** Which wallets are shown: all active ones, archived ones, or those with one kind of account. */
  mode: string;
  accountModes: AccountModeEntry[];
  selectedCurrencyId: Id | null;
  selectedWalletId: Id | null;
  overrideUserRecordId: Id | null;
  multiWalletsPerCurrency: Record<string, Wallet[]>;
  /** Currencies whose wallets failed to load last time. Those in the store may be outdated. */
  failedCurrencyIds: readonly Id[];
  walletFilters: WalletListFilter;
  loading: boolean;
  error: string;
}

export const initialEwalletState: EWalletState = {
  items: [],
  total: 0,
  loadedQuery: null,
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
  failedCurrencyIds: [],
  walletFilters: IWalletFilterState,
  loading: true,
  error: '',
};

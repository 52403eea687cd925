/*
 * Keeps the state of the wallet pages: one list of rows, and beside it the loaded wallets by
 * currency. The rows are either single wallets or one wallet per currency, and loadedQuery tells
 * which, so several reducers check it before they touch the rows. A currency without an entry
 * counts as not loaded, which the effects use to decide what to request. Selectors derive the
 * wallets on show from the selected currency, then apply the search and the page, and add up
 * balances from the same entries.
 */
import { createFeature, createFeatureSelector, createReducer, createSelector, on } from '@ngrx/store';

import { Wallet, WalletTags, WalletType } from './wallet';
import { isSameId } from '@app/core/lists/by.id';
import { isSameQuery, pageWithin } from '@app/core/lists/paged.list';
import * as actions from './e-wallet.actions';
import { AccountModeEntry, EWalletState, IWalletFilterState, WalletQuery, initialEwalletState } from './e-wallet.state';

/**
 * createFeature and the selector of the whole state both use this key, and must agree on it.
 */
export const EWALLET_FEATURE = 'e-wallet';

/** The tabs of the accounts, with their names in requests. */
export const EWalletAccountMode = {
  ALL: 'ALL',
  LOCAL: 'LOCAL',
  GLOBAL: 'INTERNATIONAL',
  WALLETS: 'WALLETS',
  ARCHIVED: 'ARCHIVED',
} as const;

/**
 * Both names of the global tab share a rank. A mode without a rank gets 0 and comes before the
 * known ones.
 */
const ranks: Record<string, number> = { LOCAL: 10, GLOBAL: 20, INTERNATIONAL: 20, WALLETS: 30, ARCHIVED: 40 };
const rankOf = (mode: string) => ranks[mode] ?? 0;

/**
 * Accepts the modes of the views as well as the names of the tabs: "local" becomes "LOCAL" and
 * "GLOBAL" becomes "INTERNATIONAL". "archive" isn't a key, so it becomes "ALL".
 */
export function requestModeOf(mode: string): string {
  const name = mode.toUpperCase();
  // This name is a value of the table and not a key, so the lookup below would turn it into "ALL".
  if (name === 'INTERNATIONAL') return name;
  return EWalletAccountMode[name as keyof typeof EWalletAccountMode] ?? EWalletAccountMode.ALL;
}

/** Sorts the modes in the order of the tabs and selects one: the given one, else the previous one, else the first. */
function modesOf(names: string[], current: AccountModeEntry[], selected?: string): AccountModeEntry[] {
  // toSorted returns a copy, which leaves the array in the action untouched.
  const sorted = names.toSorted((a, b) => rankOf(a) - rankOf(b));
  const previousMode = current.find((entry) => entry.selected)?.mode;
  // Callers may pass the name of the tab or the one used in requests: both "GLOBAL" and
  // "INTERNATIONAL" select "GLOBAL".
  const matchesSelected = selected
    ? (name: string) => name === selected || requestModeOf(name) === selected
    : undefined;
  // A given mode that isn't in the list is passed over, and the previous selection applies. With
  // no modes at all, the result is an empty list.
  const selectedMode =
    sorted.find((name) => matchesSelected?.(name)) ?? sorted.find((name) => name === previousMode) ?? sorted[0];
  const modes = sorted.map((mode) => ({ mode, selected: mode === selectedMode }));
  // Returns the old array if nothing has changed, so that selectors don't report a new value.
  // Comparing as text works because the entries have the same fields in the same order.
  return JSON.stringify(modes) === JSON.stringify(current) ? current : modes;
}

/** The view of all active wallets. */
const ACTIVE = initialEwalletState.mode;

/** Clears what was loaded for another client, or for another kind of wallets. */
const clearedCurrencies = {
  multiWalletsPerCurrency: {},
  failedCurrencyIds: [],
  selectedCurrencyId: null,
  walletFilters: IWalletFilterState,
} satisfies Partial<EWalletState>;

/**
 * A query without a client keeps the current one. For a new client the rows go at once and not
 * with the response, so the previous client's wallets aren't shown meanwhile.
 */
function forUser(state: EWalletState, { userRecordId }: WalletQuery): EWalletState {
  if (!userRecordId || isSameId(userRecordId, state.overrideUserRecordId)) return state;
  return {
    ...state,
    ...clearedCurrencies,
    overrideUserRecordId: userRecordId,
    items: [],
    total: 0,
    loadedQuery: null,
  };
}

/**
 * IDs can be numbers or text, as a reload takes them from object keys, so a strict comparison
 * could leave an entry behind.
 */
const withoutId = (ids: EWalletState['failedCurrencyIds'], removedId: number | string) =>
  ids.filter((id) => !isSameId(id, removedId));

/**
 * Doesn't create an entry for a currency that isn't loaded. An entry with just the new wallet
 * would pass for the complete list, and the request for the others would be skipped.
 */
function changeWallets(state: EWalletState, currencyId: Wallet['currencyId'], change: (wallets: Wallet[]) => Wallet[]) {
  const wallets = state.multiWalletsPerCurrency[currencyId];
  return wallets ? { ...state.multiWalletsPerCurrency, [currencyId]: change(wallets) } : state.multiWalletsPerCurrency;
}

/**
 * NgRx runs the reducer before the effects see an action, so the effects work with the state that
 * is returned here.
 */
const reducer = createReducer(
  initialEwalletState,
  on(actions.loadEWallets, (state, query): EWalletState => forUser(state, query)),
  on(actions.refreshEWallets, (state, query): EWalletState => ({ ...forUser(state, query), loading: true, error: '' })),
  on(actions.setEWallets, (state, { payload, loadedQuery }): EWalletState => ({
    ...state,
    items: [...payload.items],
    total: payload.metadata.total,
    loadedQuery: loadedQuery ?? state.loadedQuery,
    loading: false,
    error: '',
  })),
  on(actions.ewalletsLoadFailure, (state, { message, currencyId, query }): EWalletState => {
    // Without a currency, a list has failed, which ends its loading and shows the message. The
    // failure of one currency leaves the list as it is.
    if (!currencyId) {
      // With rows found by an empty search, a failed search for "pay" removes them, while a failed
      // repeat of the empty search keeps them. If one query is for the full list and the other
      // isn't, the rows stay too.
      const { loadedQuery } = state;
      // Rows found by another search or page don't belong to this query.
      const isOther = !!query && !!query.listAll === !!loadedQuery?.listAll && !isSameQuery(query, loadedQuery);
      return { ...state, ...(isOther && { items: [], total: 0, loadedQuery: null }), loading: false, error: message };
    }
    // Removes the ID before adding it, so a currency that fails twice is listed once.
    return { ...state, failedCurrencyIds: [...withoutId(state.failedCurrencyIds, currencyId), currencyId] };
  }),
  on(actions.setPageNumber, (state, { pageNumber }): EWalletState => ({ ...state, currentPage: pageNumber })),
  on(actions.setPageSize, (state, { size }): EWalletState => ({ ...state, currentPageSize: size, currencyPage: 1 })),
  on(actions.setCurrencyFilter, (state, { page, pageSize, searchText }): EWalletState => ({
    ...state,
    currencyPage: page ?? state.currencyPage,
    currentPage: pageSize ? 1 : state.currentPage,
    currentPageSize: pageSize ?? state.currentPageSize,
    searchQuery: searchText ?? state.searchQuery,
    loading: true,
  })),
  on(actions.reloadEWalletsCurrencyList, (state, { mode }): EWalletState => ({
    ...state,
    ...(mode === state.mode ? {} : { ...clearedCurrencies, currencyPage: 1 }),
    // A list of single wallets, as loaded by other pages, isn't a list of currencies.
    ...(state.loadedQuery?.defaultWalletsOnly
      ? {}
      : { items: [], total: 0, loadedQuery: { defaultWalletsOnly: true } }),
    mode,
    loading: true,
  })),
  on(actions.selectWalletCurrency, (state, { currencyId }): EWalletState => ({
    ...state,
    selectedCurrencyId: currencyId,
    walletFilters: IWalletFilterState,
  })),
  on(actions.setMultiWallets, (state, { currencyId, payload }): EWalletState => ({
    ...state,
    multiWalletsPerCurrency: { ...state.multiWalletsPerCurrency, [currencyId]: payload },
    failedCurrencyIds: withoutId(state.failedCurrencyIds, currencyId),
  })),
  on(actions.setWalletFilter, (state, { page, pageSize, searchText }): EWalletState => ({
    ...state,
    walletFilters: {
      page: page ?? state.walletFilters.page,
      pageSize: pageSize ?? state.walletFilters.pageSize,
      searchText: searchText ?? state.walletFilters.searchText,
    },
  })),
  on(actions.selectedWalletId, (state, { selectedWalletId }): EWalletState => ({ ...state, selectedWalletId })),
  on(actions.addEWallet, (previous, { ewallet }): EWalletState => {
    // A new wallet is active and has no account yet, so other views don't show it.
    const state =
      previous.mode === ACTIVE
        ? previous
        : { ...previous, ...clearedCurrencies, mode: ACTIVE, currencyPage: 1, items: [] };
    const isOfCurrency = ({ currencyId }: Wallet) => currencyId === ewallet.currencyId;
    // An existing row goes on representing its currency, and the new wallet gets a row only if
    // there is none. With rows for the currencies 1 and 2, a new wallet in 2 gives the order 2, 1,
    // and the row of 2 is the old one.
    const row = state.items.find(isOfCurrency) ?? { ...ewallet, balance: null as never };
    const others = state.items.filter((wallet) => !isOfCurrency(wallet));
    // The list keeps to one page: if it was full and a new currency comes in, the last row drops
    // out. The wallets by currency have no such limit.
    return {
      ...state,
      items: [row, ...others].slice(0, state.currentPageSize),
      multiWalletsPerCurrency: changeWallets(state, ewallet.currencyId, (wallets) => [ewallet, ...wallets]),
    };
  }),
  on(actions.removeEWallet, (state, { ewallet }): EWalletState => {
    const without = (wallets: Wallet[]) => wallets.filter(({ id }) => id !== ewallet.id);
    // Splits off the currency concerned, so that its entry can be left out below. If its wallets
    // aren't loaded, remaining is undefined.
    const { [ewallet.currencyId]: remaining, ...others } = changeWallets(state, ewallet.currencyId, without);
    // If each row stands for a currency, another wallet in that currency takes the place.
    const replacement = state.loadedQuery?.defaultWalletsOnly ? remaining?.[0] : undefined;
    // Replacing in place keeps the order of the rows. If the archived wallet wasn't a row itself,
    // nothing changes here.
    const items = replacement
      ? state.items.map((wallet) => (wallet.id === ewallet.id ? replacement : wallet))
      : without(state.items);
    // The selection moves only when its currency has no wallets left, and then to the first
    // remaining row, or to null if there is none. With wallets 1 and 2 in the selected currency,
    // archiving 1 keeps it selected, and archiving 2 as well moves on.
    const hasLostSelection = !remaining?.length && state.selectedCurrencyId === ewallet.currencyId;
    // An emptied currency loses its entry instead of keeping an empty list, so balances and
    // reloads skip it.
    return {
      ...state,
      items,
      multiWalletsPerCurrency: remaining?.length ? { ...others, [ewallet.currencyId]: remaining } : others,
      selectedCurrencyId: hasLostSelection ? (items[0]?.currencyId ?? null) : state.selectedCurrencyId,
    };
  }),
  on(actions.updateEWallet, (state, { ewallet }): EWalletState => {
    // Changes both places where the wallet may be stored, so that the list and the wallets of its
    // currency agree. A wallet that is in neither isn't added.
    const replace = (wallets: Wallet[]) => wallets.map((wallet) => (wallet.id === ewallet.id ? ewallet : wallet));
    return {
      ...state,
      items: replace(state.items),
      multiWalletsPerCurrency: changeWallets(state, ewallet.currencyId, replace),
    };
  }),
  on(actions.setEWalletAcountModes, (state, { payload, selected }): EWalletState => ({
    ...state,
    accountModes: modesOf(payload, state.accountModes, selected),
  })),
);

/**
 * Also creates a selector for each field of the state, and these get their public names below.
 */
export const eWalletFeature = createFeature({ name: EWALLET_FEATURE, reducer });

export const {
  selectItems: getEWalletItems,
  selectTotal: getTotalWallets,
  selectCurrentPage: getWalletListPage,
  selectCurrencyPage: getCurrencyPageNumber,
  selectCurrentPageSize: getCurrencyPageSize,
  selectAccountModes: getEWalletAccountModes,
  selectWalletFilters: getWalletFilters,
  selectSearchQuery: getCurrencySearch,
  selectLoading: areEWalletsLoading,
  selectError: getEWalletError,
  selectFailedCurrencyIds: getFailedCurrencies,
  selectLoadedQuery: getEWalletListKind,
} = eWalletFeature;

export const getEWallets = createFeatureSelector<EWalletState>(EWALLET_FEATURE);

/** All wallets of the selected currency; `undefined` until they are loaded. */
export const getSelectedMultiWallets = createSelector(getEWallets, (state) =>
  state.selectedCurrencyId ? state.multiWalletsPerCurrency[state.selectedCurrencyId] : undefined,
);
/**
 * The name comes from the first loaded wallet, so it's null until the wallets of the currency have
 * arrived.
 */
export const selectedCurrencyId = createSelector(getEWallets, getSelectedMultiWallets, (state, wallets) => ({
  currencyId: state.selectedCurrencyId,
  currencyName: wallets?.[0]?.currency.currencyName ?? null,
}));
/**
 * Wallets that aren't loaded count as none here, so the selectors built on this one needn't handle
 * undefined.
 */
const getFoundWallets = createSelector(getSelectedMultiWallets, getWalletFilters, (wallets = [], { searchText }) => {
  // A search of nothing but spaces becomes an empty text, which every label includes, even one
  // that isn't set.
  const text = searchText.trim() ? searchText.toLowerCase() : '';
  return wallets.filter(({ customReferenceLabel }) => (customReferenceLabel ?? '').toLowerCase().includes(text));
});
/** The last page with wallets if the selected one has lost its own. */
export const getWalletPageNumber = createSelector(getFoundWallets, getWalletFilters, (wallets, { page, pageSize }) =>
  pageWithin(page, wallets.length, pageSize),
);
/**
 * Pages count from 1: page 2 with 10 wallets takes the indexes 10 to 19. The page is the corrected
 * one and not the one in the filter, which may lie past the end.
 */
export const getFilteredWalletsList = createSelector(
  getFoundWallets,
  getWalletFilters,
  getWalletPageNumber,
  (wallets, { pageSize }, page) => wallets.slice((page - 1) * pageSize, page * pageSize),
);
/** Not used by any page yet. */
export const getTotalWalletsForSelectedCurrency = createSelector(
  getSelectedMultiWallets,
  (wallets) => wallets?.length ?? 0,
);
/** How many wallets the search has found. */
export const getTotalFoundWallets = createSelector(getFoundWallets, (wallets) => wallets.length);
/** Not used by any page yet. */
export const getWalletPageSize = createSelector(getWalletFilters, ({ pageSize }) => pageSize);

const shownWalletsLabels: Partial<Record<string, string>> = {
  [ACTIVE]: 'all wallets',
  archive: 'archived wallets',
  LOCAL: 'wallets with a local account',
  GLOBAL: 'wallets with a global account',
};

/** What to call the wallets on show, as a view may include only some of a currency's wallets. */
export const getShownWalletsLabel = createSelector(
  getEWallets,
  ({ mode }) => shownWalletsLabels[mode] ?? 'some wallets',
);

/**
 * Adds whole cents, so that rounding errors of decimals don't build up: "10.10" and "0.20" become
 * 1010 and 20, and the result is "10.30". Balances may be text or numbers, and an unset one counts
 * as 0.
 */
const sumOf = (wallets: Wallet[], field: 'balance' | 'lockedBalance') =>
  (wallets.reduce((sum, wallet) => sum + Math.round(Number(wallet[field] ?? 0) * 100), 0) / 100).toFixed(2);
/**
 * Each call creates a selector with its own memory, so the two totals don't displace each other's
 * result.
 */
const totalOf = (field: 'balance' | 'lockedBalance') =>
  createSelector(getSelectedMultiWallets, (wallets = []) => {
    // Without wallets the amount is a plain "0" and the currency is undefined, so callers have to
    // expect that.
    return { amount: wallets.length ? sumOf(wallets, field) : '0', currency: wallets[0]?.currency };
  });
export const getTotalBalanceForSelectedCurrency = totalOf('balance');
export const getTotalLockedBalanceForSelectedCurrency = totalOf('lockedBalance');

/** The client's total in each currency whose wallets are loaded, by currency ID. */
export const getCurrencyBalances = createSelector(getEWallets, ({ multiWalletsPerCurrency }) =>
  Object.fromEntries(Object.entries(multiWalletsPerCurrency).map(([id, wallets]) => [id, sumOf(wallets, 'balance')])),
);

/**
 * The selected ID doesn't tell the currency, so the loaded wallets of all currencies are searched.
 * The result is undefined if the wallet isn't among them.
 */
export const getSelectedWallet = createSelector(getEWallets, ({ multiWalletsPerCurrency, selectedWalletId }) =>
  Object.values(multiWalletsPerCurrency)
    .flat()
    .find(({ id }) => isSameId(id, selectedWalletId)),
);

/** The texts of a wallet's badges, which show what it can do. */
export function getWalletTags({ type, isDefault, walletAccounts = [] }: Wallet): string[] {
  // Comes first, because this badge stands alone, even on a default wallet.
  if (type === WalletType.FX_BALANCE) return [WalletTags.FxBalance];
  const takes = (mode: string) => walletAccounts.some(({ virtualAccount }) => virtualAccount.accountMode === mode);
  // The order is fixed here and doesn't follow the accounts. Several accounts of one mode still
  // give one badge.
  const kinds = [takes('LOCAL') && WalletTags.Local, takes('INTERNATIONAL') && WalletTags.Global].filter(
    (tag) => !!tag,
  );
  // The general badge fills in when there is no account of either mode: a default wallet without
  // accounts gets Default and Wallet.
  return [...(isDefault ? [WalletTags.Default] : []), ...(kinds.length ? kinds : [WalletTags.Wallet])];
}

/*
 * Runs the wallet reducer, selectors and effects together against a fake HTTP back end and a fake
 * clock, and checks the state they produce. A test dispatches an action, advances the clock past
 * the pause that list requests wait for, answers the pending requests, and reads the store through
 * its selectors. The order matters: a list request doesn't exist before the clock has moved, and
 * the wallets of single currencies are requested only once the list of currencies has been
 * answered. Requests by currency need no clock, so they are pending as soon as the dispatch
 * returns.
 */
import { TestBed } from '@angular/core/testing';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, TestRequest, provideHttpClientTesting } from '@angular/common/http/testing';
import { provideEffects } from '@ngrx/effects';
import { Store, provideState } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import type { Wallet } from './wallet';
import * as actions from './e-wallet.actions';
import {
  eWalletFeature,
  getCurrencyBalances,
  getEWalletAccountModes,
  getEWallets,
  getFilteredWalletsList,
  getSelectedMultiWallets,
  getTotalBalanceForSelectedCurrency,
  getWalletTags,
} from './e-wallet.feature';
import { eWalletEffects } from './e-wallet.effects';
import { moneyMoved } from './money.moved';

/**
 * Holds just the fields that the store reads, hence the cast. The label contains the ID, so wallet
 * 4 is found as "Wallet 4" until a test renames it.
 */
const wallet = (id: number, currencyId: number, balance = '10.10') =>
  ({ id, currencyId, balance, currency: { id: currencyId }, customReferenceLabel: `Wallet ${id}` }) as Wallet;
/**
 * The total equals the number of rows, so tests about a page that has run empty flush a body of
 * their own.
 */
const page = (...items: Wallet[]) => ({ items, metadata: { total: items.length } });

describe('the wallet store', () => {
  let store: Store;
  let backEnd: HttpTestingController;

  beforeEach(() => {
    // The effects wait on an RxJS timer, so the clock must be faked before an action can start
    // one.
    vi.useFakeTimers();
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [
        provideState(eWalletFeature),
        provideEffects(eWalletEffects),
        provideHttpClient(),
        provideHttpClientTesting(),
      ],
    });
    store = TestBed.inject(Store);
    backEnd = TestBed.inject(HttpTestingController);
  });
  // Puts the real clock back, so that the fake one doesn't leak into other tests.
  afterEach(() => vi.useRealTimers());

  // Reads the signal anew on each call, so an expectation sees the state after the latest dispatch
  // or response.
  const state = () => store.selectSignal(getEWallets)();
  // Gives undefined while the selected currency has no loaded wallets, which the tests tell apart
  // from an empty list.
  const shown = () =>
    store
      .selectSignal(getSelectedMultiWallets)()
      ?.map(({ id }) => id);
  // Takes the matching requests off the pending list, so a second call returns only what was sent
  // since then. Parameters are text, so the expected values are compared as text too: 1 matches
  // "1". Requests without parameters are left out, even when the query is empty.
  const sent = (query: Record<string, unknown> = {}) =>
    backEnd.match(
      ({ params }) =>
        !!params.keys().length && Object.entries(query).every(([key, value]) => params.get(key) === `${value}`),
    );
  // A flush is delivered synchronously: when this returns, the reducer and the effects that follow
  // from the response have already run.
  const respond = (request: TestRequest, ...items: Wallet[]) => request.flush(page(...items));
  /** Loads two currencies: the first is selected, the other one preloaded. */
  const openCurrencies = (mode = 'account') => {
    // The answer to the list has to come first, because it triggers the other two requests:
    // currency 1 gets selected and currency 2 preloaded. Afterwards nothing is pending, so later
    // calls of sent() see only the requests of the test itself.
    store.dispatch(actions.reloadEWalletsCurrencyList({ mode }));
    vi.advanceTimersByTime(200);
    respond(sent({ defaultWalletsOnly: true })[0], wallet(1, 1), wallet(3, 2));
    respond(sent({ currencyId: 1 })[0], wallet(1, 1), wallet(2, 1, '0.20'));
    respond(sent({ currencyId: 2 })[0], wallet(3, 2));
  };

  it('opens on the first currency with all its wallets', () => {
    openCurrencies();
    expect(shown()).toEqual([1, 2]);
    // Adds 10.10 and 0.20 as 1010 and 20 cents, which gives 1030 and is shown with both decimals.
    expect(store.selectSignal(getTotalBalanceForSelectedCurrency)().amount).toBe('10.30');
    store.dispatch(actions.selectWalletCurrency({ currencyId: 2 }));
    // Currency 2 was preloaded, so selecting it shows wallet 3 without another request.
    expect([shown(), sent().length]).toEqual([[3], 0]);
  });

  it('clears the wallets when another view opens', () => {
    openCurrencies();
    store.dispatch(actions.reloadEWalletsCurrencyList({ mode: 'archive' }));
    // The reducer clears these when the mode changes, before the new list is even requested.
    expect([state().selectedCurrencyId, shown()]).toEqual([null, undefined]);
    vi.advanceTimersByTime(200);
    // The mode "archive" isn't one of the request names, so it's sent as "ALL", and the archived
    // flag does the narrowing.
    expect(sent({ archived: true, walletAccountMode: 'ALL' })).toHaveLength(1);
  });

  it('ignores late responses for another view', () => {
    store.dispatch(actions.reloadEWalletsCurrencyList({ mode: 'local' }));
    vi.advanceTimersByTime(200);
    respond(sent({ defaultWalletsOnly: true })[0], wallet(1, 1));
    const [late] = sent({ currencyId: 1 });
    store.dispatch(actions.reloadEWalletsCurrencyList({ mode: 'account' }));
    // This request isn't cancelled, as no other currency was selected. Its response arrives and is
    // dropped because the view changed from "local" to "account" after it was sent.
    respond(late, wallet(1, 1));
    expect(state().multiWalletsPerCurrency).toEqual({});
  });

  it('shows the currency that was selected last', () => {
    openCurrencies();
    store.dispatch(actions.selectWalletCurrency({ currencyId: 7 }));
    store.dispatch(actions.selectWalletCurrency({ currencyId: 8 }));
    // Both requests went out, as selecting a currency doesn't wait for the pause. The second
    // selection cancelled the first request, so currency 7 can't replace currency 8 later.
    const [late, current] = [sent({ currencyId: 7 })[0], sent({ currencyId: 8 })[0]];
    respond(current, wallet(9, 8));
    expect([late.cancelled, shown()]).toEqual([true, [9]]);
  });

  it.each([moneyMoved(), actions.reloadMultiWallets()])('reads all balances again after "$type"', (action) => {
    openCurrencies();
    store.dispatch(action);
    // The old wallets have to stay on show until the new ones arrive.
    expect(shown()).toEqual([1, 2]);
    respond(sent({ currencyId: 1 })[0], wallet(1, 1, '5.00'));
    respond(sent({ currencyId: 2 })[0], wallet(3, 2, '7.00'));
    // The response for currency 1 holds one wallet instead of two, so the total is 5.00: a reload
    // replaces the stored wallets and doesn't merge them.
    expect(store.selectSignal(getCurrencyBalances)()).toEqual({ 1: '5.00', 2: '7.00' });
  });

  it('remembers the currencies whose wallets failed to load, and reloads those too', () => {
    openCurrencies();
    store.dispatch(actions.selectWalletCurrency({ currencyId: 7 }));
    sent({ currencyId: 7 })[0].flush({}, { status: 500, statusText: 'Error' });
    expect([state().failedCurrencyIds, shown()]).toEqual([[7], undefined]);
    store.dispatch(actions.reloadMultiWallets());
    // A reload asks for the stored currencies and for the failed ones. The success takes 7 off the
    // failed list, although the reload passes it on as the text "7".
    respond(sent({ currencyId: 7 })[0], wallet(9, 7));
    expect([state().failedCurrencyIds, shown()]).toEqual([[], [9]]);
  });

  it('replaces the archived first wallet of a currency with another one, or else shows another currency', () => {
    openCurrencies();
    const rows = () => state().items.map(({ id }) => id);
    store.dispatch(actions.removeEWallet({ ewallet: wallet(1, 1) }));
    // Wallet 1 stood for currency 1 in the list, so wallet 2 takes over its row, in the same
    // position.
    expect([rows(), shown()]).toEqual([[2, 3], [2]]);
    store.dispatch(actions.removeEWallet({ ewallet: wallet(2, 1) }));
    // Currency 1 has no wallets left, so its row goes and the selection moves to currency 2, the
    // first remaining row.
    expect([rows(), shown()]).toEqual([[3], [3]]);
  });

  it('shows a new wallet among the active ones, and opens another view on its first page', () => {
    openCurrencies();
    store.dispatch(actions.setCurrencyFilter({ page: 2 }));
    store.dispatch(actions.reloadEWalletsCurrencyList({ mode: 'archive' }));
    expect(state().currentPage).toBe(1);
    store.dispatch(actions.addEWallet({ ewallet: wallet(5, 2) }));
    expect(state()).toMatchObject({ mode: 'account', selectedCurrencyId: 2 });
    // The reducer runs before the effects, so the request for currency 2 is already built for the
    // active view and not for the archive.
    expect(sent({ currencyId: 2, archived: true })).toHaveLength(0);
  });

  it('updates the lists when wallets are added, changed or archived', () => {
    openCurrencies();
    store.dispatch(actions.addEWallet({ ewallet: wallet(4, 2) }));
    // Wallet 4 goes first among the wallets of currency 2, and that currency moves to the top of
    // the list. Its row still belongs to wallet 3, which is why currencies are compared here.
    expect([shown(), state().items.map(({ currencyId }) => currencyId)]).toEqual([
      [4, 3],
      [2, 1],
    ]);
    store.dispatch(actions.updateEWallet({ ewallet: { ...wallet(4, 2), customReferenceLabel: 'Rent' } }));
    // The search ignores case, and finds the new label because the update also reached the wallets
    // stored by currency.
    store.dispatch(actions.setWalletFilter({ searchText: 'RENT' }));
    expect(
      store
        .selectSignal(getFilteredWalletsList)()
        .map(({ id }) => id),
    ).toEqual([4]);
    for (const id of [3, 4]) store.dispatch(actions.removeEWallet({ ewallet: wallet(id, 2) }));
    // A currency without wallets loses its entry, so it no longer counts in the balances or in
    // reloads.
    expect(Object.keys(state().multiWalletsPerCurrency)).toEqual(['1']);
  });

  it('finds currencies by the names that the list shows', () => {
    store.dispatch(actions.setCurrencyFilter({ page: 1, searchText: 'pound' }));
    vi.advanceTimersByTime(200);
    const currencies = ['EUR', 'GBP'].map((currencyName, id) => ({ id, currencyName }));
    const wallets = currencies.map((currency, id) => ({ ...wallet(id, currency.id), currency }));
    const [request] = sent();
    // The search text stays in the browser: the request asks for the currencies without it, and
    // the matches are picked from the response.
    expect(request.request.params.get('searchQuery')).toBe('');
    respond(request, ...(wallets as Wallet[]));
    // The total counts the matches, not the two currencies in the response.
    expect([state().items.map(({ id }) => id), state().total]).toEqual([[1], 1]);
  });

  it('counts as loading while a corrected search runs', () => {
    openCurrencies();
    store.dispatch(actions.setCurrencyFilter({ page: 1, searchText: 'xyz' }));
    vi.advanceTimersByTime(200);
    respond(sent()[0]);
    expect([state().items, state().loading]).toEqual([[], false]);
    store.dispatch(actions.setCurrencyFilter({ page: 1, searchText: '' }));
    // The action itself sets the flag, without waiting for the 200 ms, so the empty result of
    // "xyz" isn't taken for the answer to the new search.
    expect(state().loading).toBe(true);
  });

  it('shows the last page with rows once the selected one has lost its own', () => {
    openCurrencies();
    store.dispatch(actions.setWalletFilter({ pageSize: 1 }));
    store.dispatch(actions.setWalletFilter({ page: 2 }));
    store.dispatch(actions.removeEWallet({ ewallet: wallet(2, 1) }));
    // The filter still says page 2, but with one wallet left and one per page, the selector falls
    // back to page 1.
    expect(store.selectSignal(getFilteredWalletsList)()).toMatchObject([{ id: 1 }]);
    // Discards the reloads that the removal caused. They ask for page 1 as well, and would be
    // counted by the last expectation.
    sent();
    store.dispatch(actions.setCurrencyFilter({ page: 2 }));
    vi.advanceTimersByTime(200);
    sent({ page: 2 })[0].flush({ items: [], metadata: { total: 8 } });
    // An empty page with a total of 8 isn't stored. It leads to a new search for page 1, so
    // loading goes on.
    expect([state().currencyPage, state().loading]).toEqual([1, true]);
    vi.advanceTimersByTime(200);
    expect(sent({ page: 1 })).toHaveLength(1);
  });

  it('reloads each time the list opens, and shows nothing of another client', () => {
    const load = (query: object) => {
      store.dispatch(actions.loadEWallets(query));
      vi.advanceTimersByTime(200);
      return sent();
    };
    respond(load({ listAll: false })[0], wallet(1, 1));
    const [next] = load({ listAll: false });
    // The rows of the first response stay while the same list is loaded again.
    expect(state().items).toHaveLength(1);
    respond(next, wallet(1, 1));
    store.dispatch(actions.refreshEWallets({ userRecordId: 9 }));
    // Another client's ID empties the list at once, before a response.
    expect([state().items, state().total]).toEqual([[], 0]);
    vi.advanceTimersByTime(100);
    store.dispatch(actions.refreshEWallets({ userRecordId: 9, page: 2 }));
    vi.advanceTimersByTime(200);
    // The second refresh came after 100 ms, within the pause of the first one, so just one request
    // is sent, for page 2.
    expect(sent().map(({ request }) => request.params.get('page'))).toEqual(['2']);
  });

  it('keeps the rows after a failed reload, but not those that another search found', () => {
    const failRequest = () => sent()[0].flush({ message: 'Closed' }, { status: 400, statusText: 'Bad' });
    const search = (searchQuery: string) => {
      store.dispatch(actions.refreshEWallets({ page: 1, searchQuery }));
      vi.advanceTimersByTime(200);
    };
    search('');
    respond(sent()[0], wallet(1, 1));
    search('');
    failRequest();
    // The failed query equals the one that found the rows, so they still fit and stay beside the
    // error.
    expect(state()).toMatchObject({ items: [{ id: 1 }], error: 'Closed' });
    search('pay');
    failRequest();
    // The rows were found without "pay", so showing them under that search would be wrong.
    expect(state()).toMatchObject({ items: [], error: 'Closed' });
  });

  it('keeps the other rows of the classic page when a wallet is archived there', () => {
    store.dispatch(actions.loadEWallets({ listAll: false }));
    vi.advanceTimersByTime(200);
    respond(sent()[0], wallet(1, 1), wallet(2, 1));
    store.dispatch(actions.removeEWallet({ ewallet: wallet(1, 1) }));
    // Rows stand for single wallets here, so the archived one goes without a replacement.
    expect(state().items).toMatchObject([{ id: 2 }]);
  });

  it('reloads the list that forms choose from after money has moved, unless another list has replaced it', () => {
    const open = (query: object) => {
      store.dispatch(actions.refreshEWallets(query));
      vi.advanceTimersByTime(200);
      respond(sent()[0], wallet(1, 1));
    };
    open({ listAll: true });
    store.dispatch(moneyMoved());
    respond(sent({ listAll: true })[0], wallet(1, 1, '5'));
    // The balance is sent as text and stored as a number. The effects and the reducer pass rows on
    // as they are, so the service has converted it.
    expect(state().items[0].balance).toBe(5);
    store.dispatch(moneyMoved());
    const [late] = sent({ listAll: true });
    open({ listAll: false });
    respond(late, wallet(1, 1), wallet(2, 1));
    // The late response has two rows. They are dropped, because the list loaded in between has a
    // query of its own.
    expect(state().items).toHaveLength(1);
  });

  it("loads the list for the page that asked last, and doesn't show single wallets as currencies", () => {
    store.dispatch(actions.loadEWallets({ listAll: true }));
    vi.advanceTimersByTime(200);
    const [previous] = sent({ listAll: true });
    store.dispatch(actions.reloadEWalletsCurrencyList({ mode: 'account' }));
    // The two lists belong to separate effects, yet they share the state's rows, so a request for
    // one also ends a request for the other.
    expect(previous.cancelled).toBe(true);
    openCurrencies();

    store.dispatch(actions.loadEWallets({ listAll: true }));
    vi.advanceTimersByTime(200);
    respond(sent({ listAll: true })[0], wallet(1, 1), wallet(2, 1));
    store.dispatch(actions.reloadEWalletsCurrencyList({ mode: 'account' }));
    // Two wallets of currency 1 would otherwise look like two currencies until the response.
    expect(state().items).toEqual([]);
    vi.advanceTimersByTime(200);
    sent({ defaultWalletsOnly: true })[0].flush({ message: 'Closed' }, { status: 400, statusText: 'Bad' });
    // The rows of the full list don't come back when the request for the currencies fails.
    expect(state()).toMatchObject({ items: [], error: 'Closed' });
  });

  it('keeps the account modes in the order of their tabs, with one selected', () => {
    const modes = () => store.selectSignal(getEWalletAccountModes)();
    store.dispatch(actions.setEWalletAcountModes({ payload: ['GLOBAL', 'LOCAL', 'ARCHIVED', 'WALLETS'] }));
    expect(modes().map(({ mode }) => mode)).toEqual(['LOCAL', 'GLOBAL', 'WALLETS', 'ARCHIVED']);
    // The selection may use the name from requests: "INTERNATIONAL" selects the tab "GLOBAL".
    store.dispatch(actions.setEWalletAcountModes({ payload: ['LOCAL', 'GLOBAL'], selected: 'INTERNATIONAL' }));
    const selectedModes = modes();
    expect(selectedModes.filter(({ selected }) => selected)).toEqual([{ mode: 'GLOBAL', selected: true }]);
    store.dispatch(actions.setEWalletAcountModes({ payload: ['LOCAL', 'GLOBAL'] }));
    // Without a given selection the previous one stays, and an equal result keeps the same array,
    // so toBe holds.
    expect(modes()).toBe(selectedModes);
  });

  // An FX balance hides the default badge, a wallet without accounts gets the general badge, and
  // Local comes before Global whatever the order of the accounts.
  it.each([
    [{ type: 'fx_balance', isDefault: true }, ['FX Balance']],
    [{ isDefault: true }, ['Default', 'Wallet']],
    [
      { walletAccounts: ['INTERNATIONAL', 'LOCAL'].map((accountMode) => ({ virtualAccount: { accountMode } })) },
      ['Local', 'Global'],
    ],
  ])('tags %j', (fields, tags) => expect(getWalletTags({ ...wallet(1, 1), ...fields } as Wallet)).toEqual(tags));
});

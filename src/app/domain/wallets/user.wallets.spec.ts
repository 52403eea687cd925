/*
 * Tests the wallet actions, effects and reducer together against a fake back end. Each test
 * dispatches actions, answers the resulting requests by hand and then reads the selectors. The
 * order matters: a request has to be taken with `requests()` before it can be answered.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { Store } from '@ngrx/store';

import { SetProfile } from '@app/core/session/auth.action';
import { moneyMoved } from './money.moved';
import { loadUserWallets, setActiveCurrency, updateUserWallet } from './user.wallets.actions';
import * as effects from './user.wallets.effects';
import { getActiveCurrency, getUserWalletItems } from './user.wallets.feature';
import type { Wallet } from './wallet';

const [gbp, eur] = ['GBP', 'EUR'].map((currencyName, index) => ({ id: index + 1, currencyName }));
/**
 * Only the fields that these tests need, hence the cast. The balance is text, as in a response.
 */
const wallet = (id: number, currency = gbp, balance = '5.00') =>
  ({ id, currency, currencyId: currency.id, balance }) as Wallet;
const page = (...items: Wallet[]) => ({ items, metadata: { total: items.length } });

describe('the wallets of a user', () => {
  let store: Store;
  let backEnd: HttpTestingController;
  // `match` also removes what it returns, so each call gives only the requests made since the
  // previous one, and `requests()[0]` is the newest load.
  const requests = () => backEnd.match(({ url }) => /\/users\/\d+\/wallets|wallets/.test(url));
  const items = () =>
    store
      .selectSignal(getUserWalletItems)()
      .map(({ id }) => id);

  beforeEach(() => {
    // The testing provider has to follow `provideHttpClient()`, as it replaces the back end that
    // this sets up. Passing the whole module registers both effects.
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting(), provideEffects(effects)],
    });
    store = TestBed.inject(Store);
    backEnd = TestBed.inject(HttpTestingController);
    // Loads without a `userId` take the ID 1 from this profile.
    store.dispatch(SetProfile({ id: 1 } as never));
  });

  it('stay on show while they reload, and are replaced by those of another user', () => {
    store.dispatch(loadUserWallets({}));
    store.dispatch(loadUserWallets({}));
    // Two loads for the same user give one request, because the second is ignored while the first
    // is running.
    const [request, second] = requests();
    expect(second).toBeUndefined();
    request.flush(page(wallet(11)));
    store.dispatch(loadUserWallets({}));
    expect(items()).toEqual([11]);
    // The reload fails, but wallet 11 belongs to the same user and therefore stays.
    requests()[0].flush({}, { status: 500, statusText: '-' });
    expect(items()).toEqual([11]);
    store.dispatch(loadUserWallets({ userId: 7 }));
    requests()[0].flush(page(wallet(71), wallet(72)));
    expect(items()).toEqual([71, 72]);
  });

  it('are never those of another client, even after a cancelled or failed load', () => {
    store.dispatch(loadUserWallets({ userId: 7 }));
    const late = requests()[0];
    store.dispatch(loadUserWallets({ userId: 8 }));
    // Asking for user 8 unsubscribes from the request for user 7, so its response can't arrive
    // later.
    expect(late.cancelled).toBe(true);
    requests()[0].flush(page(wallet(81)));
    store.dispatch(loadUserWallets({ userId: 9 }));
    requests()[0].flush({}, { status: 500, statusText: '-' });
    // Wallet 81 of user 8 was in the store when the load for user 9 failed; it has to go.
    expect(items()).toEqual([]);
  });

  it('have new balances after money has moved, and keep the selected currency', () => {
    store.dispatch(loadUserWallets({}));
    requests()[0].flush(page(wallet(11), wallet(12, eur)));
    store.dispatch(setActiveCurrency({ currency: eur }));
    store.dispatch(updateUserWallet({ ewallet: { ...wallet(12, eur), id: '12' as never, balance: '4.00' } }));
    // Starts a reload only because wallets are already in the store.
    store.dispatch(moneyMoved());
    requests()[0].flush(page(wallet(11, gbp, '1.00'), wallet(12, eur)));
    // The response has the text "1.00", and the store is expected to hold the number 1.
    expect(store.selectSignal(getUserWalletItems)()[0].balance).toBe(1);
    expect(store.selectSignal(getActiveCurrency)()).toEqual(eur);
  });

  it('are no longer offered once they are archived, and neither is a currency without another wallet', () => {
    store.dispatch(loadUserWallets({}));
    requests()[0].flush(page(wallet(11), wallet(12, eur)));
    store.dispatch(setActiveCurrency({ currency: eur }));
    store.dispatch(loadUserWallets({}));
    // EUR is selected, but its only wallet comes back archived, so the selection falls back to
    // GBP, the first currency left.
    requests()[0].flush(page(wallet(11), { ...wallet(12, eur), isArchived: true }));
    expect([items(), store.selectSignal(getActiveCurrency)()]).toEqual([[11], gbp]);
  });
});

/*
 * Checks balances, missing wallets and receipt requests against a simulated HTTP back end. The
 * tests of wallets start a call, answer its request with `flush`, and only then await the promise,
 * which would otherwise stay pending.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { TransactionHistoryService } from '@app/domain/history/transaction-history.service';
import { WalletService } from './wallet.service';

describe('the services that read the ledger', () => {
  let backEnd: HttpTestingController;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    backEnd = TestBed.inject(HttpTestingController);
  });

  // A missing list and an empty one both mean that nothing is locked; with 50.00 locked, 250.00
  // leaves 200.00.
  it.each([
    [{}, '250.00'],
    [{ lockedBalance: [] }, '250.00'],
    [{ lockedBalance: [{ amount: '50.00' }] }, '200.00'],
  ])('exclude what %j locks from the available balance', async (response, availableBalance) => {
    // The request must go out within this call, before any `await`, or `expectOne` finds nothing.
    const balance = TestBed.inject(WalletService).getWalletBalance({ id: 7, balance: '250.00' });
    backEnd.expectOne(({ url }) => url.endsWith('/wallet/7/locked-balance')).flush(response);
    expect(await balance).toEqual({ availableBalance, totalBalance: '250.00' });
  });

  // An empty success and a 404 have to look the same to the caller.
  it.each([
    [null, 200],
    [{ message: 'No such wallet' }, 404],
  ])('return no wallet if the response is %j', async (response, status) => {
    const wallet = TestBed.inject(WalletService).getWalletDetailsWithBalance(7);
    backEnd.expectOne(({ url }) => url.endsWith('/wallets/currencies/7')).flush(response, { status, statusText: '' });
    expect(await wallet).toBeUndefined();
  });

  it('request a receipt without a user by sending the text "null"', () => {
    // Not awaited, as the request is checked but gets no answer.
    void TestBed.inject(TransactionHistoryService).getTransactionDetails('WP1', null, 'WP1');
    backEnd.expectOne(({ urlWithParams }) =>
      urlWithParams.endsWith('/WP1/transaction-receipt?userId=null&reference=WP1'),
    );
  });
});

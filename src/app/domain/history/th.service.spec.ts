/*
 * Runs the history service with its real providers against a fake HTTP back end. Each test starts
 * a search, picks out the pending requests by the end of their path, answers them, and only then
 * awaits the result, which couldn't settle earlier. Together they cover the query parameters, the
 * naming of parties, the status and type of trades, the reading of further pages, and the failure
 * of one source.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import { SetProfile } from '@app/core/session/auth.action';
import { THService } from './th.service';

/**
 * Has the company id of the profile dispatched below, which makes it the client's own side of a
 * transaction.
 */
const ownWallet = { userRecord: { companyId: 501, company: { companyName: 'Northgate' } } };
const otherWallet = { userRecord: { companyId: 611, company: { companyName: 'Brightwater' } } };

describe('the transaction history', () => {
  let backEnd: HttpTestingController;
  let service: THService;
  // `match` also takes the requests it returns off the pending list, so a later call for the same
  // path finds only newer ones.
  const requestsTo = (path: string) => backEnd.match(({ url }) => url.endsWith(path));

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    // The profile is stored before the service, and with it the providers, is created. `as never`
    // allows a profile with just the fields needed here.
    TestBed.inject(Store).dispatch(SetProfile({ id: 1, company: { id: 501 } } as never));
    backEnd = TestBed.inject(HttpTestingController);
    service = TestBed.inject(THService);
  });

  // Each row holds the product, the expected `transactionType` and the expected `toSelf`, where
  // null means that the parameter is absent.
  it.each([
    [
      'collect',
      'account_to_wallet,iban_to_wallet,bank_account_to_wallet,admin-initiated,card_to_wallet,wallet_to_wallet',
      'incomingOnly',
    ],
    ['send', 'wallet_to_account,wallet_to_wallet', 'excludeIncoming'],
    [
      'all',
      'account_to_wallet,iban_to_wallet,bank_account_to_wallet,admin-initiated,card_to_wallet,wallet_to_wallet,wallet_to_account',
      null,
    ],
  ])('requests the wallet transactions for "%s"', (product, types, toSelf) => {
    // The promise is left alone because nothing answers the requests; only their parameters matter
    // here.
    void service.getResults({ types: service.getTypes(product), status: ['Cancelled'] });
    const { params } = requestsTo('/profile/requests/list')[0].request;
    expect([params.get('transactionType'), params.get('toSelf')]).toEqual([types, toSelf]);
    expect(params.get('state')).toBe('disputed,refunded');
    // Deals belong to the "convert" product, so of these three only "all" asks for them.
    expect(requestsTo('/deals/')).toHaveLength(product === 'all' ? 1 : 0);
  });

  it('names the other party of a wallet transaction, or says that it is not available yet', async () => {
    const result = service.getResults({ types: service.getTypes('send') });
    const type = 'wallet_to_wallet';
    // In order: a transfer between own wallets, a payment to another company, one from it, a
    // transfer without wallet data, and a card top up. Both payments name Brightwater, whichever
    // side it is on. The top up is listed although "send" doesn't include it, so the rows of a
    // response aren't filtered by type again.
    const items = [
      { type, wallet: ownWallet, toWallet: ownWallet },
      { type, wallet: ownWallet, toWallet: otherWallet },
      { type, wallet: otherWallet, toWallet: ownWallet },
      { type: 'wallet_to_account' },
      { type: 'card_to_wallet', state: 'completed', cardTopUpRequest: { hashedCardNumber: '411111******1111' } },
    ];
    requestsTo('/profile/requests/list')[0].flush({ items });
    expect((await result).items.map(({ displayType, senderName }) => [displayType, senderName])).toEqual([
      ['Transfer between wallets', 'Not available yet'],
      ['Lumra Pay', 'Brightwater'],
      ['Lumra Pay', 'Brightwater'],
      ['Transfer out', 'Not available yet'],
      ['Card top up', '**1111'],
    ]);
  });

  it('calls a trade completed once both businesses have paid', async () => {
    const result = service.getResults({ types: ['Convert'] });
    // The state is "complete" and the bidder has paid in both trades, so only the owner's payment
    // can make the difference.
    const soldTrade = (fundsTransferredByOwner: boolean) => ({
      reference: `EL-${fundsTransferredByOwner}`,
      createdAt: '2026-03-01',
      transactionState: 'complete',
      offersDestined: [{ internalOrderForOwnerId: 9, fundsTransferredByBidder: true, fundsTransferredByOwner }],
    });
    // Both requests go to the same path and are told apart by their order alone: conversions
    // first, then trades.
    const [conversions, trades] = requestsTo('/profile/transaction-history/order');
    conversions.flush({ items: [] });
    trades.flush({ items: [soldTrade(false), soldTrade(true)] });
    expect((await result).items.map(({ status }) => status)).toEqual(['Pending', 'Completed']);
  });

  it('lists a sold part of a trade as a trade', async () => {
    const result = service.getResults({ types: ['Convert'] });
    const [conversions, trades] = requestsTo('/profile/transaction-history/order');
    conversions.flush({ items: [{ reference: 'EN-1', createdAt: '2026-03-01' }] });
    // The older date puts this row second, after the conversion.
    trades.flush({ items: [{ reference: 'IN-2', createdAt: '2026-02-01', isInternal: true }] });
    expect((await result).items.map(({ type }) => type)).toEqual(['Exchange Now', 'Exchange Later']);
  });

  it('reads more pages in parallel, but only if a filter leaves too few conversions', async () => {
    // Makes a full page of 50 orders, with references numbered from `from` so that pages don't
    // overlap.
    const orders = (from: number, transactionState: string) =>
      Array.from({ length: 50 }, (_, index) => ({ reference: `EN-${from + index}`, transactionState, status: 'x' }));
    const search = (status: string) => {
      const result = service.getResults({ types: ['Convert'], status: [status] });
      const [conversions, trades] = requestsTo('/profile/transaction-history/order');
      trades.flush({ items: [] });
      // A total of 150 at 50 per page leaves pages 2 and 3 to be read.
      conversions.flush({ items: orders(0, 'completed'), metadata: { total: 150 } });
      return result;
    };
    // The first page already holds 50 matching rows, so the search ends without asking for another
    // page.
    expect(await search('All')).toMatchObject({ hasMore: true, metadata: { totalResults: 50 } });
    const cancelled = search('Cancelled');
    // The next requests go out only after the first response has been processed, hence the
    // retries. Both must be there in the same attempt, which proves that page 3 doesn't wait for
    // page 2.
    await vi.waitFor(() => {
      const nextRequests = requestsTo('/profile/transaction-history/order');
      expect(nextRequests.map(({ request }) => request.params.get('page'))).toEqual(['2', '3']);
      // Page 2 has no match again, while page 3 holds 50 refunded orders, which count as
      // cancelled. That gives the 50 results below, with nothing left to read.
      for (const [index, request] of nextRequests.entries())
        request.flush({ items: orders(50 + index * 50, index ? 'refunded' : 'completed'), metadata: { total: 150 } });
    });
    expect(await cancelled).toMatchObject({ hasMore: false, metadata: { totalResults: 50 } });
  });

  it('shows the rows of the other sources when one fails, newest first', async () => {
    const result = service.getResults({ types: ['Transfer out', 'Convert', 'OTC'] });
    // Dates the conversion EN-0 on 1 March and the trade EN-1 on 2 March.
    for (const [index, request] of requestsTo('/profile/transaction-history/order').entries())
      request.flush({ items: [{ reference: `EN-${index}`, createdAt: `2026-03-0${index + 1}` }] });
    requestsTo('/deals/')[0].flush({ items: [{ referenceId: 'OTC-1', modifiedAt: '2026-03-01', status: 'settled' }] });
    requestsTo('/profile/requests/list')[0].flush({}, { status: 500, statusText: 'Broken' });
    const { items, failure } = await result;
    // EN-0 and OTC-1 share a date, so they keep the order of their sources.
    expect(items.map(({ reference }) => reference)).toEqual(['EN-1', 'EN-0', 'OTC-1']);
    expect(failure).toBeTruthy();
  });
});

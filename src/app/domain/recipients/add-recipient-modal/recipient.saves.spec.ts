/*
 * Runs `RecipientSaves` against Angular's HTTP testing back end, with `stored` as the accounts of
 * client 102. A save may read several times before it writes, so `sent` keeps answering reads
 * until the expected request turns up. Tests alter `stored` to play a colleague's change, a
 * deletion or an account that was added although its response got lost.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, type TestRequest, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import type { Recipient, RecipientDraft } from '@app/domain/wallets/recipient';
import { RecipientSaves } from './recipient.saves';

/** The back end only finds a client's recipients if the request names the client. */
describe("changing a client's recipient as an operator", () => {
  const oakline = { id: 901, currencyId: 1, accountNumber: '31926819', isSelfAccount: false } as Recipient;
  const draft = { ...oakline, currency: 'GBP' } as RecipientDraft;
  const edited = { ...draft, beneficiaryCity: 'Leeds' };
  const owner = { client: 102 };
  let saves: RecipientSaves;
  let backEnd: HttpTestingController;
  let stored: Recipient[];
  let total: number | undefined;
  let reads: TestRequest[];

  // Answers the open reads and returns their number, so `waitUntil` goes on polling while it's 0.
  // A read that doesn't name client 102 gets an empty list.
  const respondToReads = () => {
    const requests = backEnd.match(({ method }) => method === 'GET');
    // Without a total, this is `undefined`, and spreading it adds nothing to the response.
    const count = total && { metadata: { total } };
    for (const read of requests)
      read.flush({ items: read.request.params.get('userId') === '102' ? stored : [], ...count });
    reads.push(...requests);
    return requests.length;
  };
  const sent = (method: string) =>
    vi.waitUntil(() => {
      respondToReads();
      // `match` takes the requests it returns off the queue, so the caller has to answer this one.
      return backEnd.match((request) => request.method === method)[0];
    });

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    saves = TestBed.inject(RecipientSaves);
    backEnd = TestBed.inject(HttpTestingController);
    stored = [oakline];
    total = undefined;
    reads = [];
  });

  it('merges the edits into the current record', async () => {
    // The number differs from the one in `oakline` and `edited`, which agree with each other, so
    // only the city counts as an edit.
    stored = [{ ...oakline, accountNumber: '99998888' }];
    const end = saves.update(oakline, edited, owner, '246810');
    const { request } = await sent('PUT').then((put) => (put.flush({ account: stored[0] }), put));
    expect(request.body).toMatchObject({ accountNumber: '99998888', beneficiaryCity: 'Leeds' });
    await end;
  });

  it('keeps the currency that a colleague has since chosen, even if the response is empty', async () => {
    const inEuro = { currencyId: 2, currency: { id: 2, currencyName: 'EUR' } };
    stored = [{ ...oakline, ...inEuro }];
    const end = saves.update({ ...oakline, currency: { id: 1, currencyName: 'GBP' } }, edited, owner, '246810');
    const put = await sent('PUT');
    expect(put.request.body).toMatchObject({ currencyId: 2, currency: 'EUR', beneficiaryCity: 'Leeds' });
    // With no account in the response, the result has to come from the record that was read and
    // the one that was sent.
    put.flush(null);
    expect(await end).toMatchObject({ ...inEuro, beneficiaryCity: 'Leeds' });
  });

  it('saves nothing if the account is gone, even if it was loaded before', async () => {
    stored = [];
    // The expectation is attached before the reads are answered, so the rejection never goes
    // unhandled.
    const end = expect(saves.update(oakline, edited, owner, '246810')).rejects.toThrow('nothing was saved');
    await vi.waitUntil(respondToReads);
    await end;
    backEnd.expectNone(({ method }) => method === 'PUT');
  });

  it('deletes the account on screen without loading all others of a large client', async () => {
    total = 3000;
    const end = saves.remove(oakline, owner, '246810');
    (await sent('DELETE')).flush({ success: true });
    await end;
    // Loading all 3000 accounts would also ask for later pages.
    expect(reads.map(({ request }) => request.params.get('page'))).toEqual(['1', '1', '1', '1']);
  });

  it('finds a new account whose response was lost, and does not add it twice', async () => {
    stored = [];
    const end = saves.add(draft, owner, '246810');
    const request = await sent('POST');
    // The account only exists once the POST is out. `add` then has to resolve by finding it, since
    // no second POST is answered.
    stored = [oakline];
    request.error(new ProgressEvent('error'));
    await vi.waitUntil(respondToReads);
    await end;
  });
});

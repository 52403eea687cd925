/*
 * Tests how back-end responses are brought into the form that the application reads, and how paged
 * lists are read to their end. `normaliseList` returns a copy, whereas `withNumbers` and
 * `normaliseResponse` change the object they're given and return it. The paging tests pass async
 * functions in place of HTTP requests, which works because RxJS `from` accepts promises.
 */
import { fetchAllRows, newRows, normaliseList, normaliseResponse, withNumbers } from './responses';

describe('a response', () => {
  it.each([
    [null, ['items'], { items: [], totalCount: 0 }],
    [{ metadata: { total: 0 } }, ['items'], { items: [], metadata: { total: 0 } }],
    [{ items: [1, 2] }, ['items'], { items: [1, 2], metadata: { total: 2 } }],
    [{}, ['data', 'items'], { data: { items: [] } }],
    [{ accounts: [1], metadata: { total: 7 } }, ['accounts'], { accounts: [1], metadata: { total: 7 } }],
    [{ items: [1], metadata: undefined, totalCount: 7 }, ['items'], { metadata: { total: 7 }, totalCount: 7 }],
  ])('of %j contains a list under %j', (response, names, expected) => {
    // `toMatchObject` ignores the other count fields that `normaliseList` fills in.
    expect(normaliseList<object | null>(response, ...names)).toMatchObject(expected);
  });

  it('has numbers for amounts, rates and months, and keeps all other text unchanged', () => {
    const reference = {
      reference: '0042',
      accountNumber: '12345678',
      telephone: '700',
      transactionAmount: '000012345',
    };
    const order = { amountFrom: '1200.50', rate: '1.25', currency: 'GBP', price: 'on request', ...reference };
    expect(withNumbers({ items: [{ order, month: '3' }], balance: null })).toEqual({
      items: [{ order: { ...order, amountFrom: 1200.5, rate: 1.25 }, month: 3 }],
      balance: null,
    });
  });

  it('clears fields that are `null`, except for usage counts and what identity checks returned', () => {
    const unchanged = { lumralocalUsages: null, shuftiProData: { address: null }, ids: [null, 1] };
    const order = normaliseResponse({ accountTo: null, currencyFrom: { countryFlag: null }, ...unchanged });
    // Unlike `toEqual`, `toStrictEqual` tells a field set to `undefined` from a missing one. The
    // field has to remain, or merging the response would keep the old value.
    expect(order).toStrictEqual({ accountTo: undefined, currencyFrom: { countryFlag: undefined }, ...unchanged });
  });

  it('has numbers for ids, but not for references or ids that would lose digits', () => {
    const text = { nationalId: '204417', invoiceReferenceId: '2041', vendorMessageId: '7', paid: '1' };
    const others = [{ id: '0017' }, { id: '1234567890123456' }, { id: '6398c8a5' }, { id: null }];
    // List elements are judged by the list's name, so '3' becomes 3 because `userIds` is an id
    // field.
    expect(withNumbers({ id: '7', walletId: '12', userIds: ['3', 4], others, ...text })).toEqual({
      id: 7,
      walletId: 12,
      userIds: [3, 4],
      others,
      ...text,
    });
  });
});

describe('fetchAllRows', () => {
  const stored = Array.from({ length: 45 }, (_, index) => index);

  it.each([
    ['returned with its total, in pages of at most 20', { metadata: { total: 45 } }, 3],
    ['returned without a total, until a page is empty', {}, 4],
    ['returned with a total that is too high', { metadata: { total: 60 } }, 4],
  ])('reads every row of a list that is %s', async (_, counts, requests) => {
    // Pages hold 20, 20 and 5 rows, although 50 are requested. The third brings the count to 45,
    // which ends the reading if the total is 45. Otherwise a fourth, empty page ends it.
    const request = vi.fn(async ({ page }: { page: number }) => ({
      items: stored.slice((page - 1) * 20, page * 20),
      ...counts,
    }));
    expect(await fetchAllRows(request)).toEqual(stored);
    expect(request).toHaveBeenCalledTimes(requests);
  });

  it('stops when every page is the same, because the back end has no paging', async () => {
    // Page 2 starts with row 0 again, so `pagesOf` ends before yielding it and no row is returned
    // twice.
    expect(await fetchAllRows(async () => ({ items: stored }))).toEqual(stored);
  });
});

it('finds new rows by the timestamp of the newest one, whatever the local clock says', async () => {
  const row = (id: number, createdAt: string) => ({ id, createdAt });
  const rows = [row(2, '2031-05-01T10:00:00Z'), row(1, '2031-04-30T10:00:00Z')];
  const read = newRows<(typeof rows)[0]>((from) => async () => {
    const items = rows.filter(({ createdAt }) => !from || new Date(createdAt) >= from);
    return { items, metadata: { total: items.length } };
  });
  // The starting time is inclusive, so the first call already returns the newest row.
  expect(await read()).toEqual([rows[0]]);
  rows.unshift(row(3, '2031-05-01T10:00:02Z'));
  // The starting time doesn't move between calls, so row 2 is returned again.
  expect((await read()).map(({ id }) => id)).toEqual([3, 2]);
});

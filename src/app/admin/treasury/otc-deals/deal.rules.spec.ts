/*
 * Checks the rules for rates, settlement days and filters, and the path of a form through
 * `dealSchema` and `dealOf`. The cases sit on or next to the limits, so a changed comparison or
 * rounding makes one fail. The form cases start from one valid form and change a few fields.
 */
import { CUSTOM_DATE, type DealForm, dealOf, dealSchema } from './deal.form';
import { noFilter, isFarFromMarket, queryOf, settlementFilter, displayRate, tenors } from './deal.rules';

/**
 * Valid as it stands. The market amount of 0 is what keeps `pnl` out of the deal.
 */
const form: DealForm = {
  companyId: '611',
  sell: { currency: 'GBP', amount: 1000 },
  buy: { currency: 'EUR', amount: 1250 },
  trade: { currency: 'EUR', amount: 1250 },
  market: { currency: 'EUR', amount: 0 },
  pnlComments: '',
  expirationPeriodMins: 30,
  inward: 'T+0',
  inwardDay: null,
  outward: CUSTOM_DATE,
  outwardDay: new Date(2026, 2, 6),
  lumraAccountId: null,
  comments: '',
};

describe('a deal', () => {
  // The limit is 5% of the amount sold: 50,000 of 1,000,000 is exactly on it and is inverted,
  // while 51 of 1,000 is just above 50 and isn't.
  it.each([
    [1000, 1250, { rate: 1.25, isInverse: false }],
    [1_000_000, 50_000, { rate: 20, isInverse: true }],
    [1000, 51, { rate: 0.051, isInverse: false }],
    [1000, 0, null],
  ])('that sells %d for %d shows the rate %o', (sold, bought, rate) => {
    expect(displayRate(sold, bought)).toEqual(rate);
  });

  // 1,250 is expected. 1,375 is off by exactly 10%, which still passes; 1,400 is off by 150, and
  // 150 × 10 exceeds 1,250.
  it.each([
    [1375, false],
    [1125, false],
    [1400, true],
    [1100, true],
  ])('of 1,000 for %d is far from a market rate of 1.25: %s', (bought, isFar) => {
    expect(isFarFromMarket(1000, bought, 1.25)).toBe(isFar);
  });

  // The offsets count days from the start date. 6 March 2026 is a Friday, so the weekend moves the
  // second day to offset 3.
  it.each([
    ['2026-03-02', [0, 1, 2]],
    ['2026-03-05', [0, 1, 4]],
    ['2026-03-06', [0, 3, 4]],
    ['2026-03-07', [2, 3, 4]],
    ['2026-03-08', [1, 2, 3]],
  ])('can be settled on the next working days from %s', (today, offsets) => {
    const start = Date.parse(`${today}T00:00:00.000Z`);
    const dates = offsets.map((days) => new Date(start + days * 86_400_000).toISOString());
    expect(tenors(`${today}T00:00:00.000Z`).map(({ date }) => date)).toEqual(dates);
  });

  it('is sent with the amount sold per unit bought, the selected day, and no incomplete profit and loss', () => {
    expect(dealOf(form, { 'T+0': '2026-03-02T00:00:00.000Z' })).toMatchObject({
      companyId: '611',
      sellToBuyFxRate: 0.8,
      inwardSettlementTime: { date: '2026-03-02T00:00:00.000Z', hint: 'T+0' },
      outwardSettlementTime: { date: '2026-03-06T00:00:00.000Z', hint: CUSTOM_DATE },
    });
    expect(dealOf(form, {})).not.toHaveProperty('pnl');
  });

  // Each field is listed once per error, in the order in which the schema reports them.
  it.each([
    [{}, []],
    [{ companyId: null }, ['companyId']],
    [{ sell: { currency: 'GBP', amount: 0 } }, ['sell']],
    [{ buy: { currency: 'GBP', amount: 10 } }, ['buy']],
    [{ expirationPeriodMins: null, inward: null }, ['expirationPeriodMins', 'inward']],
    [{ outwardDay: null }, ['outwardDay']],
  ])('with %o has errors in %o', (change, fields) => {
    const { error } = dealSchema.safeParse({ ...form, ...change });
    expect((error?.issues ?? []).map(({ path }) => path.join())).toEqual(fields);
  });

  // Each choice has to clear the dates of the one before, or both sides' limits would apply
  // together.
  it('is searched for without leftovers of an earlier filter', () => {
    const dueInward = { ...noFilter, ...settlementFilter('inward', 'due') };
    expect(Object.keys(queryOf(dueInward))).toEqual(['status', 'inwardStartDate']);
    const overdueOutward = { ...dueInward, ...settlementFilter('outward', 'notPaid') };
    expect(Object.keys(queryOf(overdueOutward))).toEqual(['status', 'outwardEndDate']);
    expect(queryOf({ ...overdueOutward, ...settlementFilter('inward', 'all'), isPnlRecorded: false })).toEqual({
      isPnlRecorded: false,
    });
  });
});

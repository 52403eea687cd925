/*
 * Checks date arithmetic, date ranges and the texts made from dates. The first block repeats its
 * tests in three zones and builds local results from local fields, so that the same expectations
 * hold in each. The tests after it need no zone, as their inputs are UTC moments or plain numbers.
 */
import { DateUtils, endOfToday, spanOf } from './date.utils';

describe.each(['America/New_York', 'UTC', 'Asia/Tokyo'])('in %s', (zone) => {
  beforeEach(() => void vi.stubEnv('TZ', zone));
  afterEach(() => void vi.unstubAllEnvs());

  it('a statement month runs from its first to its last millisecond', () => {
    expect(DateUtils.getStartDate('2024-02-10')).toEqual(new Date(2024, 1, 1));
    expect(DateUtils.getEndDate('2024-01-31')).toEqual(new Date(2024, 0, 31, 23, 59, 59, 999));
    expect(DateUtils.getMonthName('2024-02-01')).toBe('February');
  });

  // Midnight UTC on 5 March is still 19:00 on 4 March in New York, so the day is read in UTC. A
  // date built from local fields needs `false`: midnight on 22 March in Tokyo is 15:00 UTC on the
  // 21st.
  it('shows a due date as the day that was stored', () => {
    expect(DateUtils.getFormatedDate('2024-03-05T00:00:00.000Z')).toBe('5th March 2024');
    expect(DateUtils.getFormatedDate('2024-03-05')).toBe('5th March 2024');
    expect(DateUtils.getFormatedDate(new Date(2024, 2, 22), false)).toBe('22nd March 2024');
    expect(DateUtils.getFormatedDate(null)).toBe('-');
  });

  it('converts a picked day to midnight UTC of that day, or of the next', () => {
    const picked = new Date(2024, 2, 31, 18, 30);
    expect(DateUtils.convertToUTCISO(picked)).toBe('2024-03-31T00:00:00.000Z');
    expect(DateUtils.convertToUTCISO(picked, true)).toBe('2024-04-01T00:00:00.000Z');
    expect(DateUtils.convertToUTCISO(null)).toBe('');
  });

  // The clock stands at 18:30:12, yet `dateTo` is 23:59:59.999. A missing start leaves `dateFrom`
  // out.
  it('starts a date range at local midnight, and ends it with the last millisecond of its last day, even today', () => {
    vi.useFakeTimers({ now: new Date(2024, 2, 31, 18, 30, 12) });
    const [first, today] = [new Date(2024, 2, 30, 9), new Date(2024, 2, 31)];
    expect(spanOf({ from: first, to: first })).toEqual({
      dateFrom: new Date(2024, 2, 30).getTime(),
      dateTo: new Date(2024, 2, 30, 23, 59, 59, 999).getTime(),
    });
    expect(spanOf({ from: null, to: today })).toEqual({ dateTo: endOfToday() });
    vi.useRealTimers();
  });

  // Days that don't exist roll over: 31 February 2024 becomes 2 March, and 29 February 2023
  // becomes 1 March.
  it.each([
    [{ days: 7 }, '2024-03-05T10:00', '2024-03-12T10:00'],
    [{ months: 1 }, '2024-01-31T00:00', '2024-03-02T00:00'],
    [{ years: -1, hours: 2 }, '2024-02-29T00:00', '2023-03-01T02:00'],
  ])('%o after %s is %s', (amount, start, end) => {
    expect(DateUtils.plus(amount, start)).toEqual(new Date(end));
    const backwards = Object.fromEntries(Object.entries(amount).map(([unit, count]) => [unit, -count]));
    expect(DateUtils.minus(backwards, start)).toEqual(new Date(end));
  });
});

// The span is 2.5 days, so 60 hours but 2 whole days. Backwards, -2.5 is rounded down to -3, and a
// missing end counts as no span.
it('gives the whole span in each unit', () => {
  const [start, end] = ['2024-01-10T00:00:00Z', '2024-01-12T12:00:00Z'];
  expect(DateUtils.getDateDifference(start, end)).toEqual({
    years: 0,
    months: 0,
    days: 2,
    hours: 60,
    minutes: 3600,
    seconds: 216000,
  });
  expect(DateUtils.getDateDifference(end, start, ['days'])).toEqual({ days: -3 });
  expect(DateUtils.getDateDifference(start, null, ['days'])).toEqual({ days: 0 });
});

it.each([
  [1, 'st'],
  [2, 'nd'],
  [3, 'rd'],
  [4, 'th'],
  [11, 'th'],
  [12, 'th'],
  [13, 'th'],
  [21, 'st'],
  [31, 'st'],
])('day %i ends in "%s"', (day, suffix) => expect(DateUtils.getDayOfMonthSuffix(day)).toBe(suffix));

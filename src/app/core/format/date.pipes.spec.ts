/*
 * Checks the pipes that show dates, times and spans, in zones west of, at and east of UTC, so that
 * a day read in the wrong zone shows up as its neighbour. Each test starts with a stopped clock at
 * 14:30 local time on 5 March 2024, which "today" and the time since a moment refer to. Missing
 * and unreadable values go through the same tables as valid ones.
 */
import { FormatDatePipe } from './format-date.pipe';
import { FormatDateTimeZone } from './format-date-time-zone.pipe';
import { GroupByDatePipe } from './group-by-date.pipe';
import { HumanizeTimePipe } from './humanize-time.pipe';
import { NotificationTime } from '@app/domain/messages/notification-time.pipe';

describe.each(['America/New_York', 'UTC', 'Asia/Tokyo'])('in %s', (zone) => {
  beforeEach(() => {
    // The zone has to be set first, since the date below is built from local fields.
    vi.stubEnv('TZ', zone);
    vi.useFakeTimers({ now: new Date(2024, 2, 5, 14, 30) });
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllEnvs();
  });

  it.each([
    ['1990-05-01', '01 May 1990'],
    ['2024-03-05T23:59:59', '05 Mar 2024'],
    [null, '-'],
    [undefined, '-'],
    ['', '-'],
    ['soon', '-'],
  ])('shows the date %o as %s', (value, expected) => {
    expect(new FormatDatePipe().transform(value)).toBe(expected);
  });

  it('shows a moment with its time zone, and can read that text back', () => {
    const text = new FormatDateTimeZone().transform(new Date(2024, 2, 5, 14, 3, 9));
    expect(text).toMatch(/^Tue Mar 05 2024 14:03:09 GMT[+-]\d{4} \(.+\)$/);
    expect(new FormatDatePipe().transform(text)).toBe('05 Mar 2024');
    expect(new FormatDateTimeZone().transform(null)).toBe('-');
  });

  it.each([
    ['2024-03-05T00:30', '12:30 AM'],
    ['2024-03-05T23:05', '11:05 PM'],
    ['2024-03-04T15:45', 'MAR 04 2024 03:45 PM'],
    [null, '-'],
  ])('shows the time of a notification from %s as %s', (value, expected) => {
    expect(new NotificationTime().transform(value)).toBe(expected);
  });

  // From 14:28:40 to 14:30 it's 80 seconds, rounded to 1 minute. From midnight on 2 March it's 3
  // days and 14.5 hours, rounded to 4 days.
  it.each([
    ['2024-03-05T14:28:40', '1 minute'],
    ['2024-03-02', '4 days'],
    [null, 'never'],
    ['soon', 'never'],
  ])('describes the time since %s as "%s"', (value, expected) =>
    expect(new HumanizeTimePipe().transform(value, 'never')).toBe(expected),
  );

  // Groups follow the first appearance of their label, so the entry at 23:00 joins "Today" at the
  // front although it comes fifth.
  it('groups a list into today, yesterday and months', () => {
    const list = ['2024-03-05', '2024-03-04', '2024-03-01', '2023-03-01', '2024-03-05T23:00', null];
    const records = list.map((at) => ({ at }));
    const groups = new GroupByDatePipe().transform(records, 'at');
    expect(groups?.map(({ date, elements }) => [date, elements.length])).toEqual([
      ['Today', 2],
      ['Yesterday', 1],
      ['March 2024', 1],
      ['March 2023', 1],
      ['-', 1],
    ]);
    expect(new GroupByDatePipe().transform([], 'at')).toBeNull();
  });

  // 29 February is yesterday here, but the label "Yesterday" also needs the same month.
  it('on the first of a month, groups the day before under its own month', () => {
    vi.setSystemTime(new Date(2024, 2, 1, 12));
    expect(new GroupByDatePipe().transform([{ at: '2024-02-29' }], 'at')?.[0].date).toBe('February 2024');
  });
});

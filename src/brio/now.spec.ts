/*
 * Traces one shared offset through five responses, so each expectation depends on the calls before
 * it.
 */
import { now, setClock } from './now';
import { resetClock } from './now.testing';

it("follows the back end's clock, and moves no further than a response proves", () => {
  vi.useFakeTimers({ now: Date.parse('2026-03-02T10:00:00.400Z') });
  const timeAfter = (date: string | null, duration = 0) => {
    setClock(date, duration);
    return new Date(now()).toISOString().slice(0, -1);
  };
  expect(timeAfter('Mon, 02 Mar 2026 10:00:00 GMT')).toBe('2026-03-02T10:00:00.400');
  expect(timeAfter(null)).toBe('2026-03-02T10:00:00.400');
  // The offset may place the time between 10:00:00.000 and 10:00:01.300, a second plus the
  // duration; coming from a day ahead, it stops at the upper end.
  expect(timeAfter('Sun, 01 Mar 2026 10:00:00 GMT', 300)).toBe('2026-03-01T10:00:01.300');
  expect(timeAfter('Sun, 01 Mar 2026 10:00:01 GMT', 300)).toBe('2026-03-01T10:00:01.300');
  expect(timeAfter('Mon, 02 Mar 2026 10:00:00 GMT')).toBe('2026-03-02T10:00:00.000');
  resetClock();
  vi.useRealTimers();
});

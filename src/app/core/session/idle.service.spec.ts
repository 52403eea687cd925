/*
 * Tests the idle countdown on fake timers, with a stub for the request that corrects `now()`. With
 * 60 idle seconds and the 30-second warning, a session lasts 90 seconds from the last activity.
 * The timers are faked before the service is created, because it reads the clocks at once.
 */
import { TestBed } from '@angular/core/testing';
import { defer, of } from 'rxjs';

import { VersionService } from '@app/core/pages/version.service';
import { setClock } from '@brio/now';
import { resetClock } from '@brio/now.testing';
import { IdleService } from './idle.service';

describe('IdleService', () => {
  let backEndTime: () => number;

  beforeEach(() => {
    vi.useFakeTimers();
    backEndTime = Date.now;
    // `defer` reads `backEndTime` at each subscription, so a test can still replace it after the
    // service exists.
    const getLatestVersion = () =>
      defer(() => {
        setClock(new Date(backEndTime()).toUTCString(), 0);
        return of({});
      });
    TestBed.configureTestingModule({ providers: [{ provide: VersionService, useValue: { getLatestVersion } }] });
  });
  afterEach(() => {
    resetClock();
    vi.useRealTimers();
  });

  it('warns for 30 seconds and then times out, unless the user comes back', async () => {
    const idle = TestBed.inject(IdleService);
    const events: unknown[] = [];
    idle.idleStart.subscribe(() => events.push('idle'));
    idle.idleEnd.subscribe(() => events.push('back'));
    idle.timedOut.subscribe(() => events.push('out'));
    idle.idleSeconds = 60;
    idle.watch();

    // The warning starts at 60 seconds, and the movement at 75 restarts the count. After 59 more,
    // 31 are left, just too many for a warning.
    await vi.advanceTimersByTimeAsync(75_000);
    document.dispatchEvent(new Event('mousemove'));
    await vi.advanceTimersByTimeAsync(59_000);
    expect(events).toEqual(['idle', 'back']);
    await vi.advanceTimersByTimeAsync(32_000);
    expect(events).toEqual(['idle', 'back', 'idle', 'out']);
  });

  it('counts activity in another tab of the session', async () => {
    const idle = TestBed.inject(IdleService);
    const timedOut = vi.fn();
    idle.timedOut.subscribe(timedOut);
    idle.idleSeconds = 60;
    idle.session = 'ours';
    idle.watch();
    await vi.advanceTimersByTimeAsync(50_000);
    const [listener, tab] = [new BroadcastChannel('activity'), new BroadcastChannel('activity')];
    // Channel messages don't follow the fake timers, so a separate listener shows when this one
    // has been delivered.
    const received = new Promise((resolve) => (listener.onmessage = resolve));
    tab.postMessage('ours');
    await received;
    [listener, tab].forEach((channel) => channel.close());
    // Without the message, 40 would be left.
    expect(idle['secondsLeft']()).toBe(90);
  });

  it.each([
    ['a computer that was asleep', 3_600_000, 0, 1],
    ['a clock that was an hour behind and is corrected', 3_600_000, -3_600_000, 0],
    ['a clock that was an hour ahead and is corrected', -3_600_000, 3_600_000, 0],
  ])('with %s, asks the back end for the time and ends only idle sessions', async (_, jump, behind, timeouts) => {
    const idle = TestBed.inject(IdleService);
    const timedOut = vi.fn();
    idle.timedOut.subscribe(timedOut);
    idle.idleSeconds = 60;
    idle.watch();
    // Moves `Date` but not `performance.now()`, which the service notices as a jump. After sleep
    // the back end confirms the extra hour, and in the other rows its time cancels the jump.
    vi.setSystemTime(Date.now() + jump);
    backEndTime = () => Date.now() + behind;
    document.dispatchEvent(new Event('mousemove'));
    await vi.advanceTimersByTimeAsync(30_000);
    expect(timedOut).toHaveBeenCalledTimes(timeouts);
    idle.stop();
  });
});

import { TestBed } from '@angular/core/testing';

import { IdleService } from './idle.service';

describe('IdleService', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it('warns for 30 seconds, unless the user comes back, and then ends', async () => {
    const idle = TestBed.inject(IdleService);
    const seen: unknown[] = [];
    idle.idleStart.subscribe(() => seen.push('idle'));
    idle.idleEnd.subscribe(() => seen.push('back'));
    idle.timedOut.subscribe(() => seen.push('out'));
    idle.idle = 60;
    idle.watch();

    await vi.advanceTimersByTimeAsync(75_000);
    document.dispatchEvent(new Event('mousemove'));
    await vi.advanceTimersByTimeAsync(59_000);
    expect(seen).toEqual(['idle', 'back']);
    await vi.advanceTimersByTimeAsync(32_000);
    expect(seen).toEqual(['idle', 'back', 'idle', 'out']);
  });

  it('counts what is done in another tab of the session', async () => {
    const idle = TestBed.inject(IdleService);
    const out = vi.fn();
    idle.timedOut.subscribe(out);
    idle.idle = 60;
    idle.session = 'ours';
    idle.watch();
    await vi.advanceTimersByTimeAsync(50_000);
    vi.useRealTimers();
    const [heard, tab] = [new BroadcastChannel('activity'), new BroadcastChannel('activity')];
    const isHeard = new Promise((resolve) => (heard.onmessage = resolve));
    tab.postMessage('ours');
    await isHeard;
    [heard, tab].forEach((one) => one.close());
    expect(idle['secondsLeft']()).toBe(90);
  });

  it('does not take the waking of a sleeping machine for activity', async () => {
    const idle = TestBed.inject(IdleService);
    const out = vi.fn();
    idle.timedOut.subscribe(out);
    idle.idle = 60;
    idle.watch();
    vi.setSystemTime(Date.now() + 3_600_000);
    document.dispatchEvent(new Event('mousemove'));
    expect(out).toHaveBeenCalledOnce();
  });
});

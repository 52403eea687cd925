import { Service } from '@angular/core';
import { Subject, Subscription, fromEvent, interval, merge, throttleTime } from 'rxjs';

const activity = ['mousemove', 'keydown', 'wheel', 'mousedown', 'touchstart', 'touchmove', 'scroll'];

/**
 * Watches for a user who has gone: after the idle period a warning runs, then the time is out.
 * It counts by the clock, since browsers hold back the timers of hidden pages and sleeping machines.
 */
@Service()
export class IdleService {
  /** Seconds without activity until the warning. */
  idle = 20 * 60;
  /** Seconds of warning until the time is out. */
  timeout = 30;

  readonly idleStart = new Subject<void>();
  readonly idleEnd = new Subject<void>();
  /** The seconds left, once a second. */
  readonly timeoutWarning = new Subject<number>();
  readonly timedOut = new Subject<void>();
  readonly ping = new Subject<void>();

  /** Work in another tab of this session counts too. */
  session: string | null = null;

  private readonly tabs = new BroadcastChannel('activity');
  private running?: Subscription;
  private lastActivity = 0;
  private isIdle = false;

  constructor() {
    this.tabs.onmessage = ({ data }) => data === this.session && this.running?.closed === false && this.noteActivity();
  }

  watch(): void {
    this.stop();
    this.lastActivity = Date.now();
    this.running = merge(...activity.map((name) => fromEvent(document, name, { capture: true, passive: true })))
      .pipe(throttleTime(500))
      .subscribe(() => {
        this.tabs.postMessage(this.session);
        this.noteActivity();
      });
    this.running.add(interval(1000).subscribe(() => this.tick()));
    this.running.add(interval(15_000).subscribe(() => !this.isIdle && this.ping.next()));
  }

  stop(): void {
    this.running?.unsubscribe();
    this.isIdle = false;
  }

  private noteActivity(): void {
    // What wakes a sleeping machine comes too late.
    if (this.secondsLeft() <= 0) return this.tick();
    this.lastActivity = Date.now();
    if (!this.isIdle) return;
    this.isIdle = false;
    this.idleEnd.next();
  }

  private tick(): void {
    const left = this.secondsLeft();
    if (left > this.timeout) return;
    if (!this.isIdle) {
      this.isIdle = true;
      this.idleStart.next();
    }
    if (left > 0) return this.timeoutWarning.next(left);
    this.stop();
    this.timedOut.next();
  }

  private secondsLeft(): number {
    return Math.ceil(this.idle + this.timeout - (Date.now() - this.lastActivity) / 1000);
  }
}

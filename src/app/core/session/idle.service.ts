import { Service, inject } from '@angular/core';
import { Subject, Subscription, firstValueFrom, fromEvent, interval, merge, throttleTime, timeout } from 'rxjs';

import { VersionService } from '@app/core/pages/version.service';
import { now } from '@brio/now';

const activity = ['mousemove', 'keydown', 'wheel', 'mousedown', 'touchstart', 'touchmove', 'scroll'];

/** In milliseconds: who has gone is not left signed in for longer. */
const LONGEST_LOOK = 3000;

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

  private readonly versions = inject(VersionService);
  private readonly tabs = new BroadcastChannel('activity');
  private running?: Subscription;
  private lastActivity = 0;
  private isIdle = false;
  private isJudging = false;

  constructor() {
    this.tabs.onmessage = ({ data }) => data === this.session && this.running?.closed === false && this.noteActivity();
  }

  watch(): void {
    this.stop();
    this.lastActivity = now();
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
    if (this.isOut()) return void this.judge();
    this.lastActivity = now();
    if (!this.isIdle) return;
    this.isIdle = false;
    this.idleEnd.next();
  }

  private tick(): void {
    if (this.isOut()) return void this.judge();
    const left = this.secondsLeft();
    if (left > this.timeout) return;
    if (!this.isIdle) {
      this.isIdle = true;
      this.idleStart.next();
    }
    this.timeoutWarning.next(left);
  }

  /** A clock that was set looks like a machine that has slept: the next answer of the back end tells one from the other. */
  private async judge(): Promise<void> {
    if (this.isJudging) return;
    this.isJudging = true;
    const { running } = this;
    await firstValueFrom(this.versions.getLatestVersion().pipe(timeout(LONGEST_LOOK))).catch(() => undefined);
    this.isJudging = false;
    if (running?.closed !== false || !this.isOut()) return;
    if (this.secondsLeft() > 0) return void (this.lastActivity = now());
    this.stop();
    this.timedOut.next();
  }

  /** The time is out, or the last activity has not been yet. */
  private isOut(): boolean {
    const left = this.secondsLeft();
    return left <= 0 || left > this.idle + this.timeout;
  }

  private secondsLeft(): number {
    return Math.ceil(this.idle + this.timeout - (now() - this.lastActivity) / 1000);
  }
}

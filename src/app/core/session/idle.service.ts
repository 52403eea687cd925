import { Service, inject } from '@angular/core';
import { Subject, Subscription, firstValueFrom, fromEvent, interval, merge, throttleTime, timeout } from 'rxjs';

import { VersionService } from '@app/core/pages/version.service';
import { browserTime, now } from '@brio/now';

const activity = ['mousemove', 'keydown', 'wheel', 'mousedown', 'touchstart', 'touchmove', 'scroll'];

/** Milliseconds to wait for the back end's time. If it doesn't respond, users who have left must still be signed out. */
const LONGEST_LOOK = 3000;

const moment = () => ({ time: now(), browser: browserTime(), watch: performance.now() });

/**
 * Detects inactivity: after the idle period a warning counts down, and then the session times out. Time is measured by
 * `performance.now()`, since the machine's clock can be changed. As `performance.now()` may stop while the machine sleeps, the
 * time asleep is added.
 */
@Service()
export class IdleService {
  /** Seconds without activity until the warning appears. */
  idle = 20 * 60;
  /** Seconds from the warning until the session times out. */
  timeout = 30;

  readonly idleStart = new Subject<void>();
  readonly idleEnd = new Subject<void>();
  /** Emits the seconds left, once a second. */
  readonly timeoutWarning = new Subject<number>();
  readonly timedOut = new Subject<void>();
  readonly ping = new Subject<void>();

  /** Identifies the session to its other tabs, whose activity counts here too. */
  session: string | null = null;

  private readonly versions = inject(VersionService);
  private readonly tabs = new BroadcastChannel('activity');
  private running?: Subscription;
  private lastActivity = 0;
  /** Milliseconds the machine has slept since the last activity. */
  private slept = 0;
  private lastLook = moment();
  private isIdle = false;
  private isAsking = false;

  constructor() {
    this.tabs.onmessage = ({ data }) => data === this.session && this.running?.closed === false && this.noteActivity();
  }

  watch(): void {
    this.stop();
    this.restart();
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

  private restart(): void {
    this.lastActivity = performance.now();
    this.slept = 0;
    this.lastLook = moment();
  }

  private noteActivity(): void {
    // A key press that wakes the machine must not rescue a session that expired while it slept.
    if (this.hasJumped() || this.secondsLeft() <= 0) return this.tick();
    this.restart();
    if (!this.isIdle) return;
    this.isIdle = false;
    this.idleEnd.next();
  }

  private tick(): void {
    if (this.hasJumped()) return void this.addSleep();
    this.lastLook = moment();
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

  /** Whether the browser's clock was changed or the machine has slept. */
  private hasJumped(): boolean {
    const { browser, watch } = this.lastLook;
    return Math.abs(browserTime() - browser - (performance.now() - watch)) > 2000;
  }

  /** Asks the back end for the time, which tells sleep from a changed clock: each response corrects `now()`. */
  private async addSleep(): Promise<void> {
    if (this.isAsking) return;
    this.isAsking = true;
    const [{ running }, { time, watch }] = [this, this.lastLook];
    await firstValueFrom(this.versions.getLatestVersion().pipe(timeout(LONGEST_LOOK))).catch(() => undefined);
    this.isAsking = false;
    if (running !== this.running || running?.closed) return;
    this.slept += Math.max(0, now() - time - (performance.now() - watch));
    this.lastLook = moment();
    this.tick();
  }

  private secondsLeft(): number {
    return Math.ceil(this.idle + this.timeout - (performance.now() - this.lastActivity + this.slept) / 1000);
  }
}

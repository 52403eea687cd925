import { Service, inject } from '@angular/core';
import { Subject, Subscription, firstValueFrom, fromEvent, interval, merge, throttleTime, timeout } from 'rxjs';

import { VersionService } from '@app/core/pages/version.service';
import { browserTime, now } from '@brio/now';

const activityEvents = ['mousemove', 'keydown', 'wheel', 'mousedown', 'touchstart', 'touchmove', 'scroll'];

/** Milliseconds to wait for the back end's time. If it doesn't respond, users who have left must still be signed out. */
const CLOCK_TIMEOUT = 3000;

const readClocks = () => ({ time: now(), browser: browserTime(), monotonic: performance.now() });

/**
 * Detects inactivity: after the idle period a warning counts down, and then the session times out. Time is measured by
 * `performance.now()`, since the machine's clock can be changed. As `performance.now()` may stop while the machine sleeps, the
 * time asleep is added.
 */
@Service()
export class IdleService {
  /** Seconds without activity until the warning appears. */
  idleSeconds = 20 * 60;
  /** Seconds from the warning until the session times out. */
  warningSeconds = 30;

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
  private sleepTime = 0;
  private lastClocks = readClocks();
  private isIdle = false;
  private isCheckingClock = false;

  constructor() {
    this.tabs.onmessage = ({ data }) => data === this.session && this.running?.closed === false && this.noteActivity();
  }

  watch(): void {
    this.stop();
    this.restart();
    this.running = merge(...activityEvents.map((name) => fromEvent(document, name, { capture: true, passive: true })))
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
    this.sleepTime = 0;
    this.lastClocks = readClocks();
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
    this.lastClocks = readClocks();
    const secondsLeft = this.secondsLeft();
    if (secondsLeft > this.warningSeconds) return;
    if (!this.isIdle) {
      this.isIdle = true;
      this.idleStart.next();
    }
    if (secondsLeft > 0) return this.timeoutWarning.next(secondsLeft);
    this.stop();
    this.timedOut.next();
  }

  /** Whether the browser's clock was changed or the machine has slept. */
  private hasJumped(): boolean {
    const { browser, monotonic } = this.lastClocks;
    return Math.abs(browserTime() - browser - (performance.now() - monotonic)) > 2000;
  }

  /** Asks the back end for the time, which tells sleep from a changed clock: each response corrects `now()`. */
  private async addSleep(): Promise<void> {
    if (this.isCheckingClock) return;
    this.isCheckingClock = true;
    const [{ running }, { time, monotonic }] = [this, this.lastClocks];
    await firstValueFrom(this.versions.getLatestVersion().pipe(timeout(CLOCK_TIMEOUT))).catch(() => undefined);
    this.isCheckingClock = false;
    if (running !== this.running || running?.closed) return;
    this.sleepTime += Math.max(0, now() - time - (performance.now() - monotonic));
    this.lastClocks = readClocks();
    this.tick();
  }

  private secondsLeft(): number {
    return Math.ceil(
      this.idleSeconds + this.warningSeconds - (performance.now() - this.lastActivity + this.sleepTime) / 1000,
    );
  }
}

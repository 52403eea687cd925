import { computed, signal, untracked } from '@angular/core';
import { startOfDay } from 'date-fns';

const TICK = 10_000;

const ticks = signal(0);
let isRunning = false;

/** How far the back end's clock is ahead of the browser's, which may be days off. */
const clockOffset = signal(0);

/**
 * The current time by the back end's clock, which dates all records. Whatever is computed or rendered with it stays current, also
 * after the machine has been asleep.
 */
export function now(): number {
  if (!isRunning) {
    isRunning = true;
    setInterval(() => ticks.update((count) => count + 1), TICK);
  }
  ticks();
  return browserTime() + clockOffset();
}

const midnight = computed(() => +startOfDay(now()));
let currentDay = new Date(0);

/** The current day, also on a page that was opened yesterday. */
export function today(): Date {
  midnight();
  const start = startOfDay(untracked(now));
  // Returns the same object all day, so that whatever depends on it doesn't change.
  if (+start !== +currentDay) currentDay = start;
  return currentDay;
}

/**
 * Sets the clock by the `Date` of a response, which is in whole seconds. `duration` is how long the request took, in
 * milliseconds. The date was written within that time, so the clock only moves if it doesn't fit.
 */
export function setClock(date: string | null, duration: number): void {
  const serverTime = Date.parse(date ?? '');
  if (Number.isNaN(serverTime)) return;
  const minOffset = serverTime - browserTime();
  const maxOffset = minOffset + duration + 1000;
  clockOffset.update((offset) => Math.max(minOffset, Math.min(offset, maxOffset)));
}

/** The time by the browser's clock, which may be changed at any moment. */
export function browserTime(): number {
  // eslint-disable-next-line no-restricted-syntax -- the only place that asks the browser
  return Date.now();
}

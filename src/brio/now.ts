import { computed, signal, untracked } from '@angular/core';
import { startOfDay } from 'date-fns';

const STEP = 10_000;

const passed = signal(0);
let isRunning = false;

/** By how much the back end's clock is ahead of the browser's, which may be days off. */
const ahead = signal(0);

/**
 * The time, by the clock of the back end, which dates all records. What is computed or drawn with it follows the clock,
 * also after the machine has slept.
 */
export function now(): number {
  if (!isRunning) {
    isRunning = true;
    setInterval(() => passed.update((steps) => steps + 1), STEP);
  }
  passed();
  return browserTime() + ahead();
}

const midnight = computed(() => +startOfDay(now()));
let day = new Date(0);

/** The day it is, also on a page that was opened yesterday. */
export function today(): Date {
  midnight();
  const start = startOfDay(untracked(now));
  // The same day is the same value, for whatever depends on it.
  if (+start !== +day) day = start;
  return day;
}

/**
 * Sets the clock by the `Date` of an answer, in whole seconds, whose request took this many milliseconds. The date was
 * written within that time: only a clock that does not fit is moved.
 */
export function setClock(date: string | null, duration: number): void {
  const second = Date.parse(date ?? '');
  if (Number.isNaN(second)) return;
  const earliest = second - browserTime();
  const latest = earliest + duration + 1000;
  ahead.update((held) => Math.max(earliest, Math.min(held, latest)));
}

/** What the browser's clock says, which may be set at any moment. */
export function browserTime(): number {
  // eslint-disable-next-line no-restricted-syntax -- the only place that asks the browser
  return Date.now();
}

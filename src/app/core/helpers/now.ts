import { computed, signal } from '@angular/core';
import { startOfDay } from 'date-fns';

const STEP = 10_000;

const passed = signal(0);
let isRunning = false;

/** The time. What is computed or drawn with it follows the clock, also after the machine has slept. */
export function now(): number {
  if (!isRunning) {
    isRunning = true;
    setInterval(() => passed.update((steps) => steps + 1), STEP);
  }
  passed();
  return Date.now();
}

/** The day it is, also on a page that was opened yesterday. */
export const today = computed(() => startOfDay(now()), { equal: (one, other) => +one === +other });

import { DestroyRef, computed, inject, signal } from '@angular/core';
import { now } from '@brio/now';

/** A countdown in seconds, which stops when its component is destroyed. Starting again replaces the previous one. */
export function countdown() {
  const left = signal(0);
  let timer: ReturnType<typeof setInterval> | undefined;
  inject(DestroyRef).onDestroy(() => clearInterval(timer));
  return {
    left: left.asReadonly(),
    /** "04:59" */
    text: computed(() => clock(left())),
    start(seconds: number) {
      clearInterval(timer);
      left.set(seconds);
      // Uses the clock, since browsers slow down the timers of a hidden page.
      const end = now() + seconds * 1000;
      timer = setInterval(() => {
        left.set(Math.max(0, Math.round((end - now()) / 1000)));
        if (!left()) clearInterval(timer);
      }, 1000);
    },
  };
}

function clock(seconds: number): string {
  return [Math.floor(seconds / 60), seconds % 60].map((part) => `${part}`.padStart(2, '0')).join(':');
}

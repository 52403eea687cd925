import { DestroyRef, computed, inject, signal } from '@angular/core';
import { now } from '@brio/now';

/** A countdown in seconds, which stops when its component is destroyed. Starting again replaces the previous one. */
export function countdown() {
  const secondsLeft = signal(0);
  let timer: ReturnType<typeof setInterval> | undefined;
  inject(DestroyRef).onDestroy(() => clearInterval(timer));
  return {
    secondsLeft: secondsLeft.asReadonly(),
    /** "04:59" */
    text: computed(() => clockText(secondsLeft())),
    start(seconds: number) {
      clearInterval(timer);
      secondsLeft.set(seconds);
      // Uses the clock, since browsers slow down the timers of a hidden page.
      const end = now() + seconds * 1000;
      timer = setInterval(() => {
        secondsLeft.set(Math.max(0, Math.round((end - now()) / 1000)));
        if (!secondsLeft()) clearInterval(timer);
      }, 1000);
    },
  };
}

function clockText(seconds: number): string {
  return [Math.floor(seconds / 60), seconds % 60].map((part) => `${part}`.padStart(2, '0')).join(':');
}

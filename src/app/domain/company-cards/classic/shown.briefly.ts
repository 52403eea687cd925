/*
 * Keeps named texts in a signal with one timer per name, and clears the timers on destruction.
 */
import { DestroyRef, inject, signal } from '@angular/core';

/** Texts that disappear after `duration` milliseconds. Showing one again restarts its time. */
export function shownBriefly(duration: number) {
  const texts = signal<Readonly<Record<string, string>>>({});
  const timers = new Map<string, ReturnType<typeof setTimeout>>();
  const hide = (name: string) => texts.update(({ [name]: _, ...others }) => others);
  inject(DestroyRef).onDestroy(() => timers.forEach((timer) => clearTimeout(timer)));
  return {
    texts: texts.asReadonly(),
    show(name: string, text: string): void {
      // Shown at 0 and 1500 ms for 2000 ms, a text goes at 3500; the old timer would remove it at
      // 2000.
      clearTimeout(timers.get(name));
      texts.update((others) => ({ ...others, [name]: text }));
      timers.set(
        name,
        setTimeout(() => hide(name), duration),
      );
    },
  };
}

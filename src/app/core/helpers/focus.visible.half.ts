import { ElementRef, Signal, afterRenderEffect, inject } from '@angular/core';

/** If a phone shows one half of a page at a time, moves the focus from the hidden half to the visible one. */
export function focusVisibleHalf(shown: Signal<unknown>): void {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  afterRenderEffect(() => {
    shown();
    const { activeElement: active } = document;
    if (!active || !host.contains(active) || active.checkVisibility()) return;
    [...host.querySelectorAll<HTMLElement>('button')].find((button) => button.checkVisibility())?.focus();
  });
}

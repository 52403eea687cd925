import { ElementRef, Signal, afterRenderEffect, inject } from '@angular/core';

/** Where a phone shows two halves of a page in turn, the half that comes takes the focus from the one that went. */
export function focusInTurn(shown: Signal<unknown>): void {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  afterRenderEffect(() => {
    shown();
    const { activeElement: active } = document;
    if (!active || !host.contains(active) || active.checkVisibility()) return;
    [...host.querySelectorAll<HTMLElement>('button')].find((button) => button.checkVisibility())?.focus();
  });
}

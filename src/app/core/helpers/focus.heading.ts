import { ElementRef, Injector, afterNextRender, effect, inject } from '@angular/core';

import { takeFocus } from '@brio/step-focus';

/** Moves the focus to the heading of each new step. `step` returns the current one. */
export function focusHeadingOf(step: () => unknown): void {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const injector = inject(Injector);
  let shown: unknown;
  effect(() => {
    const next = step();
    if (shown !== undefined && shown !== next) afterNextRender(() => focusHeading(host), { injector });
    shown = next;
  });
}

function focusHeading(host: HTMLElement): void {
  const heading = host.querySelector<HTMLElement>('h1');
  if (heading) takeFocus(heading);
}

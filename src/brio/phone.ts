import { BreakpointObserver } from '@angular/cdk/layout';
import { Signal, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';

/** Whether the window is as narrow as a phone. */
export function onPhone(): Signal<boolean> {
  const matches = inject(BreakpointObserver)
    .observe('(width < 48rem)')
    .pipe(map((state) => state.matches));
  return toSignal(matches, { initialValue: false });
}

import { BreakpointObserver } from '@angular/cdk/layout';
import { Signal, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';

/** Whether the window is as narrow as a phone. */
export const isPhone = () => windowIs('(width < 48rem)');

/** Whether there is no room for menus or details beside the main content, so that they open above it or get their own section. */
export const hasOneColumn = () => windowIs('(width < 75rem)');

function windowIs(query: string): Signal<boolean> {
  const matches = inject(BreakpointObserver)
    .observe(query)
    .pipe(map((state) => state.matches));
  return toSignal(matches, { initialValue: false });
}

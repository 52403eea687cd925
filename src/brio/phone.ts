import { BreakpointObserver } from '@angular/cdk/layout';
import { Signal, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';

/** Whether the window is as narrow as a phone. */
export const onPhone = () => narrowerThan('48rem');

/** Whether the window has no room for all that stands side by side on a desk. */
export const inSmallWindow = () => narrowerThan('75rem');

function narrowerThan(width: string): Signal<boolean> {
  const matches = inject(BreakpointObserver)
    .observe(`(width < ${width})`)
    .pipe(map((state) => state.matches));
  return toSignal(matches, { initialValue: false });
}

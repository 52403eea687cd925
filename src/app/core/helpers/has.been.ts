import { type Signal, linkedSignal } from '@angular/core';

/** Whether something has held at any time so far: for a view that is drawn when it is first opened, and then steps aside. */
export function everTrue(isNow: () => boolean): Signal<boolean> {
  return linkedSignal<boolean, boolean>({
    source: isNow,
    computation: (isNow, before) => isNow || !!before?.value,
  });
}

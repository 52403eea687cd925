import { type Signal, linkedSignal } from '@angular/core';

/** Whether a condition has ever been true. For views that are created when first opened, and then only hidden. */
export function everTrue(condition: () => boolean): Signal<boolean> {
  return linkedSignal<boolean, boolean>({
    source: condition,
    computation: (isTrue, previous) => isTrue || !!previous?.value,
  });
}

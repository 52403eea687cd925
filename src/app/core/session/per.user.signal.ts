import { type WritableSignal, computed, inject, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';

import { getAuthData } from './auth.state';

/** A signal for services that resets to `initial` when the signed-in user changes. */
export function perUserSignal<T>(initial: T): WritableSignal<T> {
  const auth = inject(Store).selectSignal(getAuthData);
  return linkedSignal({ source: computed(() => auth().profile?.id), computation: () => initial });
}

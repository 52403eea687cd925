import { type WritableSignal, computed, inject, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';

import { getAuthData } from './auth.state';

/** What a service keeps for whoever is signed in: the next user begins anew. */
export function perUserSignal<T>(initial: T): WritableSignal<T> {
  const auth = inject(Store).selectSignal(getAuthData);
  return linkedSignal({ source: computed(() => auth().profile?.id), computation: () => initial });
}

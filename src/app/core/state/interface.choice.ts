import { inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { TogglePlatformUI } from './config.action';

/** Returns a function that switches between the new and the classic interface, and remembers the choice in this browser. */
export function interfaceChoice() {
  const store = inject(Store);
  return (isNew: boolean): void => {
    localStorage.setItem('showNewUI', `${isNew}`);
    store.dispatch(TogglePlatformUI(isNew));
  };
}

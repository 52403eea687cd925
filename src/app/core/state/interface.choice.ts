import { inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { TogglePlatformUI } from './config.action';

/** Goes over to an interface generation, which this browser keeps. */
export function interfaceChoice() {
  const store = inject(Store);
  return (isNew: boolean): void => {
    localStorage.setItem('showNewUI', `${isNew}`);
    store.dispatch(TogglePlatformUI(isNew));
  };
}

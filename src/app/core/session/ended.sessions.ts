import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { pairwise } from 'rxjs';

import { getAuthData } from './auth.state';

/** Counts the sessions that have ended since the page was loaded, so that nothing begun in one affects the next user. */
@Service()
export class EndedSessions {
  count = 0;

  constructor() {
    inject(Store)
      .select(getAuthData)
      .pipe(pairwise())
      .subscribe(([before, now]) => {
        const isOtherUser = !!before.profile && before.profile.id !== now.profile?.id;
        if (isOtherUser || (before.token && !now.token)) this.count++;
      });
  }

  /** Returns a function that tells whether the current session is still active. */
  watch(): () => boolean {
    const { count } = this;
    return () => count === this.count;
  }
}

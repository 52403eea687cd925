import { Provider, Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { SetBusy, UnsetBusy } from '@app/core/state/common.action';

/** Counts running tasks. The page loader that it controls is a hint for the user and never blocks anything. */
@Service()
export class LoaderService {
  pendingTasks = 0;
  private readonly store = inject(Store);

  setBusy(): void {
    this.pendingTasks++;
    this.isBusy();
  }

  unsetBusy(): void {
    this.pendingTasks = Math.max(0, this.pendingTasks - 1);
    this.isBusy();
  }

  /** Called when a session ends, as its tasks may never report back. */
  reset(): void {
    this.pendingTasks = 0;
    this.isBusy();
  }

  /** Tells the store whether the page is busy. */
  isBusy(): void {
    this.store.dispatch(this.pendingTasks > 0 ? SetBusy() : UnsetBusy());
  }
}

/** For parts of a page that load on their own, so that the page never waits for them. Add it to their providers. */
export const quietLoader: Provider = {
  provide: LoaderService,
  useValue: { setBusy: () => undefined, unsetBusy: () => undefined } satisfies Partial<LoaderService>,
};

import { Provider, Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { SetBusy, UnsetBusy } from '@app/core/state/common.action';

/** Counts the tasks under way. The page loader it drives is a hint to the user, never a lock. */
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

  /** When a session ends: what it has begun may never report back. */
  forget(): void {
    this.pendingTasks = 0;
    this.isBusy();
  }

  /** Tells the store whether the page is busy. */
  isBusy(): void {
    this.store.dispatch(this.pendingTasks > 0 ? SetBusy() : UnsetBusy());
  }
}

/** For parts of a page that load by themselves: the page never waits for them. They are given it among their providers. */
export const quietLoader: Provider = {
  provide: LoaderService,
  useValue: { setBusy: () => undefined, unsetBusy: () => undefined } satisfies Partial<LoaderService>,
};

import { Service, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, ofType } from '@ngrx/effects';
import { Store, createAction } from '@ngrx/store';
import { fromEvent } from 'rxjs';

import { onOpenedAgain } from '@app/core/lists/opened.again';

/** Balances and transactions loaded earlier are stale. `MoneyOnce` dispatches this after each action. */
export const moneyMoved = createAction('[Wallets] Money moved');

/** Notifies all tabs of this browser, which show the same balances. */
@Service()
export class MoneyTabs {
  private readonly store = inject(Store);
  private readonly tabs = new BroadcastChannel('money moved');
  /** Emits when money has moved in another tab. */
  readonly moved$ = fromEvent(this.tabs, 'message');

  notify(): void {
    this.store.dispatch(moneyMoved());
    this.tabs.postMessage(true);
  }
}

/**
 * Calls `read` whenever money has moved and when the user opens the current page again, until the caller is destroyed. Call it in
 * a constructor.
 */
export function onMoneyMoved(read: () => void): void {
  inject(Actions)
    .pipe(ofType(moneyMoved), takeUntilDestroyed())
    .subscribe(() => read());
  onOpenedAgain(read);
}

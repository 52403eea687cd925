import { Service, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, ofType } from '@ngrx/effects';
import { Store, createAction } from '@ngrx/store';
import { fromEvent } from 'rxjs';

import { onOpenedAgain } from '@app/core/lists/opened.again';

/** Balances and movements that were read before say nothing any more. The money helper tells it after each action. */
export const moneyMoved = createAction('[Wallets] Money moved');

/** Tells all tabs of this browser, which show the same balances. */
@Service()
export class MoneyTabs {
  private readonly store = inject(Store);
  private readonly tabs = new BroadcastChannel('money moved');
  /** In another tab. */
  readonly moved$ = fromEvent(this.tabs, 'message');

  tell(): void {
    this.store.dispatch(moneyMoved());
    this.tabs.postMessage(true);
  }
}

/**
 * Runs whenever money has moved, and when the screen is asked for once more, for as long as it stands. To be called in its
 * constructor.
 */
export function onMoneyMoved(read: () => void): void {
  inject(Actions)
    .pipe(ofType(moneyMoved), takeUntilDestroyed())
    .subscribe(() => read());
  onOpenedAgain(read);
}

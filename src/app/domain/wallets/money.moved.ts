import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, ofType } from '@ngrx/effects';
import { createAction } from '@ngrx/store';

/** Balances and movements that were read before say nothing any more. The money helper tells it after each action. */
export const moneyMoved = createAction('[Wallets] Money moved');

/** Runs whenever money has moved, for as long as the screen stands that calls this in its constructor. */
export function onMoneyMoved(read: () => void): void {
  inject(Actions)
    .pipe(ofType(moneyMoved), takeUntilDestroyed())
    .subscribe(() => read());
}

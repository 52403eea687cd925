import { inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { OnceActions, onceOnly } from '@app/core/requests/once.only';
import { moneyMoved } from './money.moved';

/** Runs what moves money: never twice, and whoever shows balances learns of it. */
export function moneyActions(): OnceActions {
  const store = inject(Store);
  const { busy, run } = onceOnly();
  return {
    busy,
    async run(action) {
      const result = await run(action);
      store.dispatch(moneyMoved());
      return result;
    },
  };
}

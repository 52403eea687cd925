import { computed, inject, signal } from '@angular/core';

import { hasLeft } from '@app/core/pages/has.left';
import { OnceActions, OnceOnly, onceOnly } from '@app/core/requests/once.only';
import { MoneyTabs } from './money.moved';

/** Runs what moves money: never twice, and whoever shows balances learns of it. */
export function moneyActions(): OnceActions {
  const tabs = inject(MoneyTabs);
  const { busy, run } = onceOnly();
  return {
    busy,
    async run(action) {
      const result = await run(action);
      tabs.tell();
      return result;
    },
  };
}

/** The same for a widget whose host moves from record to record: only what runs for the one on screen keeps it busy. */
export function moneyActionsOf(record: () => unknown): OnceActions {
  const tabs = inject(MoneyTabs);
  const actions = inject(OnceOnly);
  const isLeft = hasLeft();
  const running = signal<readonly unknown[]>([]);
  return {
    busy: computed(() => running().includes(record())),
    async run(action) {
      const own = record();
      if (running().includes(own)) return new Promise(() => undefined);
      running.update((all) => [...all, own]);
      try {
        const result = await actions.run(action, () => !isLeft() && record() === own);
        tabs.tell();
        return result;
      } finally {
        running.update((all) => all.filter((one) => one !== own));
      }
    },
  };
}

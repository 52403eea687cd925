import { Service, computed, inject, signal } from '@angular/core';
import { type Observable, firstValueFrom } from 'rxjs';

import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import type { MoneyKey, MoneyRequest } from '@app/core/requests/money.request';
import { type OnceAction, type OnceActions, OnceOnly, pageActions } from '@app/core/requests/once.only';
import { MoneyTabs } from './money.moved';

export type MoneyAction<T, S = void> = OnceAction<T, S, [MoneyKey]>;

const send = <T>(request: MoneyRequest<T>) => firstValueFrom(request as unknown as Observable<T>);
// eslint-disable-next-line no-restricted-syntax -- the only key: its requests run once, and all balances reload afterwards
const key = send as MoneyKey;

/**
 * Runs actions that move money, making sure that none is done twice. All screens with balances are notified afterwards, even if
 * the action was refused, as they may show more money than there is. Services run their actions here.
 */
@Service()
export class MoneyOnce {
  private readonly actions = inject(OnceOnly);
  private readonly tabs = inject(MoneyTabs);

  async run<T, S = void>(action: MoneyAction<T, S>, isWatched?: () => boolean): Promise<T> {
    try {
      return await this.actions.run<T, S>({ ...action, send: (seen) => action.send(seen, key) }, isWatched);
    } finally {
      this.tabs.notify();
    }
  }
}

/** The same for a page or a panel, whose buttons are disabled in the meantime. */
export function moneyActions(): OnceActions<[MoneyKey]> {
  return pageActions(inject(MoneyOnce));
}

/** The same for a widget whose host moves between records: it's only busy while an action for the current record runs. */
export function moneyActionsOf(record: () => unknown): OnceActions<[MoneyKey]> {
  const actions = inject(MoneyOnce);
  const hasLeftPage = watchPageLeave();
  const busyRecords = signal<readonly unknown[]>([]);
  return {
    busy: computed(() => busyRecords().includes(record())),
    async run(action) {
      const actionRecord = record();
      if (busyRecords().includes(actionRecord)) return new Promise(() => undefined);
      busyRecords.update((records) => [...records, actionRecord]);
      try {
        return await actions.run(action, () => !hasLeftPage() && record() === actionRecord);
      } finally {
        busyRecords.update((records) => records.filter((other) => other !== actionRecord));
      }
    },
  };
}

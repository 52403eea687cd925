import { Signal, computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { moneyMoved } from '@app/domain/wallets/money.moved';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';

interface Movement {
  reference?: string;
}

export interface MoneyAction<T extends Movement> {
  send: () => Promise<T>;
  /** The latest movements like this one that the back end knows, by which a lost answer is made good. */
  made: () => Promise<T[]>;
}

interface MoneyActions<T extends Movement> {
  readonly busy: Signal<boolean>;
  /** Nobody knows yet what became of the last action. Until then, its details must stay as they are. */
  readonly unsettled: Signal<boolean>;
  /** Gives what was moved. Fails with a text for the user, with `error.message` like a failed request. */
  run: (action: MoneyAction<T>) => Promise<T>;
}

/** Statuses of requests that may have been done although no answer came. */
const answerLost = [0, 408, 502, 504];

class MoneyActionError extends Error {
  readonly error = { message: this.message };
}

/**
 * Runs actions that move money. When an answer is lost, it reads back what became of the action before anything can be
 * sent again, so that nobody pays twice. Whoever shows balances learns that money has moved.
 */
export function moneyActions<T extends Movement>(): MoneyActions<T> {
  const store = inject(Store);
  const action = oneAtATime();
  const unsettled = signal<(() => Promise<T | undefined>) | undefined>(undefined);

  const settle = async (readBack: () => Promise<T | undefined>): Promise<T> => {
    unsettled.set(readBack);
    const found = await readBack().catch(() => {
      throw new MoneyActionError(
        'The connection was lost, and we do not know yet whether this was done. Try again to find out: nothing is sent twice.',
      );
    });
    unsettled.set(undefined);
    if (found) return found;
    throw new MoneyActionError('The connection was lost, and nothing was sent. Please try again.');
  };

  const perform = async ({ send, made }: MoneyAction<T>): Promise<T> => {
    const readBack = unsettled();
    if (readBack) return settle(readBack);
    const before = new Set((await made()).map(({ reference }) => reference));
    try {
      return await send();
    } catch (failure) {
      if (!answerLost.includes((failure as { status?: number }).status ?? -1)) throw failure;
      return settle(async () => (await made()).find(({ reference }) => !before.has(reference)));
    }
  };

  return {
    busy: action.busy,
    unsettled: computed(() => !!unsettled()),
    async run(one) {
      let outcome: Promise<T> | undefined;
      await action.run(() => (outcome = perform(one)).catch(() => undefined));
      void outcome?.then(
        () => store.dispatch(moneyMoved()),
        () => undefined,
      );
      return outcome ?? Promise.reject(new MoneyActionError('The last action is still running.'));
    },
  };
}

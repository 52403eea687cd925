import { DestroyRef, computed, inject, signal } from '@angular/core';

import { FixerService } from '@app/domain/orders/fixer.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import type { LiveQuote } from '@app/domain/orders/conversion.utils';
import { countdown } from '@app/core/helpers/countdown';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';

const LIFE = 30;
/** The rate of a currency pair, renewed every 30 seconds. `arrived` is called after each new quote. */
export function liveQuote(arrived: () => void) {
  const fixer = inject(FixerService);
  const toaster = inject(ToasterService);
  const clock = countdown();
  const quote = signal<LiveQuote | undefined>(undefined);
  const expired = signal(false);
  let renewal: ReturnType<typeof setTimeout> | undefined;
  let latest = 0;

  const stop = () => {
    latest++;
    clearTimeout(renewal);
  };
  inject(DestroyRef).onDestroy(stop);

  const ask = async (fromId: number, toId: number): Promise<void> => {
    stop();
    const number = latest;
    try {
      const answer = await fixer.getLiveRate({ id: fromId }, { id: toId });
      if (number !== latest) return;
      quote.set(answer);
      expired.set(false);
      clock.start(LIFE);
      arrived();
    } catch (failure) {
      if (number !== latest) return;
      toaster.error(messageOf(failure, GENERIC_ERROR));
    }
    renewal = setTimeout(() => {
      expired.set(true);
      void ask(fromId, toId);
    }, LIFE * 1000);
  };

  return {
    quote: quote.asReadonly(),
    /** Whether there's a quote that the back end still accepts. */
    valid: computed(() => !!quote() && !expired()),
    secondsLeft: clock.left,
    /** Drops the previous pair's quote and requests a new one. */
    start(fromId: number, toId: number): Promise<void> {
      quote.set(undefined);
      expired.set(false);
      return ask(fromId, toId);
    },
    /** Replaces a quote that the back end has refused. */
    renew(fromId: number, toId: number): Promise<void> {
      expired.set(true);
      return ask(fromId, toId);
    },
    stop,
  };
}

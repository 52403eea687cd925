import { DestroyRef, computed, inject, signal } from '@angular/core';

import { FixerService } from '@app/domain/orders/fixer.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import type { LiveQuote } from '@app/domain/orders/conversion.utils';
import { countdown } from '@app/core/helpers/countdown';
import { GENERIC_ERROR, isResponseLost, messageOf } from '@app/core/requests/failure';

const QUOTE_LIFETIME = 30;
/** How long to wait after a lost response, in seconds. */
const RETRY_DELAY = 5;

/** The rate of a currency pair, renewed every 30 seconds. `onQuote` is called after each new quote. */
export function liveQuote(onQuote: () => void) {
  const fixer = inject(FixerService);
  const toaster = inject(ToasterService);
  const clock = countdown();
  const quote = signal<LiveQuote | undefined>(undefined);
  const isExpired = signal(false);
  let renewalTimer: ReturnType<typeof setTimeout> | undefined;
  let latestRequest = 0;

  const stop = () => {
    latestRequest++;
    clearTimeout(renewalTimer);
  };
  inject(DestroyRef).onDestroy(stop);

  const requestQuote = async (fromId: number, toId: number): Promise<void> => {
    stop();
    const request = latestRequest;
    let delay = QUOTE_LIFETIME;
    try {
      const response = await fixer.getLiveRate({ id: fromId }, { id: toId });
      if (request !== latestRequest) return;
      quote.set(response);
      isExpired.set(false);
      clock.start(QUOTE_LIFETIME);
      onQuote();
    } catch (failure) {
      if (request !== latestRequest) return;
      if (isResponseLost(failure)) delay = RETRY_DELAY;
      toaster.error(messageOf(failure, GENERIC_ERROR));
    }
    renewalTimer = setTimeout(() => {
      isExpired.set(true);
      void requestQuote(fromId, toId);
    }, delay * 1000);
  };

  return {
    current: quote.asReadonly(),
    /** Whether there's a quote that the back end still accepts. */
    isValid: computed(() => !!quote() && !isExpired()),
    secondsLeft: clock.secondsLeft,
    /** Drops the previous pair's quote and requests a new one. */
    start(fromId: number, toId: number): Promise<void> {
      quote.set(undefined);
      isExpired.set(false);
      return requestQuote(fromId, toId);
    },
    /** Replaces a quote that the back end has refused. */
    renew(fromId: number, toId: number): Promise<void> {
      isExpired.set(true);
      return requestQuote(fromId, toId);
    },
    stop,
  };
}

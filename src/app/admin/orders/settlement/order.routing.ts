/*
 * Keeps track of whether an order's conversion or payment waits in the routing queue, and which
 * providers are best for each. A resource loads the details by the order's id, and the returned
 * signals are derived from it. takeOut asks, removes the waiting step and reloads, while
 * expectFree is the check to make before a step is done by hand. Services are injected on
 * creation, so orderRouting has to be called in an injection context.
 */
import { computed, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { firstValueFrom } from 'rxjs';

import { amountText } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ChangedMeanwhile, messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import type { Order } from '@app/domain/orders/order';
import { OrderService, type Provider } from '@app/domain/orders/order.service';
import { asking } from '../../clients/details/question';

/** "Best: Banking Circle, CAB" */
const bestOf = (providers: readonly Provider[] | null = []) => {
  // Undefined is covered by the default and null by the fallback here. Providers without a name
  // are left out, and if none remains the text is empty.
  const names = (providers ?? []).map((one) => (typeof one === 'string' ? one : one.name)).filter(Boolean);
  return names.length ? `Best: ${names.join(', ')}` : '';
};

/** Which partners could carry an order best, and whether it waits for them in the routing queue. */
export function orderRouting(order: () => Order | undefined) {
  const orders = inject(OrderService);
  const toaster = inject(ToasterService);
  const ask = asking();
  const removal = onceOnly();
  const details = rxResource({
    // Without an order the id is undefined, which leaves the resource idle and sends no request.
    params: () => order()?.id,
    stream: ({ params: id }) => orders.getAdditionalOrderDetails(id),
  });
  // The guard matters because value() throws after a failed request; the signals below then see
  // null.
  const response = computed(() => (details.hasValue() ? details.value().response : null));
  const queued = computed(() => response()?.preBookingStatus?.isQueued);
  /** The conversion comes first, and is the first to be taken out. */
  const waiting = computed(() => {
    if (queued()?.fxQueued) return 'conversion';
    return queued()?.paymentQueued ? 'payment' : null;
  });

  // Reads from the server and not from the loaded details, so that a colleague's change since then
  // counts.
  const isQueued = async (id: Order['id'], isConversion: boolean) => {
    const { response } = await firstValueFrom(orders.getAdditionalOrderDetails(id));
    const { fxQueued, paymentQueued } = response?.preBookingStatus?.isQueued ?? {};
    return !!(isConversion ? fxQueued : paymentQueued);
  };

  /** Gives false when the question is to stay. */
  const remove = async ({ id, reference }: Order, isConversion: boolean) => {
    const told = `${isConversion ? 'FX' : 'Payment'} Removed From Queue`;
    try {
      // Once a colleague has removed the conversion, it would be the payment that leaves.
      if (isConversion && !(await isQueued(id, true))) {
        toaster.warning('The conversion has left the queue meanwhile.');
        // Nothing was sent, but the conversion is out, so the question may close.
        return true;
      }
      const { success } = await removal.run({
        what: ['remove from the routing queue', reference, isConversion],
        // Only the reference is sent, so the server is not told which step is meant.
        send: () => orders.deleteFromPaymentRoutingQueue(reference),
        // Counts as done once a new read no longer finds this step in the queue.
        done: async () => ((await isQueued(id, isConversion)) ? undefined : { success: true }),
        told,
      });
      if (success) toaster.success(told);
      else toaster.error(`The ${isConversion ? 'conversion' : 'payment'} is still in the queue.`);
      return success;
    } catch (failure) {
      toaster.error(messageOf(failure));
      return false;
    }
  };

  return {
    waiting,
    busy: removal.busy,
    failed: computed(() => !!details.error()),
    reload: () => details.reload(),
    /** Looks again before something is done by hand: where the queue has taken it since, that is shown. */
    async expectFree(what: 'conversion' | 'payout'): Promise<void> {
      // Remembered so that the answer can be matched with the order shown after the wait. Without
      // an order there is nothing to check, and the call ends quietly.
      const asked = order();
      if (!asked) return;
      const answer = await firstValueFrom(orders.getAdditionalOrderDetails(asked.id));
      // The answer replaces the loaded details without a second request, but only if the same
      // order is still shown.
      if (isSameId(asked.id, order()?.id)) details.set(answer);
      const { fxQueued, paymentQueued } = answer.response?.preBookingStatus?.isQueued ?? {};
      // A queued conversion blocks both steps, a queued payment only the payout. With only
      // paymentQueued set, "conversion" passes and "payout" throws.
      if (fxQueued || (paymentQueued && what === 'payout')) throw new ChangedMeanwhile('order');
    },
    /** Whether the queue converts or pays it. Until the answer, it may well. */
    isTaken: computed(() => !!order() && (!details.hasValue() || !!waiting())),
    best: computed(() => ({
      conversion: bestOf(response()?.bestLiquidityProviders),
      payout: bestOf(response()?.bestPaymentProviders),
    })),

    async takeOut(): Promise<void> {
      // Call this only while an order is shown and a step is waiting, because the texts are built
      // from both. They are fixed here, so the answer applies to the step that was asked about.
      const [shown, what] = [order()!, waiting()];
      const { reference, amountFrom, amountTo, currencyFrom, currencyTo, userRecord } = shown;
      // The conversion is stated in the amount sold, the payment in the amount paid out.
      const amount =
        what === 'conversion'
          ? amountText(amountFrom, currencyFrom.currencyName)
          : amountText(amountTo, currencyTo.currencyName);
      const client = userRecord?.company?.companyName ?? 'the client';
      await ask({
        heading: `Take the ${what} out of the queue?`,
        text: `The ${what} of ${amount} for order ${reference} of ${client} is then no longer made from there, but by hand.`,
        verb: `Take ${what} out`,
        wayOut: `Keep ${what} in queue`,
        action: () => remove(shown, what === 'conversion'),
      });
      // Reloads even if the step was kept, so that the view matches the queue again.
      details.reload();
    },
  };
}

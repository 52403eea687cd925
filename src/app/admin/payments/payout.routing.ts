import { Service, computed, inject, resource } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { confirmationPrompt } from '@app/admin/clients/details/question';
import { amountText } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { findRow } from '@app/core/requests/answers';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, isLookRefused, optionalLooks, ensureUnchanged } from '@app/core/requests/seen';
import type { Order } from '@app/domain/orders/order';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { isPaidOut } from '@app/domain/orders/order.rules';
import { OrderService, type Provider } from '@app/domain/orders/order.service';
import { AdminService } from '@app/domain/people/admin.service';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { type PaymentStep, type PayoutProvider, WalletService } from '@app/domain/wallets/wallet.service';

type Payout = Order | TransferRequest;
interface Named {
  id: number | string;
  reference: string;
}
/** The step that is about to be done by hand. */
export type Stage = 'conversion' | 'payout';
/** What is queued elsewhere: a conversion or payment in the routing queue, or a payout that is awaiting approval. */
export type Waiting = 'conversion' | 'payment' | 'approval' | null;

interface Routing {
  queued?: { fxQueued?: boolean; paymentQueued?: boolean };
  converters?: readonly PayoutProvider[];
  providers?: readonly PayoutProvider[];
  /** The steps that the payment of a request has been through. */
  tracking?: readonly PaymentStep[];
}

/** The conversion comes first, and is the first to be removed from the queue. */
function firstOf({ queued }: Routing): 'conversion' | 'payment' | null {
  if (queued?.fxQueued) return 'conversion';
  return queued?.paymentQueued ? 'payment' : null;
}

/** For example "Best: Banking Circle, CAB". */
function bestOf(providers: Routing['providers'] = []): string {
  return providers.length ? `Best: ${providers.map(({ name }) => name).join(', ')}` : '';
}

/** Some providers arrive as a plain name, and some without one, which are left out. */
const named = (providers: readonly (Provider | PayoutProvider)[] | null = []) =>
  (providers ?? [])
    .map((one) => (typeof one === 'string' ? { name: one } : one))
    .filter((one): one is PayoutProvider => !!one.name);

const asItWas = (state: string, wayOut: string) =>
  `This payout ${state}, and uses the recipient’s account as it was when queued. Nothing was changed. ${wayOut}`;
const APPROVED = asItWas('is in a queue', 'Have it taken out of the queue first, then change the account.');
const ROUTED = asItWas('is in the routing queue', 'Take it out of the queue first, then change the account.');
const UNSEEN =
  'We can’t tell whether a queue is about to make this payout. Check there first, or press again to continue.';

/** Checks whether a queue would also convert or pay what an operator is about to do by hand, so that it isn't done twice. */
@Service()
export class PayoutQueues {
  private readonly admin = inject(AdminService);
  private readonly orders = inject(OrderService);
  private readonly wallets = inject(WalletService);
  private readonly beside = optionalLooks();

  /** Orders are looked up by ID, wallet requests by reference. */
  async routingOf({ id, reference }: Named): Promise<Routing> {
    if (reference.startsWith('TO')) {
      // Only payouts to a bank are routed.
      const { response } = await firstValueFrom(this.wallets.getAdditionalDetailsForToOrder(reference));
      const { queuingStatus, bestProviders, paymentTracking } = response ?? {};
      return { queued: queuingStatus?.isQueued, providers: named(bestProviders), tracking: paymentTracking ?? [] };
    }
    const { response } = await firstValueFrom(this.orders.getAdditionalOrderDetails(id));
    const { preBookingStatus, bestLiquidityProviders, bestPaymentProviders } = response ?? {};
    const [converters, providers] = [bestLiquidityProviders, bestPaymentProviders].map(named);
    return { queued: preBookingStatus?.isQueued, converters, providers };
  }

  /** Whether the conversion or payment was made: it leaves the queue when it is made, but also when it is removed. */
  async isMade({ id, reference }: Named, what: 'conversion' | 'payment'): Promise<boolean> {
    if (reference.startsWith('TO')) {
      const query = { listAll: false, searchQuery: reference };
      const request = await findRow(
        (page) => this.admin.getTransferRequests({ ...page, ...query }),
        (one) => one.reference === reference,
      );
      return request?.state === 'completed';
    }
    const { order } = await firstValueFrom(this.orders.getOrderByID(id));
    return what === 'conversion' ? !!Number(order.executedRate) : isPaidOut(order);
  }

  /** Returns what is queued elsewhere, and therefore can't be done by hand now. */
  async waiting(payout: Named, stage: Stage, show?: (now: Routing) => void): Promise<Waiting> {
    const { reference } = payout;
    const [now = {}, held] = await Promise.all([
      this.beside(reference, UNSEEN, this.routingOf(payout)),
      stage === 'payout'
        ? this.beside(reference, UNSEEN, firstValueFrom(this.admin.paymentApprovalStatus(reference)))
        : null,
    ]);
    show?.(now);
    const first = firstOf(now);
    if (stage === 'conversion') return first === 'conversion' ? first : null;
    return first ?? (held?.paymentApproval ? 'approval' : null);
  }

  /**
   * Call this before the recipient of a payout is edited, and again before that is saved: a payout that is already on
   * its way goes to the previous account, whatever is saved. `obstacle` returns why the payout can no longer be made,
   * according to the current record.
   */
  async lookAtRecipientOf(payout: Named, obstacle: () => Promise<string | undefined>): Promise<void> {
    const [waiting, why] = await Promise.all([this.waiting(payout, 'payout'), obstacle()]);
    if (why) throw new ConflictError('payout', `${why} The recipient’s account was not changed.`);
    if (waiting) throw new ConflictError('payout', waiting === 'approval' ? APPROVED : ROUTED);
  }
}

export type PayoutRouting = ReturnType<typeof payoutRouting>;

/**
 * The best partners for the payout on screen, and whether it is in their routing queue. Orders, requests and refunds
 * check this, so that nobody pays or refunds by hand what a queue would still pay.
 */
export function payoutRouting(payout: () => Payout | undefined) {
  const orders = inject(OrderService);
  const queues = inject(PayoutQueues);
  const toaster = inject(ToasterService);
  const ask = confirmationPrompt();
  const removal = onceOnly();
  const details = resource({ params: () => payout()?.reference, loader: () => queues.routingOf(payout()!) });
  /** Whether the queue can't be read at all. Operators are told once when they act, and can continue with the next click. */
  const isClosed = computed(() => isLookRefused(details.error()));
  const now = computed((): Routing => (details.hasValue() ? details.value() : {}));
  const waiting = computed(() => firstOf(now()));
  const showFor = (asked: Payout) => (routing?: Routing) => {
    if (routing && isSameId(asked.id, payout()?.id)) details.set(routing);
  };

  /** Checks the queue again: if a colleague has already removed the conversion, this would remove the payment instead. */
  const look = (shown: Payout, what: 'conversion' | 'payment'): Promise<Seen<string>> =>
    ensureUnchanged<string, Routing>(shown.reference, {
      what: 'payout',
      shown: now(),
      read: () => queues.routingOf(shown),
      on: (one) => [firstOf(one)],
      show: (routing) => {
        showFor(shown)(routing);
        throw new ConflictError('payout', `The ${what} has left the queue in the meantime.`);
      },
    });

  /** Returns `false` if the confirmation should stay open. */
  const remove = async (shown: Payout, what: 'conversion' | 'payment'): Promise<boolean> => {
    const told = `${what === 'conversion' ? 'FX' : 'Payment'} Removed From Queue`;
    try {
      const { success } = await removal.run<{ success: boolean }, Seen<string>>({
        record: ['routing', shown.reference],
        check: () => look(shown, what),
        send: (reference) => orders.deleteFromPaymentRoutingQueue(reference),
        done: async () => {
          const isOut = firstOf(await queues.routingOf(shown)) !== what;
          return isOut && !(await queues.isMade(shown, what)) ? { success: true } : undefined;
        },
        told,
      });
      if (success) toaster.success(told);
      else toaster.error(`The ${what} is still in the queue.`);
      return success;
    } catch (failure) {
      toaster.error(messageOf(failure));
      return failure instanceof ConflictError;
    }
  };

  return {
    waiting,
    busy: removal.busy,
    failed: computed(() => !!details.error() && !isClosed()),
    reload: () => details.reload(),
    /** Checks the queues again before something is done by hand, and shows what has been queued since. */
    async queued(stage: Stage): Promise<Waiting> {
      const asked = payout();
      return asked ? queues.waiting(asked, stage, showFor(asked)) : null;
    },
    /** Whether the queue converts or pays it, which is assumed until it's known. */
    isTaken: computed(() => !!payout() && !isClosed() && (!details.hasValue() || !!waiting())),
    best: computed(() => ({ conversion: bestOf(now().converters), payout: bestOf(now().providers) })),
    providers: computed(() => now().providers ?? []),
    tracking: computed(() => now().tracking ?? []),

    async takeOut(): Promise<void> {
      const [shown, what] = [payout()!, waiting()!];
      const client = shown.userRecord?.company?.companyName ?? 'the client';
      await ask({
        heading: `Take the ${what} out of the queue?`,
        text: `The ${what} of ${sumOf(shown, what)} of ${client} will no longer be made from the queue, but by hand.`,
        verb: `Take ${what} out`,
        cancelLabel: `Keep ${what} in queue`,
        action: () => remove(shown, what),
      });
      details.reload();
    },
  };
}

/** For example "1,234.50 GBP for order EN-73281". */
function sumOf(payout: Payout, what: 'conversion' | 'payment'): string {
  if (!('amountFrom' in payout))
    return `${amountText(payout.amount, payout.currency.currencyName)} for ${payout.reference}`;
  const { amountTo, currencyFrom, currencyTo, reference } = payout;
  const [amount, { currencyName }] = what === 'conversion' ? [fxAmount(payout), currencyFrom] : [amountTo, currencyTo];
  return `${amountText(amount, currencyName)} for order ${reference}`;
}

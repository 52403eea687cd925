import { Service, computed, inject, resource } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { confirmationPrompt } from '@app/admin/clients/details/confirmation.prompt';
import { amountText } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { findRow } from '@app/core/requests/responses';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, isFinalFailure, optionalChecks, ensureUnchanged } from '@app/core/requests/seen';
import type { Order } from '@app/domain/orders/order';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { isPaidOut } from '@app/domain/orders/order.rules';
import { OrderService, type Provider } from '@app/domain/orders/order.service';
import { AdminService } from '@app/domain/people/admin.service';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { type PaymentStep, type PayoutProvider, WalletService } from '@app/domain/wallets/wallet.service';

type Payout = Order | TransferRequest;
interface PayoutReference {
  id: number | string;
  reference: string;
}
/** The step that is about to be done by hand. */
export type Stage = 'conversion' | 'payout';
/** What is queued elsewhere: a conversion or payment in the routing queue, or a payout that is awaiting approval. */
export type QueuedAction = 'conversion' | 'payment' | 'approval' | null;

interface Routing {
  queued?: { fxQueued?: boolean; paymentQueued?: boolean };
  converters?: readonly PayoutProvider[];
  providers?: readonly PayoutProvider[];
  /** The steps that the payment of a request has been through. */
  tracking?: readonly PaymentStep[];
}

/** The conversion comes first, and is the first to be removed from the queue. */
function firstQueuedAction({ queued }: Routing): 'conversion' | 'payment' | null {
  if (queued?.fxQueued) return 'conversion';
  return queued?.paymentQueued ? 'payment' : null;
}

/** For example "Best: Banking Circle, CAB". */
function bestVendorsText(providers: Routing['providers'] = []): string {
  return providers.length ? `Best: ${providers.map(({ name }) => name).join(', ')}` : '';
}

/** Some providers arrive as a plain name, and some without one, which are left out. */
const withNames = (providers: readonly (Provider | PayoutProvider)[] | null = []) =>
  (providers ?? [])
    .map((provider) => (typeof provider === 'string' ? { name: provider } : provider))
    .filter((provider): provider is PayoutProvider => !!provider.name);

const unchangedAccountText = (state: string, nextStep: string) =>
  `This payout ${state}, and uses the recipient’s account as it was when queued. Nothing was changed. ${nextStep}`;
const IN_APPROVAL_QUEUE = unchangedAccountText(
  'is in a queue',
  'Have it taken out of the queue first, then change the account.',
);
const IN_ROUTING_QUEUE = unchangedAccountText(
  'is in the routing queue',
  'Take it out of the queue first, then change the account.',
);
const QUEUE_UNREADABLE =
  'We can’t tell whether a queue is about to make this payout. Check there first, or press again to continue.';

/** Checks whether a queue would also convert or pay what an operator is about to do by hand, so that it isn't done twice. */
@Service()
export class PayoutQueues {
  private readonly admin = inject(AdminService);
  private readonly orders = inject(OrderService);
  private readonly wallets = inject(WalletService);
  private readonly optionalCheck = optionalChecks();

  /** Orders are looked up by ID, wallet requests by reference. */
  async routingOf({ id, reference }: PayoutReference): Promise<Routing> {
    if (reference.startsWith('TO')) {
      // Only payouts to a bank are routed.
      const { response } = await firstValueFrom(this.wallets.getAdditionalDetailsForToOrder(reference));
      const { queuingStatus, bestProviders, paymentTracking } = response ?? {};
      return { queued: queuingStatus?.isQueued, providers: withNames(bestProviders), tracking: paymentTracking ?? [] };
    }
    const { response } = await firstValueFrom(this.orders.getAdditionalOrderDetails(id));
    const { preBookingStatus, bestLiquidityProviders, bestPaymentProviders } = response ?? {};
    const [converters, providers] = [bestLiquidityProviders, bestPaymentProviders].map(withNames);
    return { queued: preBookingStatus?.isQueued, converters, providers };
  }

  /** Whether the conversion or payment was made: it leaves the queue when it is made, but also when it is removed. */
  async isMade({ id, reference }: PayoutReference, step: 'conversion' | 'payment'): Promise<boolean> {
    if (reference.startsWith('TO')) {
      const query = { listAll: false, searchQuery: reference };
      const request = await findRow(
        (page) => this.admin.getTransferRequests({ ...page, ...query }),
        (row) => row.reference === reference,
      );
      return request?.state === 'completed';
    }
    const { order } = await firstValueFrom(this.orders.getOrderByID(id));
    return step === 'conversion' ? !!Number(order.executedRate) : isPaidOut(order);
  }

  /** Returns what is queued elsewhere, and therefore can't be done by hand now. */
  async findQueuedAction(
    payout: PayoutReference,
    stage: Stage,
    show?: (routing: Routing) => void,
  ): Promise<QueuedAction> {
    const { reference } = payout;
    const [routing = {}, approvalStatus] = await Promise.all([
      this.optionalCheck(reference, QUEUE_UNREADABLE, this.routingOf(payout)),
      stage === 'payout'
        ? this.optionalCheck(reference, QUEUE_UNREADABLE, firstValueFrom(this.admin.paymentApprovalStatus(reference)))
        : null,
    ]);
    show?.(routing);
    const first = firstQueuedAction(routing);
    if (stage === 'conversion') return first === 'conversion' ? first : null;
    return first ?? (approvalStatus?.paymentApproval ? 'approval' : null);
  }

  /**
   * Call this before the recipient of a payout is edited, and again before that is saved: a payout that is already on
   * its way goes to the previous account, whatever is saved. `obstacle` returns why the payout can no longer be made,
   * according to the current record.
   */
  async ensureRecipientEditable(payout: PayoutReference, obstacle: () => Promise<string | undefined>): Promise<void> {
    const [queuedAction, reason] = await Promise.all([this.findQueuedAction(payout, 'payout'), obstacle()]);
    if (reason) throw new ConflictError('payout', `${reason} The recipient’s account was not changed.`);
    if (queuedAction)
      throw new ConflictError('payout', queuedAction === 'approval' ? IN_APPROVAL_QUEUE : IN_ROUTING_QUEUE);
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
  const confirm = confirmationPrompt();
  const removal = onceOnly();
  const details = resource({ params: () => payout()?.reference, loader: () => queues.routingOf(payout()!) });
  /** Whether the queue can't be read at all. Operators are told once when they act, and can continue with the next click. */
  const isQueueUnreadable = computed(() => isFinalFailure(details.error()));
  const currentRouting = computed((): Routing => (details.hasValue() ? details.value() : {}));
  const queuedAction = computed(() => firstQueuedAction(currentRouting()));
  const showFor = (shownPayout: Payout) => (routing?: Routing) => {
    if (routing && isSameId(shownPayout.id, payout()?.id)) details.set(routing);
  };

  /** Checks the queue again: if a colleague has already removed the conversion, this would remove the payment instead. */
  const recheck = (shown: Payout, step: 'conversion' | 'payment'): Promise<Seen<string>> =>
    ensureUnchanged<string, Routing>(shown.reference, {
      recordLabel: 'payout',
      shown: currentRouting(),
      read: () => queues.routingOf(shown),
      dependsOn: (routing) => [firstQueuedAction(routing)],
      show: (routing) => {
        showFor(shown)(routing);
        throw new ConflictError('payout', `The ${step} has left the queue in the meantime.`);
      },
    });

  /** Returns `false` if the confirmation should stay open. */
  const remove = async (shown: Payout, step: 'conversion' | 'payment'): Promise<boolean> => {
    const message = `${step === 'conversion' ? 'FX' : 'Payment'} Removed From Queue`;
    try {
      const { success } = await removal.run<{ success: boolean }, Seen<string>>({
        record: ['routing', shown.reference],
        check: () => recheck(shown, step),
        send: (reference) => orders.deleteFromPaymentRoutingQueue(reference),
        resultIfDone: async () => {
          const hasLeftQueue = firstQueuedAction(await queues.routingOf(shown)) !== step;
          return hasLeftQueue && !(await queues.isMade(shown, step)) ? { success: true } : undefined;
        },
        message,
      });
      if (success) toaster.success(message);
      else toaster.error(`The ${step} is still in the queue.`);
      return success;
    } catch (failure) {
      toaster.error(messageOf(failure));
      return failure instanceof ConflictError;
    }
  };

  return {
    queuedAction,
    busy: removal.busy,
    failed: computed(() => !!details.error() && !isQueueUnreadable()),
    reload: () => details.reload(),
    /** Checks the queues again before something is done by hand, and shows what has been queued since. */
    async findQueuedAction(stage: Stage): Promise<QueuedAction> {
      const shownPayout = payout();
      return shownPayout ? queues.findQueuedAction(shownPayout, stage, showFor(shownPayout)) : null;
    },
    /** Whether the queue converts or pays it, which is assumed until it's known. */
    mayBeRouted: computed(() => !!payout() && !isQueueUnreadable() && (!details.hasValue() || !!queuedAction())),
    bestVendors: computed(() => ({
      conversion: bestVendorsText(currentRouting().converters),
      payout: bestVendorsText(currentRouting().providers),
    })),
    providers: computed(() => currentRouting().providers ?? []),
    tracking: computed(() => currentRouting().tracking ?? []),

    async removeFromQueue(): Promise<void> {
      const [shown, step] = [payout()!, queuedAction()!];
      const client = shown.userRecord?.company?.companyName ?? 'the client';
      await confirm({
        heading: `Take the ${step} out of the queue?`,
        text: `The ${step} of ${amountWithReference(shown, step)} of ${client} will no longer be made from the queue, but by hand.`,
        confirmLabel: `Take ${step} out`,
        cancelLabel: `Keep ${step} in queue`,
        action: () => remove(shown, step),
      });
      details.reload();
    },
  };
}

/** For example "1,234.50 GBP for order EN-73281". */
function amountWithReference(payout: Payout, step: 'conversion' | 'payment'): string {
  if (!('amountFrom' in payout))
    return `${amountText(payout.amount, payout.currency.currencyName)} for ${payout.reference}`;
  const { amountTo, currencyFrom, currencyTo, reference } = payout;
  const [amount, { currencyName }] = step === 'conversion' ? [fxAmount(payout), currencyFrom] : [amountTo, currencyTo];
  return `${amountText(amount, currencyName)} for order ${reference}`;
}

/*
 * Shows whether an order waits in the routing queue and which providers suit it, and lets an
 * operator with write access take it out. One resource loads the additional details for the
 * order's id, and the texts about the queue and the providers are computed from its response. The
 * parent learns through a single output whether the payout may still be made from the queue. A
 * removal asks first, reads the queue afresh, sends one guarded request and then reloads the
 * details.
 */
import { Component, booleanAttribute, computed, effect, inject, input, output } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { firstValueFrom } from 'rxjs';

import { amountText } from '@app/core/format/amount';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import type { Order } from '@app/domain/orders/order';
import { OrderService, type Provider } from '@app/domain/orders/order.service';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { asking } from '../../clients/details/question';

/**
 * A provider is either a plain string or an object whose name may be missing. Nameless entries are
 * dropped, so ['A', { name: 'B' }, { name: '' }] gives ['A', 'B'], and null gives an empty list.
 */
const namesOf = (providers: readonly Provider[] | null) =>
  (providers ?? []).map((one) => (typeof one === 'string' ? one : (one.name ?? ''))).filter(Boolean);

/** Which partners could carry an order best, and whether it waits for them in the routing queue. */
@Component({
  selector: 'app-order-routing',
  imports: [BrioBannerComponent, BrioButtonComponent],
  host: { class: 'flex flex-col gap-3 empty:hidden' },
  template: `
    @if (details.error()) {
      <br-banner
        kind="warning"
        text="We could not find out whether this order waits in the routing queue, so nothing can be paid out now."
        action="Try again"
        (onAction)="details.reload()"
      />
    }
    @if (waiting(); as what) {
      <div class="flex flex-wrap items-center gap-3">
        <br-banner class="min-w-0 flex-1 basis-72" kind="info" [text]="waits()" />
        @if (mayWrite()) {
          <br-button
            variant="quiet-danger"
            [label]="'Remove ' + what + ' from queue'"
            [busy]="busy()"
            (onClick)="deleteFromQueue()"
          />
        }
      </div>
    }
    @if (recommended(); as text) {
      <p class="text-ink-soft">{{ text }}</p>
    }
  `,
})
export class OrderRoutingComponent {
  readonly order = input.required<Order>();
  readonly mayWrite = input(false, { transform: booleanAttribute });
  /** Whether the payout is made from the queue. Until the answer, it may well be. */
  readonly paymentQueued = output<boolean>();

  private readonly orders = inject(OrderService);
  private readonly toaster = inject(ToasterService);
  private readonly ask = asking();
  private readonly removal = onceOnly();
  protected readonly busy = this.removal.busy;

  /**
   * Keyed by the id alone: a new order object with the same id causes no new request, so changes
   * in the queue need reload().
   */
  protected readonly details = rxResource({
    params: () => this.order().id,
    stream: ({ params: id }) => this.orders.getAdditionalOrderDetails(id),
  });
  /**
   * value() throws while the resource is in error, hence the test with hasValue(). No answer yet
   * and a failed request both give null here.
   */
  private readonly response = computed(() => (this.details.hasValue() ? this.details.value().response : null));
  private readonly queued = computed(() => this.response()?.preBookingStatus?.isQueued);
  /** The conversion comes first, and is the first to be removed. */
  protected readonly waiting = computed(() => {
    if (this.queued()?.fxQueued) return 'conversion';
    return this.queued()?.paymentQueued ? 'payment' : null;
  });
  /**
   * The template reads this only inside the block for waiting(), so the word in the single-step
   * sentence is not null there.
   */
  protected readonly waits = computed(() => {
    const { fxQueued, paymentQueued } = this.queued() ?? {};
    if (fxQueued && paymentQueued)
      return 'The conversion and the payment of this order wait in the routing queue, and are made from there.';
    return `The ${this.waiting()} of this order waits in the routing queue, and is made from there.`;
  });
  /**
   * Stays an empty string when no provider is named, which hides the paragraph. The trim removes
   * the space that join leaves when only one of the two sentences exists.
   */
  protected readonly recommended = computed(() => {
    // These defaults replace undefined only; a null list passes through and is caught in namesOf.
    const { bestLiquidityProviders = [], bestPaymentProviders = [] } = this.response() ?? {};
    const [conversion, payout] = [namesOf(bestLiquidityProviders), namesOf(bestPaymentProviders)];
    return [
      conversion.length ? `Best for the conversion: ${conversion.join(', ')}.` : '',
      payout.length ? `Best for the payout: ${payout.join(', ')}.` : '',
    ]
      .join(' ')
      .trim();
  });

  constructor() {
    // Gives true while there are no details, also after a failed request, and then follows the
    // payment flag. A queue that holds only the conversion gives false.
    effect(() => this.paymentQueued.emit(!this.details.hasValue() || !!this.queued()?.paymentQueued));
  }

  async deleteFromQueue(): Promise<void> {
    // Order and step are fixed before the question, so the confirmed removal concerns what the
    // operator read, even if the inputs change while it is open.
    const order = this.order();
    const { reference, amountFrom, amountTo, currencyFrom, currencyTo } = order;
    const what = this.waiting();
    // The conversion is stated in the currency sold, the payment in the one paid out: for 100 GBP
    // into 120 EUR, the question names the 100 GBP or the 120 EUR.
    const amount =
      what === 'conversion'
        ? amountText(amountFrom, currencyFrom.currencyName)
        : amountText(amountTo, currencyTo.currencyName);
    await this.ask({
      heading: `Remove the ${what} from the queue?`,
      text: `The ${what} of ${amount} for order ${reference} is then no longer made from there, but by hand.`,
      verb: `Remove ${what}`,
      wayOut: `Keep ${what} in queue`,
      action: () => this.remove(order, what === 'conversion'),
    });
    // Runs whatever the outcome, since the queue may also have been changed by somebody else.
    this.details.reload();
  }

  /** Gives false when the question is to stay. */
  private async remove({ id, reference }: Order, isConversion: boolean): Promise<boolean> {
    const told = `${isConversion ? 'FX' : 'Payment'} Removed From Queue`;
    try {
      // Once a colleague has removed the conversion, it would be the payment that leaves.
      if (isConversion && !(await this.isQueued(id, true))) {
        this.toaster.warning('The conversion has left the queue meanwhile.');
        return true;
      }
      const { success } = await this.removal.run({
        what: ['remove from the routing queue', reference, isConversion],
        // The request carries only the reference and not the step, which is why the conversion is
        // looked up just before.
        send: () => this.orders.deleteFromPaymentRoutingQueue(reference),
        // A fresh read decides: the removal counts as done once this step is no longer queued, and
        // undefined means that it still is.
        done: async () => ((await this.isQueued(id, isConversion)) ? undefined : { success: true }),
        told,
      });
      if (success) this.toaster.success(told);
      else this.toaster.error(`The ${isConversion ? 'conversion' : 'payment'} is still in the queue.`);
      // Without success the question stays open, so the operator can try again or keep the step in
      // the queue.
      return success;
    } catch (failure) {
      this.toaster.error(messageOf(failure));
      return false;
    }
  }

  /**
   * Asks the server instead of reading the details on screen, which may be out of date. A missing
   * pre-booking status counts as not queued.
   */
  private async isQueued(id: Order['id'], isConversion: boolean): Promise<boolean> {
    const { response } = await firstValueFrom(this.orders.getAdditionalOrderDetails(id));
    const { fxQueued, paymentQueued } = response.preBookingStatus?.isQueued ?? {};
    return !!(isConversion ? fxQueued : paymentQueued);
  }
}

/*
 * Shows the three steps by which an accepted bid settles and offers a button to pay the viewer's
 * own part. The viewer's side decides which internal order belongs to them; `load` fetches it,
 * keeps it locally and puts it in the store. The template then reads it through `internalOrder`,
 * so a payment recorded in the store shows up here without another request. Each change of the bid
 * triggers a new load, and answers for an order that is no longer wanted are dropped.
 */
import { Component, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { amountText } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { messageOf } from '@app/core/requests/failure';
import type { MarketplaceOffer } from '@app/domain/orders/offer';
import type { Order } from '@app/domain/orders/order';
import { OrderService } from '@app/domain/orders/order.service';
import { SetInternalOrder } from '@app/domain/people/admin.action';
import { getAdmin } from '@app/domain/people/admin.state';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { isBidder } from './turn.rules';

/** How an accepted bid settles: through an order of each side's own, which it pays from a wallet or by bank transfer. */
@Component({
  selector: 'app-offer-settlement',
  imports: [BrioButtonComponent, BrioIconComponent, BrioSkeletonComponent, BrioStateComponent],
  host: { class: 'block' },
  template: `
    @if (failure(); as reason) {
      <br-state kind="failed" heading="The settlement did not load" [text]="reason" (action)="load()" />
    } @else if (internalOrder()) {
      <h3 class="mb-2 font-bold">Settlement</h3>
      <ol class="divide-y divide-line border-y border-line">
        @for (step of steps(); track step.text) {
          <li class="flex min-h-11 items-center gap-3 py-2">
            <br-icon
              [name]="step.isDone ? 'check_circle-fill' : 'schedule'"
              [class]="step.isDone ? 'text-success' : 'text-ink-faint'"
            />
            {{ step.text }}
            <span class="ml-auto text-ink-soft">{{ step.isDone ? 'Done' : 'Open' }}</span>
          </li>
        }
      </ol>
      @if (mayPay() && !isPaid()) {
        <br-button class="mt-4" [label]="'Pay ' + paid()" (onClick)="pay()" />
      }
    } @else if (orderId()) {
      <br-skeleton rows="3" />
    }
  `,
})
export class OfferSettlementComponent {
  readonly offer = input.required<MarketplaceOffer>();
  /** Of the side that looks at it. */
  readonly companyId = input.required<number | string | undefined>();
  /**
   * Hides only the button. The steps stay visible to someone who may not pay.
   */
  readonly mayPay = input(true);

  private readonly orders = inject(OrderService);
  private readonly panels = inject(WalletModalService);
  private readonly store = inject(Store);
  private readonly admin = this.store.selectSignal(getAdmin);
  /**
   * An empty text means no failure, which lets the template move on to the order or the skeleton.
   */
  protected readonly failure = signal('');

  private readonly isBidder = computed(() => isBidder(this.offer(), this.companyId()));
  /**
   * Without an id there is nothing to load, and the template shows neither steps nor a skeleton.
   */
  protected readonly orderId = computed(() => {
    const { internalOrderForBidderId, internalOrderForOwnerId } = this.offer();
    return this.isBidder() ? internalOrderForBidderId : internalOrderForOwnerId;
  });
  /**
   * Used when the store holds another bid's order: with `orderId` 9, order 7 in the store and
   * order 9 here, `internalOrder` picks this one. It needn't be reset when the bid changes,
   * because a stale id no longer matches.
   */
  private readonly loaded = signal<Order | undefined>(undefined);
  /** Paying it changes it in the store, which may hold that of another bid too. */
  protected readonly internalOrder = computed(() =>
    [this.admin().internalOrderForOffer, this.loaded()].find((one) => !!one && isSameId(one.id, this.orderId())),
  );

  protected readonly paid = computed(() => {
    const order = this.internalOrder();
    return order ? amountText(order.amountFrom, order.currencyFrom.currencyName) : '';
  });
  protected readonly isPaid = computed(() => this.internalOrder()?.status === 'deposit_recorded');
  /**
   * The first and last steps are read from the viewer's own order, the middle one from the bid. It
   * needs the other side's flag, so a bidder looks at `fundsTransferredByOwner`.
   */
  protected readonly steps = computed(() => {
    const order = this.internalOrder();
    if (!order) return [];
    const { fundsTransferredByBidder, fundsTransferredByOwner } = this.offer();
    const received = amountText(order.amountTo, order.currencyTo.currencyName);
    return [
      { text: `You pay ${this.paid()}`, isDone: this.isPaid() },
      {
        text: `They pay ${received}`,
        isDone: !!(this.isBidder() ? fundsTransferredByOwner : fundsTransferredByBidder),
      },
      { text: `You receive ${received}`, isDone: order.transactionState === 'outward_remittance_complete' },
    ];
  });

  constructor() {
    effect(() => {
      // Each change of the bid may be one of its payments.
      this.offer();
      // `load` reads `orderId` right away, which would otherwise become a dependency of the
      // effect.
      untracked(() => void this.load());
    });
  }

  /**
   * Clears an earlier failure first, so a retry replaces the error at once. During a reload of the
   * same order, the steps already shown stay in place.
   */
  protected async load(): Promise<void> {
    const id = this.orderId();
    this.failure.set('');
    if (!id) return;
    try {
      const { order } = await firstValueFrom(this.orders.getOrderByID(id));
      // The bid may have changed during the request. If order 7 was asked for and 9 is wanted by
      // now, the answer for 7 is dropped, and so is its failure below.
      if (id !== this.orderId()) return;
      // The local copy survives when another bid's order takes the single place in the store,
      // while the store copy is the one that later payments update.
      this.loaded.set(order);
      this.store.dispatch(SetInternalOrder(order));
    } catch (failure) {
      if (id === this.orderId()) this.failure.set(messageOf(failure));
    }
  }

  /**
   * The assertion holds because the button is rendered only while `internalOrder` has a value.
   */
  protected pay(): void {
    this.panels.sendMoneyV4({ name: 'existing-fx', id: this.internalOrder()!.id });
  }
}

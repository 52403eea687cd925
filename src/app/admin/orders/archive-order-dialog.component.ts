/*
 * Asks for a reason and then archives an order, or recovers it if `recover` is set. Before
 * archiving, it reads where the money is for this order and for the other side of an open bid, and
 * turns the answers into warnings; the confirm button shows as busy until that has ended.
 * `confirm` then rechecks the order, sends the change and can look up whether it has already
 * happened. The warnings inform the operator but do not prevent archiving.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, resource, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { amountText } from '@app/core/format/amount';
import { ToasterService } from '@app/core/notices/toaster.service';
import { isSameId } from '@app/core/lists/by.id';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import type { Seen } from '@app/core/requests/seen';
import { moneyOfOrder } from '@app/domain/orders/money.location';
import type { Order } from '@app/domain/orders/order';
import { isPayInPending, hasOpenMoney } from '@app/domain/orders/order.rules';
import { OrderService } from '@app/domain/orders/order.service';
import { getAdmin } from '@app/domain/people/admin.state';
import type { CurrencyAmount } from '@app/domain/wallets/refunds';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDialogComponent } from '@brio/dialog.component';
import { BrioSelectComponent } from '@brio/select.component';
import { earlierPayoutText } from './earlier.payout.text';

/**
 * The first entry is preselected, so changing the order changes the default. The chosen value is
 * sent when recovering too.
 */
const reasons = [
  { name: 'Temporary', value: 'temporary' },
  { name: 'The client asked for it', value: 'client_request' },
  { name: 'The money never came', value: 'not_funded' },
  { name: 'It was booked twice', value: 'duplicate' },
];

const ON_ITS_WAY = 'The client says that this order is paid. Any money that still arrives has to be sent back.';
/** For orders paid from a wallet: no money is still to arrive from a bank. */
const FROM_WALLET =
  'The client has paid this order from a wallet. To give that money back, acknowledge it and refund the client before you archive the order.';

/** Archives an order or recovers it. Closes with `true` once that is done. */
@Component({
  selector: 'app-archive-order-dialog',
  imports: [BrioBannerComponent, BrioButtonComponent, BrioDialogComponent, BrioSelectComponent],
  template: `
    <br-dialog [heading]="(recover() ? 'Recover ' : 'Archive ') + order().reference + '?'" [busy]="busy()">
      <p class="mb-4 text-ink-soft">
        {{
          recover()
            ? 'It returns to the lists of open orders.'
            : 'It moves from the lists of open orders to “Archived”. It can be recovered.'
        }}
      </p>
      @for (text of recover() ? [] : warnings(); track text) {
        <br-banner class="mb-4" kind="warning" [text]="text" />
      }
      <br-select label="Reason" [options]="reasons" [value]="reason()" (valueChange)="reason.set($event)" />
      <ng-container dialogFooter>
        <br-button
          variant="secondary"
          [label]="recover() ? 'Leave archived' : 'Keep order'"
          [disabled]="busy()"
          (onClick)="dialog.close()"
        />
        <br-button
          [variant]="recover() ? 'primary' : 'danger'"
          [label]="recover() ? 'Recover order' : 'Archive order'"
          [busy]="busy() || moneyBySide.isLoading()"
          (onClick)="confirm()"
        />
      </ng-container>
    </br-dialog>
  `,
})
export class ArchiveOrderDialogComponent {
  readonly order = input.required<Order>();
  readonly recover = input(false);
  /** Checks that the order is unchanged since it was shown; the host displays any change. */
  readonly recheck = input.required<() => Promise<Seen<Order['id']>>>();

  private readonly orders = inject(OrderService);
  private readonly toaster = inject(ToasterService);
  protected readonly dialog = inject(DialogRef);
  private readonly action = onceOnly();
  protected readonly busy = this.action.busy;
  private readonly admin = inject(Store).selectSignal(getAdmin);
  /** The other business's order, if this one is open as one side of a bid. */
  private readonly otherSide = computed(() => {
    // The admin state may hold the two orders of a bid. They matter only if one of them is this
    // order; otherwise the result is `null` and only this order's money is read.
    const { bidderOrder, ownerOrder } = this.admin();
    const isThis = (order: Order | null) => isSameId(order?.id, this.order().id);
    if (isThis(bidderOrder)) return ownerOrder;
    return isThis(ownerOrder) ? bidderOrder : null;
  });
  /** For each side that has paid: where its money is, until that has reached the recipient or is fully refunded. */
  protected readonly moneyBySide = resource({
    // With `undefined` as its params a resource does not run its loader, so recovering an order
    // requests no movements of money.
    params: () => (this.recover() ? undefined : [this.order(), this.otherSide()].filter((order) => order !== null)),
    // `readMoney` catches a failed request itself. Otherwise one failure would reject the whole
    // `Promise.all` and hide what is known about the other side.
    loader: ({ params }) => Promise.all(params.filter(hasOpenMoney).map((order) => this.readMoney(order))),
  });
  /** Warnings about the clients' money: what Lumra may still hold, and what may still arrive or come back. */
  protected readonly warnings = computed((): string[] => {
    const sides = this.moneyBySide.hasValue() ? this.moneyBySide.value() : [];
    const heldAmounts = sides.flatMap(({ money, client }) =>
      money.onPlatform ? `${pairText(money.onPlatform)} for ${client}` : [],
    );
    // The wording follows the number of held amounts, not of sides. With two amounts the sentence
    // ends "To give them back, refund the clients", and with one, "To give it back, refund the
    // client".
    const [it, clients] = heldAmounts.length > 1 ? ['them', 'clients'] : ['it', 'client'];
    // Missing `payouts` and an empty list mean different things: the first gives a warning that
    // the check failed, the second gives no warning at all.
    const payoutWarnings = sides.flatMap(({ money, client }) => {
      if (!money.payouts) return `We could not check whether Lumra still holds money for ${client}.`;
      return money.payouts.length ? `${earlierPayoutText(money)} If the money comes back, refund the client.` : [];
    });
    // The `Set` merges equal payout warnings. If both sides were paid out on the same day, their
    // texts are identical, and the template tracks the banners by text. The pending payment is
    // judged for this order only, not for the other side.
    return [
      ...(heldAmounts.length
        ? [
            `Lumra still holds ${heldAmounts.join(' and ')}, which won’t be paid out while the order is archived. To give ${it} back, refund the ${clients}.`,
          ]
        : []),
      ...new Set(payoutWarnings),
      ...(isPayInPending(this.order()) ? [this.order().isInitiatedFromWallet ? FROM_WALLET : ON_ITS_WAY] : []),
    ];
  });
  protected readonly reasons = reasons;
  protected readonly reason = signal(reasons[0].value);

  private async readMoney(order: Order) {
    const movements = await firstValueFrom(this.orders.getTransactions(order.id)).catch(() => undefined);
    const client = order.userRecord?.company?.companyName ?? 'the client';
    return { client, money: moneyOfOrder(order, movements?.transactions) };
  }

  /**
   * Takes the id and the direction once at the start, so that the message, the request and the
   * later lookup agree even if an input changes while waiting.
   */
  protected async confirm(): Promise<void> {
    const [{ id }, archive] = [this.order(), !this.recover()];
    const message = `Order ${archive ? 'archived' : 'recovered'} successfully`;
    try {
      await this.action.run<unknown, Seen<Order['id']>>({
        record: ['order', id],
        // The first call reads the input, the second runs the function it holds. The `Seen` id
        // that this yields is what `send` passes to `archiveOrder`.
        check: () => this.recheck()(),
        send: (seen) => firstValueFrom(this.orders.archiveOrder(seen, this.reason(), archive)),
        // Reads the order again and gives `true` if it is already in the wanted state, otherwise
        // `undefined` rather than `false`. A missing flag counts as not archived: when archiving,
        // `false === true` ends as `undefined`; when recovering, `false === false` gives `true`.
        resultIfDoneByAnyone: async () =>
          !!(await firstValueFrom(this.orders.getOrderByID(id))).order.archive === archive || undefined,
        message,
      });
      this.dialog.close(true);
      this.toaster.success(message);
    } catch (failure) {
      this.toaster.warning(messageOf(failure));
      // Only a `ConflictError` closes the dialog, and without `true`, because nothing was done
      // here. After other failures it stays open with the reason kept, so that the operator can
      // try again.
      if (failure instanceof ConflictError) this.dialog.close();
    }
  }
}

const pairText = ({ amount, currency }: CurrencyAmount) => amountText(amount, currency.currencyName);

import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { amountText } from '@app/core/format/amount';
import { ToasterService } from '@app/core/notices/toaster.service';
import { isSameId } from '@app/core/lists/by.id';
import { ChangedMeanwhile, messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import type { Seen } from '@app/core/requests/seen';
import type { Order } from '@app/domain/orders/order';
import { isInwardOpen, hasOpenMoney } from '@app/domain/orders/order.rules';
import { refundPairs } from '@app/domain/orders/refund';
import { OrderService } from '@app/domain/orders/order.service';
import { getAdmin } from '@app/domain/people/admin.state';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDialogComponent } from '@brio/dialog.component';
import { BrioSelectComponent } from '@brio/select.component';

const reasons = [
  { name: 'For now', value: 'temporary' },
  { name: 'The client asked for it', value: 'client_request' },
  { name: 'The money never came', value: 'not_funded' },
  { name: 'It was booked twice', value: 'duplicate' },
];

/** Takes an order out of the lists, or brings it back. Closes with `true` once that is done. */
@Component({
  selector: 'app-archive-order-dialog',
  imports: [BrioBannerComponent, BrioButtonComponent, BrioDialogComponent, BrioSelectComponent],
  template: `
    <br-dialog [heading]="(recover() ? 'Recover ' : 'Archive ') + order().reference + '?'" [busy]="busy()">
      <p class="mb-4 text-ink-soft">
        {{
          recover()
            ? 'It returns to the lists of open orders.'
            : 'It leaves the lists of open orders, and stands under “Archived”. It can be recovered.'
        }}
      </p>
      @if (!recover() && money(); as text) {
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
          [busy]="busy()"
          (onClick)="confirm()"
        />
      </ng-container>
    </br-dialog>
  `,
})
export class ArchiveOrderDialogComponent {
  readonly order = input.required<Order>();
  readonly recover = input(false);
  /** Looks again whether the order is still as it is shown; what has become of it, its host shows. */
  readonly look = input.required<() => Promise<Seen<Order['id']>>>();

  private readonly orders = inject(OrderService);
  private readonly toaster = inject(ToasterService);
  protected readonly dialog = inject(DialogRef);
  private readonly action = onceOnly();
  protected readonly busy = this.action.busy;
  private readonly admin = inject(Store).selectSignal(getAdmin);
  /** The order of the other business, where this one settles a side of a trade. */
  private readonly otherSide = computed(() => {
    const { bidderOrder, ownerOrder } = this.admin();
    const isThis = (one: Order | null) => isSameId(one?.id, this.order().id);
    if (isThis(bidderOrder)) return ownerOrder;
    return isThis(ownerOrder) ? bidderOrder : null;
  });
  /** What of the client's money nobody pays out any more. */
  protected readonly money = computed(() => {
    const order = this.order();
    const held = [order, this.otherSide()].filter((one) => !!one && hasOpenMoney(one)).map((one) => sumOf(one!));
    if (held.length) {
      const [it, clients] = held.length > 1 ? ['them', 'clients'] : ['it', 'client'];
      return `Lumra still holds ${held.join(' and ')}, which nobody pays out while the order is archived. To give ${it} back, refund the ${clients}.`;
    }
    return isInwardOpen(order)
      ? 'The client says that this order is paid. Money that still comes has to be sent back.'
      : '';
  });
  protected readonly reasons = reasons;
  protected readonly reason = signal(reasons[0].value);

  protected async confirm(): Promise<void> {
    const [{ id }, archive] = [this.order(), !this.recover()];
    const told = `Order ${archive ? 'archived' : 'recovered'} successfully`;
    try {
      await this.action.run<unknown, Seen<Order['id']>>({
        record: ['order', id],
        check: () => this.look()(),
        send: (seen) => firstValueFrom(this.orders.archiveOrder(seen, this.reason(), archive)),
        doneByAnyone: async () =>
          !!(await firstValueFrom(this.orders.getOrderByID(id))).order.archive === archive || undefined,
        told,
      });
      this.dialog.close(true);
      this.toaster.success(told);
    } catch (failure) {
      this.toaster.warning(messageOf(failure));
      if (failure instanceof ChangedMeanwhile) this.dialog.close();
    }
  }
}

/** "5,200.00 CHF of Northgate Trading" */
function sumOf(order: Order): string {
  const [{ amount, currency }] = refundPairs(order);
  return `${amountText(amount, currency.currencyName)} of ${order.userRecord?.company?.companyName ?? 'the client'}`;
}

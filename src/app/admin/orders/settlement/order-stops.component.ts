import { Component, computed, inject, input, output } from '@angular/core';

import type { TransactionState } from '@app/domain/orders/order';
import { type OrderAction, orderObstacle } from '@app/domain/orders/order.rules';
import type { FraudMark } from '@app/domain/orders/order.service';
import { refundPairs } from '@app/domain/orders/refund';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { lazy } from '@brio/lazy';
import { BrioMenuComponent, type BrioMenuEntry } from '@brio/menu.component';
import { PanelService } from '@brio/panel.service';
import { DeskBarComponent } from '../../payments/desk-bar.component';
import { fraudMarking } from '../fraud/fraud.marking';
import { paidBefore } from '../paid.before';
import type { InternalTransferComponent } from './internal-transfer.component';
import type { OrderSettlement } from './order.settlement';

/** All actions that stop an order or undo a step. At the desk, they share a bar with the next step, which the host puts in. */
@Component({
  selector: 'app-order-stops',
  imports: [BrioButtonComponent, BrioButtonDirective, BrioIconComponent, BrioMenuComponent, DeskBarComponent],
  host: { class: 'contents' },
  template: `
    @let mayWrite = settlement().mayWrite();
    @let isArchived = settlement().shown().archive;
    @if (settlement().atDesk()) {
      @if (mayWrite || stops().length) {
        <app-desk-bar menu="Stop this order" [stops]="stops()" [way]="way()" [why]="why()">
          @if (isArchived && mayWrite) {
            <br-button variant="secondary" icon="undo" label="Recover order" (onClick)="showArchiveDialog(true)" />
          }
          <ng-content />
        </app-desk-bar>
      }
    } @else if (mayWrite && isArchived) {
      <br-button class="-ml-3" variant="quiet" icon="undo" label="Recover order" (onClick)="showArchiveDialog(true)" />
    } @else if (mayWrite) {
      <button brButton type="button" class="-ml-3 self-start" variant="quiet-danger" [brMenu]="stops()">
        Stop this order <br-icon name="arrow_drop_down" />
      </button>
    }
  `,
})
export class OrderStopsComponent {
  readonly settlement = input.required<OrderSettlement>();
  /** The conversion whose rates can be reset. */
  readonly conversion = input<InternalTransferComponent>();
  readonly fraudMark = input<FraudMark | null>();
  /** Who pays whom in the next step. */
  readonly way = input<{ from: string; to: string } | null>();
  /** Why the next step is unavailable. */
  readonly why = input('');
  readonly fraudChanged = output();
  readonly queueChanged = output();

  private readonly operations = inject(OperationsModalService);
  private readonly panels = inject(PanelService);
  private readonly markingOf = fraudMarking();

  protected readonly stops = computed((): BrioMenuEntry[] => {
    const { atDesk, busy, canSettle, isOnItsWay, mayWrite, routing, shown } = this.settlement();
    const order = shown();
    const stop = (title: string, action: () => void, icon: BrioMenuEntry['icon'] = 'error'): BrioMenuEntry => ({
      title,
      action,
      icon,
      danger: true,
      disabled: busy(),
    });
    const fraud = atDesk() && this.markingOf(order.reference, this.fraudMark(), () => this.fraudChanged.emit());
    if (!mayWrite()) return fraud ? [fraud] : [];
    const waiting = routing.waiting();
    const may = (action: OrderAction) => !isOnItsWay() && !orderObstacle(order, action);
    // The routing queue would still pay out money that was refunded.
    const mayRefund = atDesk() && may('refund') && canSettle() && !routing.isTaken();
    return [
      ...(waiting
        ? [{ ...stop('Take out of the queue', () => void this.takeOutOfQueue(), 'undo'), text: `The ${waiting}` }]
        : []),
      ...(may('dispute pay-in') ? [stop('Dispute pay-in', () => this.showInwardDisputeModal())] : []),
      ...(may('dispute payout') ? [stop('Dispute payout', () => this.showOutwardDisputeModal())] : []),
      ...(mayRefund ? [stop('Refund client', () => this.toggleModal(), 'undo')] : []),
      ...(atDesk() && may('reset rates') && this.conversion()?.mayReset()
        ? [stop('Reset rates', () => this.conversion()!.showResetDialog(), 'refresh')]
        : []),
      ...(fraud ? [fraud] : []),
      ...(may('archive')
        ? [{ ...stop('Archive order', () => this.showArchiveDialog(false), 'archive'), apart: true }]
        : []),
    ];
  });

  showInwardDisputeModal(): void {
    this.dispute('dispute inward funds request', 'inward_remittance_disputed');
  }

  showOutwardDisputeModal(): void {
    const hasLeft = paidBefore(this.settlement().money());
    const then = hasLeft && `${hasLeft} The money can only be paid out again or refunded once it has come back.`;
    this.dispute('dispute outward funds request', 'outward_remittance_disputed', then);
  }

  private dispute(text: string, state: TransactionState, then = ''): void {
    const settlement = this.settlement();
    settlement.ask({
      text,
      about: [`Order ${settlement.order().reference} of ${settlement.client()}`, then].filter(Boolean).join('. '),
      act: (code) => settlement.setState(state, {}, code),
      isDispute: true,
    });
  }

  private async takeOutOfQueue(): Promise<void> {
    const { id } = this.settlement().order();
    await this.settlement().routing.takeOut();
    if (this.settlement().isHere(id)) this.queueChanged.emit();
  }

  /** Opens the panel that refunds the client. */
  private toggleModal(): void {
    const settlement = this.settlement();
    const order = settlement.order();
    this.operations.showRefundSidePanel({
      id: order.id,
      reference: order.reference,
      client: order.userRecord?.company?.companyName,
      money: settlement.money(),
      currencyAmountPairsRefund: refundPairs(order),
      changed: () => void (settlement.isHere(order.id) && settlement.takeAnew()),
    });
  }

  protected showArchiveDialog(recover: boolean): void {
    const settlement = this.settlement();
    const order = settlement.order();
    this.panels
      .openDialog(() => lazy(import('../archive-order-dialog.component')).then((m) => m.ArchiveOrderDialogComponent), {
        inputs: { order, recover, look: () => settlement.actions.look(order.id, recover ? undefined : 'payout') },
      })
      .closed.subscribe((isDone) => {
        if (isDone && settlement.isHere(order.id)) void settlement.takeAnew({ archive: !recover });
      });
  }
}

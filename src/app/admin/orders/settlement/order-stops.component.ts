/*
 * Offers the actions that stop an order or reverse one of its steps: in a bar at the desk,
 * elsewhere as a menu or a button to recover an archived order. The entries are computed from the
 * settlement, which supplies the order, the permissions and the state of the queue, together with
 * the fraud mark and the conversion. Disputes go through the settlement's confirmation, while
 * refunds open a side panel and archiving opens a dialog. After a refund, an archiving or a
 * removal from the queue, the view is refreshed only if the same order is still shown.
 */
import { Component, computed, inject, input, output } from '@angular/core';

import type { TransactionState } from '@app/domain/orders/order';
import { type OrderAction, orderObstacle } from '@app/domain/orders/order.rules';
import type { FraudMark } from '@app/domain/orders/order.service';
import { refundableAmountsOfOrder } from '@app/domain/orders/refund';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { lazy } from '@brio/lazy';
import { BrioMenuComponent, type BrioMenuEntry } from '@brio/menu.component';
import { PanelService } from '@brio/panel.service';
import { DeskBarComponent } from '../../payments/desk-bar.component';
import { fraudMarking } from '../fraud/fraud.marking';
import { earlierPayoutText } from '../earlier.payout.text';
import type { InternalTransferComponent } from './internal-transfer.component';
import type { OrderSettlement } from './order.settlement';

/** All actions that stop an order or undo a step. At the desk, they share a bar with the next step, which the host puts in. */
@Component({
  selector: 'app-order-stops',
  imports: [BrioButtonComponent, BrioButtonDirective, BrioIconComponent, BrioMenuComponent, DeskBarComponent],
  host: { class: 'contents' },
  template: `
    @let canWrite = settlement().canWrite();
    @let isArchived = settlement().shown().archive;
    @if (settlement().atDesk()) {
      @if (canWrite || stopActions().length) {
        <app-desk-bar
          menu="Stop this order"
          [stopActions]="stopActions()"
          [parties]="parties()"
          [unavailableReason]="unavailableReason()"
        >
          @if (isArchived && canWrite) {
            <br-button variant="secondary" icon="undo" label="Recover order" (onClick)="showArchiveDialog(true)" />
          }
          <ng-content />
        </app-desk-bar>
      }
    } @else if (canWrite && isArchived) {
      <br-button class="-ml-3" variant="quiet" icon="undo" label="Recover order" (onClick)="showArchiveDialog(true)" />
    } @else if (canWrite) {
      <button brButton type="button" class="-ml-3 self-start" variant="quiet-danger" [brMenu]="stopActions()">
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
  readonly parties = input<{ from: string; to: string } | null>();
  /** Why the next step is unavailable. */
  readonly unavailableReason = input('');
  /**
   * Passed on from the fraud entry of the menu, so that the host can react to a changed mark.
   */
  readonly fraudChanged = output();
  /**
   * Sent after the removal from the queue has ended without an error, and only while that order is
   * still shown.
   */
  readonly queueChanged = output();

  private readonly operations = inject(OperationsModalService);
  private readonly panels = inject(PanelService);
  private readonly fraudMenuEntryOf = fraudMarking();

  /**
   * Reads its signals while building the entries, so the whole menu is rebuilt when one of them
   * changes, including busy, which disables the stop actions.
   */
  protected readonly stopActions = computed((): BrioMenuEntry[] => {
    // These members are called detached from the settlement, so none of them may rely on "this".
    const { atDesk, busy, canSettle, mayBeInQueue, canWrite, routing, shown } = this.settlement();
    const order = shown();
    const stopAction = (title: string, action: () => void, icon: BrioMenuEntry['icon'] = 'error'): BrioMenuEntry => ({
      title,
      action,
      icon,
      danger: true,
      disabled: busy(),
    });
    // Built before the check for write access, because at the desk this entry is offered without
    // that access too. Away from the desk it is false and adds nothing.
    const fraudEntry =
      atDesk() && this.fraudMenuEntryOf(order.reference, this.fraudMark(), () => this.fraudChanged.emit());
    // For operators without write access this is the whole menu. The template therefore shows the
    // bar at the desk whenever the list is not empty, even if canWrite is false.
    if (!canWrite()) return fraudEntry ? [fraudEntry] : [];
    const queuedAction = routing.queuedAction();
    // As long as the order may be in a queue, disputes, refund, rate reset and archiving all
    // disappear. Only the removal from the queue and the fraud entry can then remain.
    const isPossible = (action: OrderAction) => !mayBeInQueue() && !orderObstacle(order, action);
    // The routing queue would still pay out money that was refunded.
    const canRefund = atDesk() && isPossible('refund') && canSettle() && !routing.mayBeRouted();
    // A condition that fails spreads an empty array, so the sequence here is the sequence in the
    // menu: leaving the queue comes first, and archiving comes last below a separator.
    return [
      ...(queuedAction
        ? [
            {
              ...stopAction('Take out of the queue', () => void this.takeOutOfQueue(), 'undo'),
              text: `The ${queuedAction}`,
            },
          ]
        : []),
      ...(isPossible('dispute pay-in') ? [stopAction('Dispute pay-in', () => this.showInwardDisputeModal())] : []),
      ...(isPossible('dispute payout') ? [stopAction('Dispute payout', () => this.showOutwardDisputeModal())] : []),
      ...(canRefund ? [stopAction('Refund client', () => this.toggleModal(), 'undo')] : []),
      ...(atDesk() && isPossible('reset rates') && this.conversion()?.canReset()
        ? [stopAction('Reset rates', () => this.conversion()!.showResetDialog(), 'refresh')]
        : []),
      ...(fraudEntry ? [fraudEntry] : []),
      ...(isPossible('archive')
        ? [{ ...stopAction('Archive order', () => this.showArchiveDialog(false), 'archive'), separatorAbove: true }]
        : []),
    ];
  });

  showInwardDisputeModal(): void {
    this.dispute('dispute inward funds request', 'inward_remittance_disputed');
  }

  showOutwardDisputeModal(): void {
    const payoutText = earlierPayoutText(this.settlement().money());
    // Stays empty when there is no text about an earlier payout, so the summary then names only
    // the order and the client.
    const consequence =
      payoutText && `${payoutText} The money can only be paid out again or refunded once it has come back.`;
    this.dispute('dispute outward funds request', 'outward_remittance_disputed', consequence);
  }

  /**
   * Empty parts are filtered out before joining. Order R-1 of Alder with the consequence "Paid."
   * reads "Order R-1 of Alder. Paid.", and without a consequence no stop is left at the end. The
   * code comes from the confirmation and is handed on to setState.
   */
  private dispute(text: string, state: TransactionState, consequence = ''): void {
    const settlement = this.settlement();
    settlement.confirm({
      text,
      summary: [`Order ${settlement.order().reference} of ${settlement.client()}`, consequence]
        .filter(Boolean)
        .join('. '),
      action: (code) => settlement.setState(state, {}, code),
      isDispute: true,
    });
  }

  private async takeOutOfQueue(): Promise<void> {
    // The id is taken before the wait, since the settlement may show another order by the time the
    // removal has ended.
    const { id } = this.settlement().order();
    await this.settlement().routing.removeFromQueue();
    if (this.settlement().isShown(id)) this.queueChanged.emit();
  }

  /** Opens the panel that refunds the client. */
  private toggleModal(): void {
    // The panel can outlive the current view, so its callback keeps the settlement and the order
    // it was opened for.
    const settlement = this.settlement();
    const order = settlement.order();
    this.operations.showRefundSidePanel({
      id: order.id,
      reference: order.reference,
      client: order.userRecord?.company?.companyName,
      money: settlement.money(),
      currencyAmountPairsRefund: refundableAmountsOfOrder(order),
      // A refund reported after the operator has moved on to another order reloads nothing.
      changed: () => void (settlement.isShown(order.id) && settlement.reloadOrder()),
    });
  }

  /**
   * One dialog serves both directions: true recovers the order, false archives it. Its recheck
   * looks for a queued payout only when archiving, because recovering passes no stage.
   */
  protected showArchiveDialog(recover: boolean): void {
    const settlement = this.settlement();
    const order = settlement.order();
    // The dialog's code is imported only when it is opened.
    this.panels
      .openDialog(() => lazy(import('../archive-order-dialog.component')).then((m) => m.ArchiveOrderDialogComponent), {
        inputs: { order, recover, recheck: () => settlement.actions.recheck(order.id, recover ? undefined : 'payout') },
      })
      .closed.subscribe((isDone) => {
        // Dismissing the dialog changes nothing. Otherwise the new archive state goes along with
        // the reload: archiving has recover false and so passes archive true.
        if (isDone && settlement.isShown(order.id)) void settlement.reloadOrder({ archive: !recover });
      });
  }
}

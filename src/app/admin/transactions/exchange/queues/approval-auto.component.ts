/*
 * Shows one automatic payout in a side panel and lets operators with write permission remove it
 * from the queue while it is pending. Removal goes through a confirmation with a code, which opens
 * above the panel. The panel therefore never closes in the middle of an action: a flag records
 * that the payout is gone, and the panel closes after the confirmation has. Each change is also
 * reported to the opener, so that it can reload its list.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, computed, inject, input, linkedSignal, output } from '@angular/core';

import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { PayoutFactsComponent } from './payout-facts.component';
import { payoutActions, payoutText } from './payout.actions';
import { payoutStatus } from './payout.status';
import { underlyingRecordOf, queueObstacleOf } from './queued.payouts';

/**
 * Serves both as the message handed to the removal and as the text of the notice, so the two stay
 * the same.
 */
const REMOVED = 'Order removed from queue';

/** A payout that a banking partner makes. While it's pending, operators can remove it from the queue. */
@Component({
  selector: 'app-approval-auto',
  imports: [BrioBannerComponent, BrioButtonComponent, BrioPanelComponent, PayoutFactsComponent],
  template: `
    @let payout = shown();
    <br-panel [heading]="payout.userRecord?.company?.companyName || payout.reference" [busy]="busy()">
      <span panelStatus [class]="status().badge">{{ status().name }}</span>
      <app-payout-facts [approval]="payout" />
      @if (queueObstacle(); as text) {
        <br-banner kind="warning" [text]="text" />
      }
      <ng-container panelFooter>
        @if (canWrite && payout.status === 'pending') {
          <br-button
            class="mr-auto"
            variant="quiet-danger"
            label="Remove from queue"
            [busy]="busy()"
            (onClick)="showRemoveQueueModal()"
          />
        }
        <br-button variant="secondary" label="Close" [disabled]="busy()" (onClick)="close()" />
      </ng-container>
    </br-panel>
  `,
})
export class ApprovalAutoComponent {
  readonly approval = input.required<PaymentApproval>();
  readonly onChanged = output();

  private readonly panel = inject(DialogRef);
  private readonly toaster = inject(ToasterService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * A record passed to this callback replaces the one on show. No record means that the payout is
   * gone, which is only noted here, because the confirmation may still be open above the panel.
   */
  private readonly actions = payoutActions((current) => {
    // An Angular output throws if it emits after its component is destroyed, and a request can
    // outlast the panel.
    if (!this.destroyRef.destroyed) this.onChanged.emit();
    if (current) this.shown.set(current);
    else this.hasLeftQueue = true;
  });
  protected readonly busy = this.actions.busy;
  protected readonly canWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.writeAutoPayments);
  /**
   * Starts from the input but can be overwritten, so the panel can show a newer record than the
   * one it was opened with. A new input value resets it.
   */
  protected readonly shown = linkedSignal(() => this.approval());
  private readonly underlyingRecord = underlyingRecordOf(this.shown);
  protected readonly queueObstacle = computed(() => queueObstacleOf(this.shown(), this.underlyingRecord.value()));
  /** Whether the payout has left the queue. */
  private hasLeftQueue = false;
  protected readonly status = computed(() => payoutStatus(this.shown()));

  showRemoveQueueModal(): void {
    this.confirmation.showWithCode({
      text: 'remove from queue',
      summary: payoutText(this.shown()),
      confirmLabel: 'Remove payout',
      cancelLabel: 'Keep payout in queue',
      isSidePanel: true,
      callback: async (code) => {
        // If the removal fails, the await throws and the lines below are skipped: no success
        // notice appears, and this callback doesn't mark the payout as gone.
        await this.actions.remove(this.shown(), REMOVED, code);
        this.toaster.success(REMOVED);
        if (!this.destroyRef.destroyed) this.onChanged.emit();
        // Has to be set before the confirmation closes, as its close handler reads the flag. After
        // a cancelled confirmation the flag is still false and the panel stays open.
        this.hasLeftQueue = true;
      },
      // Runs once the confirmation above this panel has closed.
      close: () => this.hasLeftQueue && this.close(),
    });
  }

  close(): void {
    this.panel.close();
  }
}

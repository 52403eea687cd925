/*
 * Shows a message in place of a payment's result, with a button to the approval queue for users
 * who may see it. The message follows the request's status: a queued request is already approved,
 * and anything else is presented as still waiting.
 */
import { Component, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { type ClientRequest, EClientRequestStatus } from '@app/domain/approvals/client.request';
import { BrioArrivalDirective } from '@brio/arrival.directive';
import { BrioButtonComponent } from '@brio/button.component';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';

/** Shown by the classic panels, and as a notice to users who have left them before the response. */
export const APPROVAL_NOTICE = 'Pending Approval! Please proceed to approvals queue to complete the request.';

/** Replaces the result while a payment is waiting for a colleague's approval. */
@Component({
  selector: 'app-awaits-approval',
  imports: [BrioArrivalDirective, BrioButtonComponent, BrioStateComponent],
  template: `
    <br-state brArrival icon="schedule" [heading]="notice().heading" [text]="notice().text">
      @if (hasQueue) {
        <br-button variant="secondary" label="Open the approval queue" (onClick)="openQueue()" />
      }
    </br-state>
  `,
})
export class AwaitsApprovalComponent {
  /**
   * Shown unless the request is queued, which has a fixed text of its own.
   */
  readonly text = input('It goes out only once a colleague has approved it. Nothing has left your wallet yet.');
  /**
   * Without a request, the payment is presented as waiting for approval.
   */
  readonly request = input<Partial<ClientRequest>>();

  private readonly router = inject(Router);
  private readonly panels = inject(PanelService);
  /**
   * Read once, when the component is created, so a later change of permissions doesn't show or
   * hide the button.
   */
  protected readonly hasQueue = inject(AppDataService).checkIfPermissionExist(CorePermission.showApprovalQueue);

  /**
   * Switches when a new request object is passed in; changing `status` inside the same object
   * wouldn't update it.
   */
  protected readonly notice = computed(() =>
    this.request()?.status === EClientRequestStatus.QUEUED
      ? {
          heading: 'Your payment is approved',
          text: 'It’s in a queue, and will go out from there. You don’t need to send it again.',
        }
      : { heading: 'Your payment is waiting for approval', text: this.text() },
  );

  /**
   * The panels are closed first, so that none stays open over the queue.
   */
  protected openQueue(): void {
    this.panels.closeAll();
    void this.router.navigateByUrl('/platform/approval-queue');
  }
}

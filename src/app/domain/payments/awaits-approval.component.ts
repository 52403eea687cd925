import { Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { BrioArrivalDirective } from '@brio/arrival.directive';
import { BrioButtonComponent } from '@brio/button.component';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';

/** What the classic panels say of it, and the notice for those who have left them by then. */
export const WAITS = 'Pending Approval! Please proceed to approvals queue to complete the request.';

/** Stands in place of a result while colleagues have yet to approve a payment. */
@Component({
  selector: 'app-awaits-approval',
  imports: [BrioArrivalDirective, BrioButtonComponent, BrioStateComponent],
  template: `
    <br-state brArrival icon="schedule" heading="Your payment waits for approval" [text]="text()">
      @if (hasQueue) {
        <br-button variant="secondary" label="Open the approval queue" (onClick)="openQueue()" />
      }
    </br-state>
  `,
})
export class AwaitsApprovalComponent {
  readonly text = input('It goes out as soon as a colleague has approved it. Nothing has left your wallet yet.');

  private readonly router = inject(Router);
  private readonly panels = inject(PanelService);
  protected readonly hasQueue = inject(AppDataService).checkIfPermissionExist(CorePermission.showApprovalQueue);

  protected openQueue(): void {
    this.panels.closeAll();
    void this.router.navigateByUrl('/platform/approval-queue');
  }
}

import { Component, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { isBeingPaid } from '@app/domain/orders/queued.payout';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { BrioBannerComponent } from '@brio/banner.component';
import { PanelService } from '@brio/panel.service';
import { isByHand, queueStatusText } from './queue.status.text';

/** Shows what a queued payout is waiting for, and links to the queue for operators who may open it. */
@Component({
  selector: 'app-approval-notice',
  imports: [BrioBannerComponent],
  host: { class: 'block' },
  template: `
    <br-banner
      [kind]="obstacle() ? 'warning' : 'info'"
      [text]="text()"
      [action]="queue() ? 'Open the queue' : ''"
      (onAction)="openQueue()"
    />
  `,
})
export class ApprovalNoticeComponent {
  readonly approval = input.required<Partial<PaymentApproval>>();
  /** The formatted amount. */
  readonly amount = input.required<string>();
  /** Why the payout can't leave its queue. */
  readonly obstacle = input<string>();

  private readonly panels = inject(PanelService);
  private readonly permissions = inject(AppDataService);
  private readonly router = inject(Router);
  protected readonly text = computed(() => {
    const approval = this.approval();
    const isBlocked = this.obstacle() && isByHand(approval) && !isBeingPaid(approval);
    const statusText = isBlocked ? 'is still in its queue, but cannot be approved' : queueStatusText(approval);
    return `This payout of ${this.amount()} ${statusText}. ${this.obstacle() ?? ''}`.trim();
  });
  protected readonly queue = computed(() => {
    const isManual = isByHand(this.approval());
    const permission = isManual ? CorePermission.showManualPayments : CorePermission.showAutoPayments;
    return this.permissions.checkIfPermissionExist(permission) ? (isManual ? 'manual' : 'auto') : null;
  });

  protected openQueue(): void {
    const { reference, createdAt: queued } = this.approval();
    this.panels.closeAll();
    void this.router.navigate(['/admin/transactions/exchange'], {
      queryParams: { tab: this.queue(), reference, queued },
    });
  }
}

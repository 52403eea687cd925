import { Component, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { isApproved } from '@app/domain/orders/queued.payout';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { BrioBannerComponent } from '@brio/banner.component';
import { PanelService } from '@brio/panel.service';
import { isByHand, queueStanding } from './queue.standing';

/** Shows what a queued payout is waiting for, and links to the queue for operators who may open it. */
@Component({
  selector: 'app-approval-notice',
  imports: [BrioBannerComponent],
  host: { class: 'block' },
  template: `
    <br-banner
      [kind]="stop() ? 'warning' : 'info'"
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
  readonly stop = input<string>();

  private readonly panels = inject(PanelService);
  private readonly permissions = inject(AppDataService);
  private readonly router = inject(Router);
  protected readonly text = computed(() => {
    const approval = this.approval();
    const isHeld = this.stop() && isByHand(approval) && !isApproved(approval);
    const standing = isHeld ? 'is still in its queue, but cannot be approved' : queueStanding(approval);
    return `This payout of ${this.amount()} ${standing}. ${this.stop() ?? ''}`.trim();
  });
  protected readonly queue = computed(() => {
    const isManual = isByHand(this.approval());
    const may = isManual ? CorePermission.showManualPayments : CorePermission.showAutoPayments;
    return this.permissions.checkIfPermissionExist(may) ? (isManual ? 'manual' : 'auto') : null;
  });

  protected openQueue(): void {
    const { reference, createdAt: queued } = this.approval();
    this.panels.closeAll();
    void this.router.navigate(['/admin/transactions/exchange'], {
      queryParams: { tab: this.queue(), reference, queued },
    });
  }
}

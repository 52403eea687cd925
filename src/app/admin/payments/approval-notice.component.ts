import { Component, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { BrioBannerComponent } from '@brio/banner.component';
import { PanelService } from '@brio/panel.service';

/** Says that a payout waits for its approval, and leads to its queue whoever may look there. */
@Component({
  selector: 'app-approval-notice',
  imports: [BrioBannerComponent],
  host: { class: 'block' },
  template: `
    <br-banner
      kind="info"
      [text]="'This payout of ' + amount() + ' waits for its approval.'"
      [action]="queue() ? 'Open the queue' : ''"
      (onAction)="openQueue()"
    />
  `,
})
export class ApprovalNoticeComponent {
  readonly approval = input.required<Pick<PaymentApproval, 'vendor'>>();
  /** As text. */
  readonly amount = input.required<string>();

  private readonly panels = inject(PanelService);
  private readonly permissions = inject(AppDataService);
  private readonly router = inject(Router);
  protected readonly queue = computed(() => {
    const isManual = this.approval().vendor === 'Manual';
    const may = isManual ? CorePermission.showManualPayments : CorePermission.showAutoPayments;
    return this.permissions.checkIfPermissionExist(may) ? (isManual ? 'manual' : 'auto') : null;
  });

  protected openQueue(): void {
    this.panels.closeAll();
    void this.router.navigate(['/admin/transactions/exchange'], { queryParams: { tab: this.queue() } });
  }
}

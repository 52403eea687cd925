/*
 * Lists the automatic payouts and opens the chosen one in a side panel. The reference and queueing
 * time from the parent start the list, and each change reported by the panel loads it again.
 */
import { Component, effect, inject, input, untracked } from '@angular/core';

import type { PaymentApproval } from '@app/domain/people/operator.records';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { PayoutTableComponent } from './payout-table.component';
import { PayoutQueue } from './payout.queue';

/** Payouts that banking partners make automatically. */
@Component({
  selector: 'app-auto-payments',
  imports: [PayoutTableComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <app-payout-table
      explanation="Payouts that operators have queued for a banking partner appear here until it has made them."
      [queue]="list"
      (opened)="selectedApproval($event)"
    />
  `,
})
export class AutoPaymentsComponent {
  /** The payout to find, and when it was queued. */
  readonly reference = input<string>();
  readonly queued = input<string>();

  private readonly panels = inject(PanelService);
  protected readonly list = new PayoutQueue('auto');

  constructor() {
    // Runs at the start and again whenever either input changes. Both are read before untracked,
    // so signals that the list reads while it begins can't trigger another run.
    effect(() => {
      const [reference, queued] = [this.reference(), this.queued()];
      untracked(() => void this.list.begin(reference, queued));
    });
  }

  selectedApproval(approval: PaymentApproval): void {
    // The panel's code is imported only when a payout is first opened.
    this.panels.open(() => lazy(import('./approval-auto.component')).then((m) => m.ApprovalAutoComponent), {
      inputs: { approval },
      outputs: { onChanged: () => void this.list.load() },
    });
  }
}

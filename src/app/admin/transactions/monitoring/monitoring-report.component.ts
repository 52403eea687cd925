import { Component, input, output } from '@angular/core';

import { TMReportComponent } from '@app/admin/payments/tmreport.component';
import type { MonitoredTransaction } from '@app/domain/people/operator.records';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';

/** What the monitoring has found about one transaction. */
@Component({
  selector: 'app-monitoring-report',
  imports: [BrioButtonComponent, BrioPanelComponent, TMReportComponent],
  template: `
    @let one = transaction();
    <br-panel [heading]="(one.order ?? one.request)?.userRecord?.company?.companyName || one.reference">
      <span panelStatus class="text-ink-soft">{{ kind() }} {{ one.reference }}</span>
      <app-tmreport [data]="one.report" />
      @if (isOpen()) {
        <br-button panelFooter [label]="'Open ' + kind().toLowerCase()" (onClick)="onOpen.emit()" />
      }
    </br-panel>
  `,
})
export class MonitoringReportComponent {
  readonly transaction = input.required<MonitoredTransaction>();
  /** "Order" or "Request". */
  readonly kind = input.required<string>();
  /** The client still has an account, so that there is something to act on. */
  readonly isOpen = input(true);
  readonly onOpen = output();
}

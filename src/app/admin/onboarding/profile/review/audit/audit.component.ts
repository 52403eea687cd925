/*
 * Shows the audit logs for the reference of the client's company, or an empty state if the company
 * or its reference is missing, so the logs component isn't created without a reference.
 */
import { Component, input } from '@angular/core';

import { AuditLogsComponent } from '@app/admin/audit/audit-logs.component';
import type { UserRecord } from '@app/core/session/user.record';
import { BrioStateComponent } from '@brio/state.component';

/** The audit logs of a client's company. */
@Component({
  selector: 'app-audit',
  imports: [AuditLogsComponent, BrioStateComponent],
  host: { class: 'block' },
  template: `
    @if (user().company?.reference; as reference) {
      <app-audit-logs [reference]="reference" />
    } @else {
      <br-state
        icon="fact_check"
        heading="Nothing yet"
        [filtered]="false"
        text="This client has no company reference."
      />
    }
  `,
})
export class AuditComponent {
  readonly user = input.required<UserRecord>();
}

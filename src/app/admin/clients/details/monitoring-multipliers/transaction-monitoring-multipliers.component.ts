import { Component, booleanAttribute, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';

/** How closely the transactions of a client are watched. */
@Component({
  selector: 'app-transaction-monitoring-multipliers',
  host: { class: 'block' },
  template: '',
})
export class TransactionMonitoringMultipliersComponent {
  readonly user = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });
}

import { Component, booleanAttribute, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';

/** The scores that make the risk of a client’s bank account. */
@Component({
  selector: 'app-bank-risk-matrix',
  host: { class: 'block' },
  template: '',
})
export class BankRiskMatrixComponent {
  readonly user = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });
}

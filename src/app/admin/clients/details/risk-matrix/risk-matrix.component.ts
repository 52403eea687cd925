import { Component, booleanAttribute, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';

/** The scores that make a client’s risk. */
@Component({
  selector: 'app-risk-matrix',
  host: { class: 'block' },
  template: '',
})
export class RiskMatrixComponent {
  readonly user = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });
}

import { Component, booleanAttribute, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';

/** What a client may exchange, currency by currency. */
@Component({
  selector: 'app-client-fx-limits',
  host: { class: 'block' },
  template: '',
})
export class ClientFxLimitsComponent {
  readonly user = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });
}

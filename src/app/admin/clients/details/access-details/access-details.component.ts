import { Component, booleanAttribute, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';

/** What a client may do with its money. */
@Component({
  selector: 'app-access-details',
  host: { class: 'block' },
  template: '',
})
export class AccessDetailsComponent {
  readonly user = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });
}

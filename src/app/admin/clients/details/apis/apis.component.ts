import { Component, booleanAttribute, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';

/** A client’s access to the API. */
@Component({
  selector: 'app-apis',
  host: { class: 'block' },
  template: '',
})
export class ApisComponent {
  readonly user = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });
}

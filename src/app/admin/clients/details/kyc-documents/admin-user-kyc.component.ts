import { Component, booleanAttribute, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';

/** The documents of a client, or of one shareholder. */
@Component({
  selector: 'app-admin-user-kyc',
  host: { class: 'block' },
  template: '',
})
export class AdminUserKycComponent {
  readonly user = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });
  readonly allowViewAndUpload = input(false, { transform: booleanAttribute });
  readonly shareholderId = input<number | string | null>();
  readonly insideUBOSection = input(false, { transform: booleanAttribute });
}

import { Component, booleanAttribute, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';

/** Who owns the client’s company. */
@Component({
  selector: 'app-shareholders-data-list',
  host: { class: 'block' },
  template: '',
})
export class ShareholdersDataListComponent {
  readonly user = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });
  readonly allowViewAndUpload = input(false, { transform: booleanAttribute });
}

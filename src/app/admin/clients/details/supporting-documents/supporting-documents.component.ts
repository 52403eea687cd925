import { Component, booleanAttribute, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';

/** The papers behind a client’s payments. */
@Component({
  selector: 'app-supporting-documents',
  host: { class: 'block' },
  template: '',
})
export class SupportingDocumentsComponent {
  readonly user = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });
  readonly allowViewAndUpload = input(false, { transform: booleanAttribute });
}

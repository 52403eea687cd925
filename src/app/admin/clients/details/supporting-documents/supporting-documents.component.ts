/*
 * Embeds the list of transaction supporting documents in a client's details, fixing its type to
 * 'client' and passing the required user on unchanged, with no state of its own.
 */
import { Component, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import { TransactionSupportingDocumentList } from '../../../documents/supporting-document-list.component';

/** The supporting documents of a client's payments. */
@Component({
  selector: 'app-supporting-documents',
  imports: [TransactionSupportingDocumentList],
  host: { class: 'block' },
  template: `<app-transaction-supporting-document-list type="client" [user]="user()" />`,
})
export class SupportingDocumentsComponent {
  readonly user = input.required<UserRecord>();
}

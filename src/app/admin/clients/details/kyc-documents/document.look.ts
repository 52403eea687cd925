import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import type { UserRecord } from '@app/core/session/user.record';
import type { KycDocument } from '@app/domain/documents/document';
import { DocumentService } from '@app/domain/documents/document.service';
import { AdminService } from '@app/domain/people/admin.service';

/** A document as it is now, with its client where the same answer holds it. */
export function documentReader() {
  const admin = inject(AdminService);
  const documents = inject(DocumentService);
  return async (shown: KycDocument, userId: string): Promise<{ document?: KycDocument; user?: UserRecord }> => {
    const { documents: all, user } = await firstValueFrom<{ documents?: KycDocument[]; user?: UserRecord }>(
      shown.shareholderId
        ? documents.getShareholderDocument(userId, shown.shareholderId)
        : admin.getUserDetails(userId, { documents: true }),
    );
    return { document: all?.find((one) => isSameId(one.id, shown.id)), user };
  };
}

/** Only what the operator has seen is judged or deleted: the file may have been replaced, or a colleague have decided. */
export function staleDocumentCheck() {
  const read = documentReader();
  return (
    shown: KycDocument,
    userId: string,
    show: (now: KycDocument | undefined) => void,
  ): Promise<Seen<KycDocument['id']>> =>
    ensureUnchanged(shown.id, {
      what: 'document',
      shown,
      read: async () => (await read(shown, userId)).document,
      on: ({ link, status = 'pending', preApproved, documentType }) => [link, status, !!preApproved, documentType?.id],
      show,
    });
}

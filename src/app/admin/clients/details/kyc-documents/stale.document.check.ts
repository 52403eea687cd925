import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import type { UserRecord } from '@app/core/session/user.record';
import type { KycDocument } from '@app/domain/documents/document';
import { DocumentService } from '@app/domain/documents/document.service';
import { AdminService } from '@app/domain/people/admin.service';

/** Reads the current version of a document, and its client if the response includes it. */
export function documentReader() {
  const admin = inject(AdminService);
  const documents = inject(DocumentService);
  return async (shown: KycDocument, userId: string): Promise<{ document?: KycDocument; user?: UserRecord }> => {
    const { documents: allDocuments, user } = await firstValueFrom<{ documents?: KycDocument[]; user?: UserRecord }>(
      shown.shareholderId
        ? documents.getShareholderDocument(userId, shown.shareholderId)
        : admin.getUserDetails(userId, { documents: true }),
    );
    return { document: allDocuments?.find((document) => isSameId(document.id, shown.id)), user };
  };
}

/** Lets operators judge or delete only what they have seen: the file or its status may have changed in the meantime. */
export function staleDocumentCheck() {
  const read = documentReader();
  return (
    shown: KycDocument,
    userId: string,
    show: (current: KycDocument | undefined) => void,
  ): Promise<Seen<KycDocument['id']>> =>
    ensureUnchanged(shown.id, {
      recordLabel: 'document',
      shown,
      read: async () => (await read(shown, userId)).document,
      dependsOn: ({ link, status = 'pending', preApproved, documentType }) => [
        link,
        status,
        !!preApproved,
        documentType?.id,
      ],
      show,
    });
}

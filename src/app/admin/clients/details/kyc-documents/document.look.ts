import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { type Seen, stillSeen } from '@app/core/requests/seen';
import type { KycDocument } from '@app/domain/documents/document';
import { DocumentService } from '@app/domain/documents/document.service';
import { AdminService } from '@app/domain/people/admin.service';

/** Only what the operator has seen is judged or deleted: the file may have been replaced, or a colleague have decided. */
export function lookingAtDocument() {
  const admin = inject(AdminService);
  const documents = inject(DocumentService);
  return (
    shown: KycDocument,
    userId: string,
    show: (now: KycDocument | undefined) => void,
  ): Promise<Seen<KycDocument['id']>> =>
    stillSeen(shown.id, {
      what: 'document',
      shown,
      read: async () => {
        const answer = await firstValueFrom<{ documents?: KycDocument[] }>(
          shown.shareholderId
            ? documents.getShareholderDocument(userId, shown.shareholderId)
            : admin.getUserDetails(userId, { documents: true }),
        );
        return answer.documents?.find((one) => isSameId(one.id, shown.id));
      },
      on: ({ link, status = 'pending', preApproved, documentType }) => [link, status, !!preApproved, documentType?.id],
      show,
    });
}

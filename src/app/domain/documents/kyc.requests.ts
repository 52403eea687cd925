import { Service, inject } from '@angular/core';
import { Observable, map } from 'rxjs';

import { DocumentService } from '@app/domain/documents/document.service';
import { registerAddress } from '@app/domain/documents/register.address';
import type { KycDocument } from '@app/domain/documents/document';

export type Id = number | string;

/** How the viewer reaches the documents: with a session, as an operator, or with the token of a link. */
export interface KycAccess {
  isUserLoggedIn: boolean;
  isAdmin: boolean;
  token: string;
  /** Goes with every upload. */
  country: string;
  shareholderId?: Id;
}

/** The requests for documents of company checks, each in the form that fits the viewer. */
@Service()
export class KycRequests {
  private readonly documents = inject(DocumentService);

  add(key: string, type: Id, access: KycAccess): Observable<{ document: KycDocument }> {
    const { isUserLoggedIn, token, country, shareholderId } = access;
    return isUserLoggedIn
      ? this.documents.save(key, type, country, shareholderId)
      : this.documents.saveWithoutLogin(key, type, token, country, shareholderId);
  }

  replace(key: string, document: KycDocument, access: KycAccess): Observable<{ document: KycDocument }> {
    const { isUserLoggedIn, isAdmin, token, shareholderId } = access;
    // An operator's own country says nothing about the client.
    const country = (isAdmin && document.country) || access.country;
    return isUserLoggedIn
      ? this.documents.replace(document.id, key, country, shareholderId)
      : this.documents.replaceWithoutLogin(token, document.id, key, country, shareholderId);
  }

  /** Where the file of a document can be read; nothing when there is none. */
  link(document: KycDocument, { isUserLoggedIn, isAdmin, token }: KycAccess): Observable<string | null> {
    const answer =
      isAdmin || isUserLoggedIn
        ? this.documents.download(document, (isAdmin && document.userRecordId) || null)
        : this.documents.downloadUsingLink(document, token);
    return answer.pipe(map(({ link }) => link && (registerAddress(link) ?? link)));
  }
}

import { Service, inject } from '@angular/core';
import { Observable, map } from 'rxjs';

import { DocumentService } from '@app/domain/documents/document.service';
import { registerAddress } from '@app/domain/documents/register.address';
import type { KycDocument } from '@app/domain/documents/document';

export type Id = number | string;

/** How the viewer accesses the documents: with a session, as an operator, or with the token of a link. */
export interface KycAccess {
  isUserLoggedIn: boolean;
  isAdmin: boolean;
  token: string;
  /** Sent with uploads. */
  country: string;
  shareholderId?: Id;
}

/** Requests for KYC documents, adapted to how the viewer accesses them. */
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
    // An operator's own country says nothing about the client's.
    const country = (isAdmin && document.country) || access.country;
    return isUserLoggedIn
      ? this.documents.replace(document.id, key, country, shareholderId)
      : this.documents.replaceWithoutLogin(token, document.id, key, country, shareholderId);
  }

  /** Returns a link to the document's file, or `null` if there's none. */
  link(document: KycDocument, { isUserLoggedIn, isAdmin, token }: KycAccess): Observable<string | null> {
    const response =
      isAdmin || isUserLoggedIn
        ? this.documents.download(document, (isAdmin && document.userRecordId) || null)
        : this.documents.downloadUsingLink(document, token);
    return response.pipe(map(({ link }) => link && (registerAddress(link) ?? link)));
  }
}

/*
 * Gathers the requests for documents and their files. An upload takes three calls in order: one
 * for an upload slot, one that sends the file to the slot's link, and one that saves the slot's
 * key, either with a login or with the token of a link. Methods that return an observable leave
 * subscribing to the caller, while those that return a promise subscribe themselves. Two lists of
 * document types are also kept here for other code to share.
 */
import { HttpClient, HttpEvent, HttpEventType } from '@angular/common/http';
import { Service, inject } from '@angular/core';
import { Observable, filter, firstValueFrom } from 'rxjs';

import type { DocumentType, KycDocument, SupportingDocument } from './document';
import { environment } from '@env';
import { agreedEndpoints, endpoint, endpoints } from '@app/core/requests/endpoints';
import type { Page } from '@app/core/requests/responses';
import { backEndClient, withToken } from '@app/core/requests/back.end.client';
import { downloadFile } from '@app/core/requests/download.file';

const { documents } = endpoints;

type Id = number | string;

/** Where to upload a file, and the key that identifies it afterwards. */
export interface UploadSlot {
  link: string;
  key: string;
}

/** What a file proves, and for which order or request. */
export type PaymentProof = Pick<SupportingDocument, 'name' | 'source' | 'reference' | 'userRecordId'> & {
  url: string | null;
};

interface DocumentResponse {
  document: KycDocument;
}

/** Uploads and downloads files. A file is sent to a signed link, and its key is saved with the record it belongs to. */
@Service()
export class DocumentService {
  /**
   * Used for complete links, such as the signed one for an upload; `api` is for the endpoints of
   * the back end.
   */
  private readonly http = inject(HttpClient);
  private readonly api = backEndClient(environment.apiUrl);
  /**
   * Held in memory only: empty until `setPurposeDocs` is called, and lost when the page is
   * reloaded.
   */
  private purposeDocs: DocumentType[] = [];
  private onboardingDocuments: DocumentType[] = [];

  initiateUpload(file: File): Observable<UploadSlot> {
    return this.api.post(documents.uploadLink, { fileName: file.name, fileType: file.type, size: file.size });
  }

  initiateOnboardingFileUpload({ name, type, size }: File): Observable<UploadSlot> {
    // This endpoint gets the name and the type under two keys each, unlike the one in
    // `initiateUpload`.
    const file = { fileName: name, fileType: type, originalFilename: name, mimeType: type, size };
    return this.api.post(agreedEndpoints.documents.uploadLink, file);
  }

  /** Not used by any page yet. */
  uploadToS3(file: File, link: string): Observable<HttpEvent<unknown>> {
    // Drops the progress events, so the caller gets a single value once the server has answered.
    return this.uploadOnboardingDocumentToS3(file, link).pipe(filter(({ type }) => type === HttpEventType.Response));
  }

  uploadOnboardingDocumentToS3(file: File, link: string): Observable<HttpEvent<unknown>> {
    // Browsers leave `type` empty for files they don't recognise, so a generic binary type is sent
    // instead.
    const headers = { 'Content-Type': file.type || 'application/octet-stream' };
    // Emits progress events and then the response. The body is read as text, because parsing a
    // reply that isn't JSON would turn a successful upload into an error.
    return this.http.put(link, file, { headers, observe: 'events', reportUploadProgress: true, responseType: 'text' });
  }

  save(key: string, documentType: Id, country: string, shareholderId?: Id): Observable<DocumentResponse> {
    return this.api.post(documents.all, { key, documentType, country, shareholderId });
  }

  replace(id: Id, key: string, country: string, shareholderId?: Id): Observable<DocumentResponse> {
    // The ID is part of the path and, unlike in `save`, no document type is sent.
    return this.api.put(endpoint(documents.one, { id }), { key, country, shareholderId });
  }

  saveWithoutLogin(
    key: string,
    documentType: Id,
    token: string,
    country: string,
    shareholderId?: Id,
  ): Observable<DocumentResponse> {
    const document = { key, documentType, country, shareholderId };
    // The token is placed in the path, in place of a login, and isn't repeated in the body.
    return this.api.post(endpoint(agreedEndpoints.documents.withoutLogin, { token }), document);
  }

  replaceWithoutLogin(
    token: string,
    id: Id,
    key: string,
    country: string,
    shareholderId?: Id,
  ): Observable<DocumentResponse> {
    return this.api.put(endpoint(documents.withoutLogin, { token, id }), { key, country, shareholderId });
  }

  /**
   * Returns a link to a stored file, or `null` if there's none. KYC documents are identified by `document`, other files by their
   * key in `token`.
   */
  download(
    document: { id?: Id } | null,
    userID: Id | null,
    token: string | null = null,
    type = 'kyc',
  ): Observable<{ link: string | null }> {
    const file = { user: userID, token, type };
    // Only KYC files send an ID. For document 5 and no user, the body is `{ id: 5, user: null,
    // token: null, type: 'kyc' }`; for other types `document` is ignored and may be `null`.
    return this.api.post(agreedEndpoints.documents.download, type === 'kyc' ? { id: document?.id, ...file } : file);
  }

  downloadUsingLink(document: { id?: Id }, token: string): Observable<{ link: string | null }> {
    // The token goes both into the path and into the request options.
    return this.api.post(endpoint(documents.linkDownload, { token }), { id: document.id }, withToken(token));
  }

  async downloadViaURL(url: string, fileName: string, contentType: string): Promise<void> {
    const headers = { Accept: contentType };
    // The whole file is loaded into memory before it's handed to the browser. If the request
    // fails, the promise rejects and nothing is downloaded.
    downloadFile(await firstValueFrom(this.http.get(url, { headers, responseType: 'blob' })), fileName);
  }

  /** `true` requests payment purposes, `false` onboarding documents, and `undefined` company documents. */
  getDocumentTypes(isPurpose?: boolean): Observable<{ documentTypes: DocumentType[] }> {
    return this.api.list(documents.types, { isPurpose }, 'documentTypes');
  }

  setPurposeDocs(purposes: DocumentType[]): void {
    // Keeps the given array itself, not a copy, so later changes to it are visible to everyone who
    // calls `getPurposeDocs`.
    this.purposeDocs = purposes;
  }

  getPurposeDocs(): DocumentType[] {
    return this.purposeDocs;
  }

  /** Not used by any page yet. */
  setOnboardingDocuments(types: DocumentType[]): void {
    this.onboardingDocuments = types;
  }

  /** Not used by any page yet. */
  getOnboardingDocuments(): DocumentType[] {
    return this.onboardingDocuments;
  }

  getSupportingDocuments(query: object): Promise<Page<SupportingDocument>> {
    // `firstValueFrom` subscribes at once, so calling the method is enough to send the request,
    // and each call sends a new one.
    return firstValueFrom(this.api.list<Page<SupportingDocument>>(documents.supporting, query));
  }

  updatePaymentPurpose(purpose: PaymentProof, entity: 'order' | 'request'): Promise<unknown> {
    // `entity` only selects the path; the order or request itself is identified within `purpose`.
    return firstValueFrom(this.api.post(endpoint(documents.purpose, { entity }), purpose));
  }

  getBeneficiaryDocuments(query: object): Promise<Page<SupportingDocument>> {
    return firstValueFrom(this.api.list<Page<SupportingDocument>>(documents.ofRecipients, query));
  }

  getFavBeneficiaryDocuments(query: object): Promise<Page<SupportingDocument>> {
    return firstValueFrom(this.api.list<Page<SupportingDocument>>(documents.favourites, query));
  }

  favBeneficiaryDocuments(id: Id, isFavorite: boolean): Promise<{ success: boolean }> {
    // Sends the wanted state rather than a toggle, so repeating the call with the same value asks
    // for the same result.
    return firstValueFrom(this.api.put<{ success: boolean }>(endpoint(documents.favourite, { id }), { isFavorite }));
  }

  getShareholderDocument(userRecordId: string, shareholderId: Id): Observable<{ documents: KycDocument[] }> {
    return this.api.list(endpoint(documents.ofShareholder, { userRecordId, shareholderId }), {}, 'documents');
  }

  /**
   * Each level of the result is optional, so callers have to check for a missing attachment or
   * `Payload`.
   */
  getTermsConditionDocuments(
    action: 'display' | 'download',
    userRecordId: Id,
  ): Observable<{ result?: { attachment?: { attachmentContent: string }; Payload?: string } }> {
    return this.api.get(endpoint(documents.terms, { action, userRecordId }));
  }
}

/*
 * Uploads a file, then records its link on the company or on one of its owners, as a new document
 * or in place of an existing one. `upload` runs the steps in order: send the file, check that a
 * document to replace is unchanged, save through `replace` or `add`, find the saved document in
 * the response, and dispatch it through the review. Both save paths return the same response type,
 * so the steps after them are shared.
 */
import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { isSameId } from '@app/core/lists/by.id';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { OnceOnly } from '@app/core/requests/once.only';
import type { Seen } from '@app/core/requests/seen';
import { EDocumentStatus, type OnboardingDocument } from '@app/domain/documents/document';
import { AddDocumentV4, UpdateDocumentV4 } from '@app/domain/documents/documents.action';
import { getDocumentsState } from '@app/domain/documents/documents.state';
import { UploadService } from '@app/domain/documents/upload.service';
import type { OnboardingResponse, OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { CompanyUnderReview } from '../company.under.review';
import { CompanyApproval } from './company.approval';
import { documentPart } from './document.part';
import { withDocumentType } from './documents.of';

type Id = number | string;

/**
 * `shareholderId` is left out for the company's own documents. With `documentToReplace` the file
 * takes that document's place; without it, a new document is added.
 */
export interface NewFile {
  companyId: number;
  file: File;
  typeId?: Id;
  country?: string;
  shareholderId?: Id;
  documentToReplace?: OnboardingDocument;
}

/** Uploads operators' files to a company's onboarding. Uploads continue after the panel has closed. */
@Service()
export class DocumentUploads {
  private readonly onboarding = inject(OnboardingService);
  private readonly files = inject(UploadService);
  private readonly review = inject(CompanyUnderReview);
  private readonly approval = inject(CompanyApproval);
  private readonly once = inject(OnceOnly);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly documentsState = inject(Store).selectSignal(getDocumentsState);

  async upload(upload: NewFile): Promise<void> {
    const { companyId, documentToReplace, shareholderId } = upload;
    // Read before the first `await`, so a change of user during the upload doesn't affect the
    // later withdrawal.
    const userId = this.approval.user()?.id;
    this.loader.setBusy();
    try {
      const link = await this.files.prepare(upload.file).send();
      if (!link) return;
      // The client may have replaced the document during the upload.
      const seen = documentToReplace && (await this.review.ensureUnchanged(companyId, documentPart(documentToReplace)));
      const { onboardingData } = await this.review.save(companyId, () =>
        seen ? this.replace(upload, link, seen) : this.add(upload, link),
      );
      const documents = submittedDocuments(onboardingData, shareholderId);
      // A replaced document keeps its ID and is found by it. A new one has no known ID yet and is
      // found by its link, or else taken as the last in the list. A replacement gets no such
      // fallback, as the last document could be another one.
      const uploaded =
        documents.find((candidate) =>
          documentToReplace ? isSameId(candidate.id, documentToReplace.id) : candidate.link === link,
        ) ?? (documentToReplace ? undefined : documents.at(-1));
      if (!uploaded) return;
      const document = withDocumentType(uploaded, this.documentsState().documentTypesV4, shareholderId);
      this.review.dispatchIfOpen(companyId, documentToReplace ? UpdateDocumentV4(document) : AddDocumentV4(document));
      if (documentToReplace)
        await this.approval.withdrawIfUnapproved(companyId, userId, document, document.title ?? upload.file.name);
    } catch (failure) {
      // A failed step ends in a message rather than a rejection, so callers can leave the promise
      // unawaited.
      this.toaster.error(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  private replace(upload: NewFile, link: string, companyId: Seen<number>): Promise<OnboardingResponse> {
    const { shareholderId, documentToReplace, typeId, country } = upload;
    // Nobody has reviewed the new file yet.
    const unreviewed = { status: EDocumentStatus.PENDING, preApproved: false };
    // `id` can be read because `upload` calls this method only when there is a document to
    // replace.
    const document = { typeId, link, country, ...unreviewed, id: documentToReplace!.id };
    return shareholderId === undefined
      ? this.onboarding.updateCompanyDocument(companyId, document)
      : this.onboarding.updateShareholderDocuments(companyId, [{ ...document, shareholderId }]);
  }

  private add(upload: NewFile, link: string): Promise<OnboardingResponse> {
    const { companyId, shareholderId, typeId, country } = upload;
    const data = { typeId, link, country, status: EDocumentStatus.PENDING };
    // The link is part of the key, so two different links for the same owner count as separate
    // actions.
    return this.once.run({
      actionKey: ['onboarding document', companyId, shareholderId, link],
      send: () =>
        shareholderId === undefined
          ? this.onboarding.uploadCompanyDocument(companyId, data)
          : this.onboarding.addShareholderDocuments(companyId, [{ ...data, shareholderId }]),
      existing: async () => {
        const response = await this.onboarding.getCompanyV4(companyId);
        // Each match is laid over the whole response: `upload` still finds `onboardingData` in it,
        // and the document's own fields stand beside it.
        return submittedDocuments(response.onboardingData, shareholderId)
          .filter((document) => document.link === link)
          .map((document) => ({ ...response, ...document }));
      },
      sent: data,
    });
  }
}

function submittedDocuments({ companyDocuments, shareholders }: OnboardingRecord, shareholderId?: Id) {
  // Compares with `undefined`, so an owner ID of 0 doesn't select the company's documents. A
  // missing owner or list gives an empty array.
  if (shareholderId === undefined) return companyDocuments ?? [];
  return shareholders?.find(({ id }) => isSameId(id, shareholderId))?.verification?.documents ?? [];
}

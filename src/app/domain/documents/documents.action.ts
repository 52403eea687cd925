/*
 * Declares the NgRx actions that bring documents and their types into the `config` state. Each
 * creator takes one positional argument and wraps it in an object, since the reducer reads the
 * payload from a named property. The V4 actions carry the onboarding shapes and fill fields of
 * their own.
 */
import { createAction } from '@ngrx/store';
import { EConfigActions } from '@app/core/state/config.action';
import type { DocumentType, KycDocument, OnboardingDocument, OnboardingDocumentType } from './document';

export const SetDocumentTypes = createAction(EConfigActions.SetDocumentTypes, (documentTypes: DocumentType[]) => ({
  documentTypes,
}));
export const SetDocumentTypesV4 = createAction(
  EConfigActions.SetDocumentTypesV4,
  (documentTypesV4: OnboardingDocumentType[]) => ({ documentTypesV4 }),
);
/**
 * Unlike `SetDocumentsV4`, this doesn't accept `null`, so it can't return the list to its state
 * before loading.
 */
export const SetDocuments = createAction(EConfigActions.SetDocuments, (documents: KycDocument[]) => ({ documents }));
export const AddDocument = createAction(EConfigActions.AddDocument, (document: KycDocument) => ({ document }));
export const UpdateDocument = createAction(EConfigActions.UpdateDocument, (document: KycDocument) => ({ document }));
/** `null` until the documents have loaded. */
export const SetDocumentsV4 = createAction(
  EConfigActions.SetDocumentsV4,
  (documentsV4: OnboardingDocument[] | null) => ({ documentsV4 }),
);
export const AddDocumentV4 = createAction(EConfigActions.AddDocumentV4, (document: OnboardingDocument) => ({
  document,
}));
export const UpdateDocumentV4 = createAction(EConfigActions.UpdateDocumentV4, (document: OnboardingDocument) => ({
  document,
}));
/**
 * Carries the ID alone, so a caller needs no complete document to remove one.
 */
export const DeleteDocumentV4 = createAction(EConfigActions.DeleteDocumentV4, (id: OnboardingDocument['id']) => ({
  id,
}));

/*
 * Keeps the documents and their types in the store and computes the next state for each document
 * action. Every handler copies the state and replaces a single field, so the KYC list and the V4
 * list never affect each other. Selectors start from `getDocumentsState`.
 */
import { createFeatureSelector, createReducer, on } from '@ngrx/store';

import { addById, removeById, replaceById } from '@app/core/lists/by.id';
import type { DocumentType, KycDocument, OnboardingDocument, OnboardingDocumentType } from './document';
import * as actions from './documents.action';

/** The documents in the `config` slice. */
export interface DocumentsState {
  documentTypes: DocumentType[];
  documentTypesV4: OnboardingDocumentType[];
  /**
   * `null` until a list is set or a first document is added, which differs from an empty list.
   */
  documents: KycDocument[] | null;
  documentsV4: OnboardingDocument[] | null;
}

export const initialDocumentsState: DocumentsState = {
  documentTypes: [],
  documentTypesV4: [],
  documents: null,
  documentsV4: null,
};

/**
 * Adding to a list that is still `null` starts from an empty one, whereas updating or deleting
 * leaves it `null`.
 */
export const documentsReducer = createReducer(
  initialDocumentsState,
  on(actions.SetDocumentTypes, (state, { documentTypes }): DocumentsState => ({ ...state, documentTypes })),
  on(actions.SetDocumentTypesV4, (state, { documentTypesV4 }): DocumentsState => ({ ...state, documentTypesV4 })),
  on(actions.SetDocuments, (state, { documents }): DocumentsState => ({ ...state, documents })),
  on(actions.SetDocumentsV4, (state, { documentsV4 }): DocumentsState => ({ ...state, documentsV4 })),
  on(actions.AddDocument, (state, { document }): DocumentsState => ({
    ...state,
    documents: addById(state.documents ?? [], document),
  })),
  on(actions.AddDocumentV4, (state, { document }): DocumentsState => ({
    ...state,
    documentsV4: addById(state.documentsV4 ?? [], document),
  })),
  on(actions.UpdateDocument, (state, { document }): DocumentsState => ({
    ...state,
    documents: state.documents && replaceById(state.documents, document),
  })),
  on(actions.UpdateDocumentV4, (state, { document }): DocumentsState => ({
    ...state,
    documentsV4: state.documentsV4 && replaceById(state.documentsV4, document),
  })),
  on(actions.DeleteDocumentV4, (state, { id }): DocumentsState => ({
    ...state,
    documentsV4: state.documentsV4 && removeById(state.documentsV4, id),
  })),
);

/**
 * The key must match the name under which the slice is registered, otherwise selectors receive
 * `undefined` and fail when they destructure it.
 */
export const getDocumentsState = createFeatureSelector<DocumentsState>('config');

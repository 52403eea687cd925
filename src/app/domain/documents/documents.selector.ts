import { createSelector } from '@ngrx/store';

import type { OnboardingDocument } from './document';
import { EDocumentCategoriesV4 } from './document.category';
import { getDocumentsState } from './documents.state';

export const getDocumentTypes = createSelector(getDocumentsState, ({ documentTypes }) => documentTypes);

// Documents of the applicant under review. If none have been submitted, they don't count as approved.
const documents = createSelector(getDocumentsState, ({ documentsV4 }) => documentsV4 ?? []);
const allApproved = (matches: (document: OnboardingDocument) => boolean) =>
  createSelector(documents, (all) => {
    const matching = all.filter(matches);
    return !!matching.length && matching.every(({ status }) => status === 'APPROVED');
  });

export const checkIfAllCompanyDocumentsApproved = () => allApproved(({ shareholderId }) => !shareholderId);
// These aren't used by any page yet.
export const checkIfAllShareholderDocumentsApproved = () => allApproved(({ shareholderId }) => !!shareholderId);
export const checkIfCompanyCategoryDocumentsApproved = (category: EDocumentCategoriesV4) =>
  allApproved(({ shareholderId, documentType }) => !shareholderId && documentType === category);

import { createSelector } from '@ngrx/store';

import type { OnboardingDocument } from './document';
import { EDocumentCategoriesV4 } from './document.category';
import { getDocumentsState } from './documents.state';

export const getDocumentTypes = createSelector(getDocumentsState, ({ documentTypes }) => documentTypes);

// Documents of the applicant under review. What has not been handed in is not approved.
const documents = createSelector(getDocumentsState, ({ documentsV4 }) => documentsV4 ?? []);
const allApproved = (concerns: (document: OnboardingDocument) => boolean) =>
  createSelector(documents, (all) => {
    const concerned = all.filter(concerns);
    return !!concerned.length && concerned.every(({ status }) => status === 'APPROVED');
  });

export const checkIfAllCompanyDocumentsApproved = () => allApproved(({ shareholderId }) => !shareholderId);
// No page asks for these yet.
export const checkIfAllShareholderDocumentsApproved = () => allApproved(({ shareholderId }) => !!shareholderId);
export const checkIfCompanyCategoryDocumentsApproved = (category: EDocumentCategoriesV4) =>
  allApproved(({ shareholderId, documentType }) => !shareholderId && documentType === category);

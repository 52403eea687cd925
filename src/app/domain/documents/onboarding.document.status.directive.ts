/*
 * Derives the badge of a requested document from the files uploaded for it, and derives it anew
 * when either input changes.
 */
import { Directive, computed, input } from '@angular/core';

import { Badge, StatusBadge } from '@app/core/helpers/status.badge';
import {
  type DocumentToSubmit,
  type UploadedDocument,
  isDocumentSubmitted,
  isRejectedFor,
} from './submitted.documents';

@Directive({ selector: '[onboardingDocumentStatus]' })
export class OnboardingDocumentStatusDirective extends StatusBadge {
  readonly uploadedDocuments = input<readonly UploadedDocument[] | null>();
  readonly documentToSubmit = input<DocumentToSubmit | null>();
  protected readonly badge = computed((): Badge => {
    const [document, uploaded] = [this.documentToSubmit(), this.uploadedDocuments()];
    // Rejection is tested first, because `isDocumentSubmitted` ignores the status and would count
    // a rejected file as available.
    if (document && isRejectedFor(document, uploaded)) return ['Rejected', 'error'];
    if (isDocumentSubmitted(document, uploaded)) return ['Available', 'success'];
    // An undefined `required`, or no document at all, also gives "Missing".
    return document?.required === false ? ['Not added', 'light'] : ['Missing', 'error'];
  });
}

import { Directive, computed, input } from '@angular/core';

import { Badge, StatusBadge } from '@app/core/helpers/status.badge';
import { type DocumentToSubmit, type UploadedDocument, isAvailable } from './handed.in';

@Directive({ selector: '[onboardingDocumentStatus]' })
export class OnboardingDocumentStatusDirective extends StatusBadge {
  readonly uploadedDocuments = input<readonly UploadedDocument[] | null>();
  readonly documentToSubmit = input<DocumentToSubmit | null>();
  protected readonly badge = computed((): Badge => {
    if (isAvailable(this.documentToSubmit(), this.uploadedDocuments())) return ['Available', 'success'];
    return this.documentToSubmit()?.required === false ? ['Not added', 'light'] : ['Missing', 'error'];
  });
}

import { Directive, computed, input } from '@angular/core';

import { Badge, StatusBadge } from '@app/core/helpers/status.badge';
import { type DocumentToSubmit, type UploadedDocument, isAvailable } from './handed.in';

@Directive({ selector: '[onboardingDocumentStatus]' })
export class OnboardingDocumentStatusDirective extends StatusBadge {
  readonly uploadedDocuments = input<readonly UploadedDocument[] | null>();
  readonly documentToSubmit = input<DocumentToSubmit | null>();
  protected readonly badge = computed((): Badge =>
    isAvailable(this.documentToSubmit(), this.uploadedDocuments()) ? ['Available', 'success'] : ['Missing', 'error'],
  );
}

import { Component, inject } from '@angular/core';

import { BrioBannerComponent } from '@brio/banner.component';
import { CompanyUnderReview } from '../company.under.review';

/** Says that nobody knows which documents are asked for: below stands what was handed in. */
@Component({
  selector: 'app-unknown-documents',
  imports: [BrioBannerComponent],
  host: { class: 'block empty:hidden' },
  template: `
    @if (review.lacksDocumentTypes()) {
      <br-banner
        kind="error"
        text="The list of requested documents did not load."
        action="Try again"
        (onAction)="review.loadDocuments(review.record()!)"
      />
    }
  `,
})
export class UnknownDocumentsComponent {
  protected readonly review = inject(CompanyUnderReview);
}

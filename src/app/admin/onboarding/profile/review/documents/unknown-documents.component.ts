import { Component, inject } from '@angular/core';

import { BrioBannerComponent } from '@brio/banner.component';
import { CompanyUnderReview } from '../company.under.review';

/** Warns that the requested documents didn't load. The submitted ones are still listed below. */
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
        (onAction)="review.loadDocuments(review.record()!.companyId)"
      />
    }
  `,
})
export class UnknownDocumentsComponent {
  protected readonly review = inject(CompanyUnderReview);
}

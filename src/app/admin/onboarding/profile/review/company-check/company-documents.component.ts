/*
 * Renders one document list per category and opens the upload panel for a new document or a
 * replacement. The categories come from the documents state in the store, which
 * `CompanyUnderReview.loadDocuments` fills, so this component starts no load itself. With no
 * categories to show, it tells three cases apart: a skeleton until `documentsV4` is set, the "No
 * documents" text once it is set, and neither if the requested types failed to load, as nothing is
 * then known about what was requested.
 */
import { Component, computed, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';

import { SentenceCasePipe } from '@app/core/format/sentence-case.pipe';
import type { OnboardingDocument } from '@app/domain/documents/document';
import { getDocumentsState } from '@app/domain/documents/documents.state';
import type { OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCardComponent } from '@brio/card.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { CompanyUnderReview, canChangeCompany } from '../company.under.review';
import { DocumentListComponent } from '../documents/document-list.component';
import { categoriesOf } from '../documents/documents.of';
import { UnknownDocumentsComponent } from '../documents/unknown-documents.component';
import { OperatorDepartment } from '../operator.department';

/** The documents of the company under review, by category. */
@Component({
  selector: 'app-company-documents',
  imports: [
    BrioButtonComponent,
    BrioCardComponent,
    BrioSkeletonComponent,
    DocumentListComponent,
    SentenceCasePipe,
    UnknownDocumentsComponent,
  ],
  host: { class: 'block' },
  template: `
    <br-card flush heading="Documents">
      @if (canChange) {
        <br-button
          cardTools
          size="sm"
          variant="quiet"
          icon="upload"
          label="Upload"
          (onClick)="showUploadDocumentModal()"
        />
      }
      <app-unknown-documents class="p-4" />
      @for (category of categories(); track category) {
        <section class="border-b border-line last:border-0">
          <p class="px-4 pt-3 pb-1 text-sm text-ink-soft">{{ category.toLowerCase() | sentencecase }}</p>
          <app-document-list
            [applicant]="applicant()"
            [documentType]="category"
            [isSuperAdmin]="operator.isSuperAdmin()"
            [isAccountManager]="operator.isAccountManager()"
            [isComplianceManager]="operator.isComplianceManager()"
            (replaceDocument)="showUploadDocumentModal($event)"
          />
        </section>
      } @empty {
        @if (!documentsState().documentsV4) {
          <br-skeleton class="p-4" rows="3" />
        } @else if (!review.lacksDocumentTypes()) {
          <p class="p-4 text-ink-soft">No documents have been requested.</p>
        }
      }
    </br-card>
  `,
})
export class CompanyDocumentsComponent {
  readonly applicant = input.required<OnboardingRecord>();

  private readonly panels = inject(PanelService);
  protected readonly review = inject(CompanyUnderReview);
  protected readonly documentsState = inject(Store).selectSignal(getDocumentsState);
  protected readonly operator = inject(OperatorDepartment);
  /**
   * `canChangeCompany` calls `inject`, so it has to run in a field initializer. The permission is
   * read once, when the component is created.
   */
  protected readonly canChange = canChangeCompany();
  /**
   * `documentsV4` is unset until the first load, hence the empty list as a fallback. The template
   * reads the raw state again to tell "not loaded" from "loaded but empty".
   */
  protected readonly categories = computed(() =>
    categoriesOf(this.documentsState().documentTypesV4, this.documentsState().documentsV4 ?? []),
  );

  /**
   * The Upload button passes nothing, so no document is preselected, while a list passes the
   * document to be replaced. The applicant is read when the panel opens.
   */
  showUploadDocumentModal(documentToReplace?: OnboardingDocument): void {
    this.panels.open(
      () => lazy(import('../documents/upload-document.component')).then((m) => m.UploadDocumentComponent),
      { inputs: { user: this.applicant(), preselectedDocument: documentToReplace } },
    );
  }
}

/*
 * Shows the documents asked of the company together with those it has submitted, both read from
 * the store. The component changes nothing itself: choosing a requirement opens the upload panel,
 * and a retry dispatches a reload whose outcome comes back through the same store signals. The
 * text above the list is derived from them too.
 */
import { Component, computed, inject, input } from '@angular/core';

import { OnboardingModalService } from '@app/domain/onboarding/onboarding.modal.service';
import type { DocumentRequirement } from '@app/domain/onboarding/localised.documents';
import { refreshLocalisedOnboardingDocuments } from '@app/domain/onboarding/onboarding.v4.action';
import {
  getLocalisedCompanyDocument,
  getOnboardingCompanyDocuments,
  getOnboardingLoading,
  getPartiesWithRejectedDocuments,
  uploadedAllRequiredDocuments,
} from '@app/domain/onboarding/onboarding.v4.selector';
import { OnboardingSheetComponent } from '@app/platform/onboarding/onboarding-sheet.component';
import { SectionStep } from '@app/platform/onboarding/section.step';
import { RequirementListComponent } from '@app/domain/onboarding/uploader/requirement-list.component';

/** The documents that the company has to submit. */
@Component({
  selector: 'v-localised-company-documents',
  imports: [OnboardingSheetComponent, RequirementListComponent],
  template: `
    <v-onboarding-sheet
      heading="Which documents can you show us?"
      [lead]="lead()"
      (back)="changeState('business_questionnaire')"
      (later)="routeToDashboard.emit()"
      (next)="onContinue.emit()"
    >
      <v-requirement-list
        [requirements]="requirements()"
        [documents]="documents()"
        [loading]="loading()"
        (selected)="openDrawer($event)"
        (retry)="reload()"
      />
    </v-onboarding-sheet>
  `,
})
export class LocalisedCompanyDocumentsComponent extends SectionStep {
  readonly companyId = input.required<string>();

  private readonly panels = inject(OnboardingModalService);
  private readonly loadingStates = this.store.selectSignal(getOnboardingLoading);
  /**
   * The store keeps several loading states in one object; this page needs the one for documents.
   */
  protected readonly loading = computed(() => this.loadingStates().documents);
  protected readonly requirements = this.store.selectSignal(getLocalisedCompanyDocument);
  protected readonly documents = this.store.selectSignal(getOnboardingCompanyDocuments);
  private readonly rejected = this.store.selectSignal(getPartiesWithRejectedDocuments);
  private readonly isComplete = this.store.selectSignal(uploadedAllRequiredDocuments);
  /**
   * The order of the checks matters. A rejected document is mentioned first, even while the list
   * is loading, because the user has to act on it.
   */
  protected readonly lead = computed(() => {
    if (this.rejected().includesCompany) return 'We couldn’t accept every document. Please replace those we rejected.';
    // The store can still count everything as uploaded from an earlier list while a new one loads
    // or after it failed. Until a list with at least one entry has loaded, the page therefore
    // claims nothing.
    if (this.loading() !== 'loaded' || !this.requirements().length) return '';
    return this.isComplete()
      ? 'We have everything we need from your company. You can add more.'
      : 'We need those marked with *. The others help us to decide sooner.';
  });

  protected openDrawer(document: DocumentRequirement): void {
    this.panels.showDocumentUploader({ document, companyId: this.companyId() });
  }

  protected reload(): void {
    // Nothing is awaited here: the list follows the loading state in the store.
    this.store.dispatch(refreshLocalisedOnboardingDocuments({ companyId: this.companyId() }));
  }
}

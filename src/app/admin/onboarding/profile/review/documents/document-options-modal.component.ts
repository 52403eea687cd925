/*
 * Loads the automatic checks of a company's or an owner's documents when the modal opens, and
 * keeps those that belong to the document shown. `failure` and `verificationStatus` decide
 * together what the template displays: an error with a retry, a skeleton while nothing has
 * arrived, the result tree, or a note that there is no result. The retry calls the same loading
 * method as the start.
 */
import { Component, OnInit, computed, inject, input, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { LoaderService } from '@app/core/notices/loader.service';
import { messageOf } from '@app/core/requests/failure';
import type { OnboardingDocument } from '@app/domain/documents/document';
import { type DocumentCheck, OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { ObjectTreeComponent } from '../widgets/object-tree.component';

/** The result of a document's automatic verification. */
@Component({
  selector: 'v-document-options-modal',
  imports: [BrioPanelComponent, BrioSkeletonComponent, BrioStateComponent, ObjectTreeComponent],
  template: `
    <br-panel heading="Verification result">
      <p class="font-bold">{{ document().title }}</p>
      @if (failure(); as text) {
        <br-state kind="failed" heading="The result did not load" [text]="text" (action)="getDocumentVerification()" />
      } @else if (!verificationStatus()) {
        <br-skeleton rows="5" />
      } @else if (verificationObject(); as result) {
        <app-object-tree [value]="result" />
      } @else {
        <br-state
          icon="fact_check"
          heading="No result yet"
          [filtered]="false"
          text="This document hasn’t been verified automatically."
        />
      }
    </br-panel>
  `,
})
export class DocumentOptionsModalComponent implements OnInit {
  readonly document = input.required<OnboardingDocument>();
  readonly companyId = input<number>();
  /**
   * Left out for a company document; an owner's ID switches the request to that owner's checks.
   */
  readonly shareholderId = input<number | string>();

  private readonly onboarding = inject(OnboardingService);
  private readonly loader = inject(LoaderService);
  protected readonly failure = signal('');
  /** `undefined` until loaded. */
  protected readonly verificationStatus = signal<DocumentCheck[] | undefined>(undefined);
  /**
   * Takes the first matching check. An empty list gives `undefined` here, which leads the template
   * to "No result yet".
   */
  protected readonly verificationObject = computed(() => this.verificationStatus()?.[0]?.verificationResult);

  ngOnInit(): void {
    void this.getDocumentVerification();
  }

  protected async getDocumentVerification(): Promise<void> {
    const [companyId, shareholderId] = [this.companyId(), this.shareholderId()];
    // Without a company there is nothing to request. The empty list counts as loaded, whereas
    // `undefined` would leave the skeleton in place.
    if (!companyId) return this.verificationStatus.set([]);
    // Clears the previous error first, as the template tests `failure` before anything else and
    // would hide a successful retry.
    this.failure.set('');
    this.loader.setBusy();
    try {
      const { documents } = await firstValueFrom(
        shareholderId === undefined
          ? this.onboarding.getCompanyDocumentVerificationDetails(companyId)
          : this.onboarding.getShareholderDocumentVerificationDetails(companyId, shareholderId),
      );
      // The request names no document, so the answer is narrowed to the one shown here.
      this.verificationStatus.set(documents.filter(({ data }) => isSameId(data?.id, this.document().id)));
    } catch (failure) {
      this.failure.set(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }
}

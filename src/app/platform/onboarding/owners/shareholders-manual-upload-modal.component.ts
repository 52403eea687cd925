/*
 * Shows a panel for one owner, with the documents to upload and a button that sends the
 * verification link instead. The panel passes the ids of the company and the owner to the inner
 * list, which selects the requirements and uploaded files from the store. Choosing a requirement
 * opens the uploader, and a retry dispatches a refresh, whose result comes back through the same
 * selectors.
 */
import { Component, computed, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';

import type { DocumentRequirement } from '@app/domain/onboarding/localised.documents';
import { OnboardingModalService } from '@app/domain/onboarding/onboarding.modal.service';
import type { OnboardingShareholder } from '@app/domain/onboarding/onboarding.record';
import { refreshLocalisedOnboardingDocuments } from '@app/domain/onboarding/onboarding.v4.action';
import {
  getLocalisedUBODocument,
  getOnboardingLoading,
  getOnboardingShareholderDocuments,
} from '@app/domain/onboarding/onboarding.v4.selector';
import { nameOfOwner, enumLabel } from '@app/domain/onboarding/owners/owner.view';
import { RequirementListComponent } from '@app/domain/onboarding/uploader/requirement-list.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { verificationLinks } from './verification.links';

/** The documents that an owner has to provide. */
@Component({
  selector: 'v-localised-ubo-docs',
  imports: [RequirementListComponent],
  host: { class: 'block' },
  template: `
    <v-requirement-list
      [requirements]="localisedDocuments()()"
      [documents]="uploadedDocuments()()"
      [loading]="loading().documents"
      (selected)="openDrawer($event)"
      (retry)="reload()"
    />
  `,
})
export class LocalisedUboDocsComponent {
  readonly companyId = input.required<number | string>();
  readonly shareholderId = input.required<number | string>();

  private readonly store = inject(Store);
  private readonly panels = inject(OnboardingModalService);
  protected readonly loading = this.store.selectSignal(getOnboardingLoading);
  /**
   * The selector depends on the owner's id, and a required input can't be read while the fields
   * are being initialised. The computed therefore creates the signal on first use, and again if
   * the id changes. This is why the template has two pairs of brackets: the first gets the owner's
   * signal, the second its value.
   */
  protected readonly localisedDocuments = computed(() =>
    this.store.selectSignal(getLocalisedUBODocument(this.shareholderId())),
  );
  protected readonly uploadedDocuments = computed(() =>
    this.store.selectSignal(getOnboardingShareholderDocuments(this.shareholderId())),
  );

  /**
   * Reads the ids at the moment of the click, so the uploader gets the owner shown at that time.
   */
  protected openDrawer(document: DocumentRequirement): void {
    const [companyId, shareholderId] = [this.companyId(), this.shareholderId()];
    this.panels.showDocumentUploader({ document, companyId, shareholderId, isUBODocs: true });
  }

  /**
   * The refresh is requested for the company as a whole; the owner's id matters only to the
   * selectors.
   */
  protected reload(): void {
    this.store.dispatch(refreshLocalisedOnboardingDocuments({ companyId: this.companyId() }));
  }
}

/** Uploads the documents of an owner who doesn't use the verification link, or sends the link after all. */
@Component({
  selector: 'v-onboarding-shareholders-manual-upload',
  imports: [BrioButtonComponent, BrioPanelComponent, LocalisedUboDocsComponent],
  template: `
    <br-panel [heading]="nameOfOwner(shareholder())">
      <span panelStatus class="br-badge br-badge-light">{{ enumLabel(shareholder().ownerType) }} owner</span>
      <p class="text-ink-soft">Upload what is marked with *. A photo is enough if everything on it is readable.</p>
      <v-localised-ubo-docs [companyId]="companyId()" [shareholderId]="shareholder().id" />
      <br-button
        panelFooter
        variant="secondary"
        icon="mail"
        label="Send link instead"
        [busy]="links.busy()"
        (onClick)="links.send(companyId(), shareholder().id)"
      />
    </br-panel>
  `,
})
export class ShareholdersManualUploadModalComponent {
  readonly shareholder = input.required<OnboardingShareholder>();
  readonly companyId = input.required<number | string>();

  /**
   * Has to be created in a field initialiser or constructor, because `verificationLinks` calls
   * `inject`.
   */
  protected readonly links = verificationLinks();
  /**
   * Templates reach only members of the class, so the imported functions are made available as
   * fields.
   */
  protected readonly nameOfOwner = nameOfOwner;
  protected readonly enumLabel = enumLabel;
}

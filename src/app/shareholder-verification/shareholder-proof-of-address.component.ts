/*
 * Shows the documents that an owner has to give, opens the uploader for the one selected, and
 * works out whether enough has been uploaded. The requirements come from the store, loaded with
 * the company's id and the token, while the uploads come from the onboarding service. Both meet in
 * computed signals that end in `canContinue`, so a new upload or a rejection changes the result
 * without a further call. The template passes its negation to the component around the list.
 */
import { Component, OnInit, computed, inject, input, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';

import { SignedOutPageComponent } from '@app/core/pages/signed-out-page.component';
import { EDocumentCategoriesV4 } from '@app/domain/documents/document.category';
import { isDocumentSubmitted, isRejected } from '@app/domain/documents/submitted.documents';
import type { DocumentRequirement } from '@app/domain/onboarding/localised.documents';
import { OnboardingModalService } from '@app/domain/onboarding/onboarding.modal.service';
import type { ShareholderData } from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { loadLocalisedOnboardingDocuments } from '@app/domain/onboarding/onboarding.v4.action';
import {
  getLocalisedUBODocumentForVerification,
  getOnboardingLoading,
} from '@app/domain/onboarding/onboarding.v4.selector';
import { isCompany, nameOfOwner } from '@app/domain/onboarding/owners/owner.view';
import { RequirementListComponent } from '@app/domain/onboarding/uploader/requirement-list.component';
import { BrioButtonComponent } from '@brio/button.component';
import { EContinueVerificationScreens } from './verification.screens';
import { BrioNeededComponent } from '@brio/needed.component';

/** Asks for a proof of address, or, if the owner is a company, for the required documents. */
@Component({
  selector: 'v-shareholder-proof-of-address',
  imports: [BrioNeededComponent, BrioButtonComponent, RequirementListComponent, SignedOutPageComponent],
  template: `
    <app-signed-out-page
      [heading]="isCompany() ? 'Documents for ' + name() : 'Where do you live?'"
      [lead]="
        isCompany()
          ? 'Upload what is marked with *. A photo is enough if everything on it is readable.'
          : 'Show us a document with your name and address. A photo of it is enough.'
      "
    >
      <br-needed
        [text]="
          loading().documents === 'loaded'
            ? 'Upload what is marked with * first.'
            : 'The list of documents has to load first.'
        "
        [missing]="!canContinue()"
      >
        <v-requirement-list
          [requirements]="requirements()"
          [documents]="uploadedDocuments()"
          [loading]="loading().documents"
          (selected)="openDrawer($event)"
          (retry)="loadDocuments()"
        />
      </br-needed>
      <br-button size="lg" label="Continue" (onClick)="onChangeScreen.emit(nextScreen)" />
    </app-signed-out-page>
  `,
})
export class ShareholderProofOfAddressComponent implements OnInit {
  readonly shareholderData = input.required<ShareholderData>();
  readonly token = input.required<string>();
  readonly onChangeScreen = output<EContinueVerificationScreens>();

  private readonly store = inject(Store);
  private readonly panels = inject(OnboardingModalService);
  protected readonly nextScreen = EContinueVerificationScreens.START_BIOMETRIC_KYC;
  /**
   * The state of the load, not only a flag: the template passes it on to the list, and
   * `canContinue` needs it to be "loaded".
   */
  protected readonly loading = this.store.selectSignal(getOnboardingLoading);
  protected readonly isCompany = computed(() => isCompany(this.shareholderData().shareholder));
  protected readonly name = computed(() => nameOfOwner(this.shareholderData().shareholder));
  private readonly shareholderId = computed(() => this.shareholderData().shareholder.id);
  /**
   * The selector depends on the owner's id, so a new signal is selected whenever the id changes.
   * The result is a signal inside a signal, which is why it is read with two calls,
   * `localisedDocuments()()`.
   */
  protected readonly localisedDocuments = computed(() =>
    this.store.selectSignal(getLocalisedUBODocumentForVerification(this.shareholderId())),
  );
  /** The camera check replaces the identity document. */
  protected readonly requirements = computed(() =>
    this.localisedDocuments()().map((requirement) =>
      requirement.name === EDocumentCategoriesV4.IDENTITY_DOCUMENTS ? { ...requirement, required: false } : requirement,
    ),
  );
  /**
   * With `requireSync` the signal is never `undefined`, but the stream has to emit at once on
   * subscription. If it didn't, `toSignal` would throw while the component is created.
   */
  protected readonly uploadedDocuments = toSignal(inject(OnboardingService).shareholderDocuments$, {
    requireSync: true,
  });
  /** Rejected documents have to be replaced first. */
  private readonly usableDocuments = computed(() =>
    this.uploadedDocuments().filter((document) => !isRejected(document)),
  );
  /** `undefined` if no proof of address is needed. */
  private readonly proofTypes = computed(
    () =>
      this.localisedDocuments()().find(
        ({ name, required }) => required && name === EDocumentCategoriesV4.PROOF_OF_RESIDENTIAL_ADDRESS,
      )?.recommendations,
  );
  /**
   * One usable document of any recommended type is enough. If types 5 and 6 are recommended and a
   * document with `typeId` 6 is uploaded, this is true; if that document is rejected, it is false
   * again. It is also false if no proof is needed, so `canContinue` tests `proofTypes` first.
   */
  protected readonly hasProofOfResidentialAddressDoc = computed(
    () => !!this.proofTypes()?.some(({ id }) => this.usableDocuments().some(({ typeId }) => typeId === id)),
  );
  /**
   * Covers the required documents that name no recommendations, each of which has to be submitted
   * itself. A proof of address with recommendations is judged by `hasProofOfResidentialAddressDoc`
   * instead. It reads `requirements`, not the raw list, so the identity document doesn't hold the
   * owner up.
   */
  private readonly areSingleDocumentsSubmitted = computed(() =>
    this.requirements().every(
      (requirement) =>
        !requirement.required ||
        !!requirement.recommendations.length ||
        isDocumentSubmitted(requirement, this.usableDocuments()),
    ),
  );
  /**
   * The load has to be finished first: with an empty list no proof is asked for and `every`
   * returns true, so the step would look done before its documents are known.
   */
  protected readonly canContinue = computed(
    () =>
      this.loading().documents === 'loaded' &&
      (!this.proofTypes() || this.hasProofOfResidentialAddressDoc()) &&
      this.areSingleDocumentsSubmitted(),
  );

  ngOnInit(): void {
    this.loadDocuments();
  }

  /**
   * Runs once at the start and again when the list asks for a retry. The token goes along because
   * the owner isn't signed in.
   */
  protected loadDocuments(): void {
    const { companyId } = this.shareholderData();
    this.store.dispatch(loadLocalisedOnboardingDocuments({ companyId, token: this.token() }));
  }

  /**
   * Opens the uploader for one requirement. Its result isn't awaited here; a finished upload
   * reaches this page through `shareholderDocuments$`.
   */
  protected openDrawer(document: DocumentRequirement): void {
    this.panels.showDocumentUploader({
      document,
      companyId: this.shareholderData().companyId,
      shareholderId: this.shareholderId(),
      isUBODocs: true,
      isBiometricFlow: true,
      authToken: this.token(),
    });
  }
}

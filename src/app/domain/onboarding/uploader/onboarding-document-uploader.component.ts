/*
 * Shows the upload panel for a requested document, with an accordion item for each recommendation
 * or a single upload if there are none. The inputs decide which storage is used, and that one
 * `storage` signal is passed to every upload and status below it, so all of them read the same
 * documents. Saving happens in the uploads themselves; the Done button just closes the panel.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, booleanAttribute, computed, inject, input } from '@angular/core';

import { DocumentFileNamePipe } from '@app/domain/documents/document-file-name.pipe';
import { EDocumentCategoriesV4 } from '@app/domain/documents/document.category';
import { OnboardingDocumentStatusDirective } from '@app/domain/documents/onboarding.document.status.directive';
import type { DocumentRequirement } from '@app/domain/onboarding/localised.documents';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { documentStorage } from './document.storage';
import { RequirementUploadComponent } from './requirement-upload.component';

/**
 * Uploads for one document or a category of documents. They belong to the company, with `isUBODocs` to the owner in
 * `shareholderId`, and with `isBiometricFlow` to an owner who came by a verification link, whose token replaces the session.
 */
@Component({
  selector: 'v-onboarding-document-uploader',
  imports: [
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioButtonComponent,
    BrioPanelComponent,
    DocumentFileNamePipe,
    OnboardingDocumentStatusDirective,
    RequirementUploadComponent,
  ],
  template: `
    <br-panel [heading]="(document().name | documentfilename) ?? ''">
      @if (document().recommendations.length) {
        <p class="text-ink-soft">{{ advice() }}</p>
        <br-accordion>
          @for (requirement of document().recommendations; track requirement.id) {
            <br-accordion-item [heading]="requirement.name + (requirement.required ? ' *' : '')" [open]="$first">
              @if (requirement.required || isUploaded(requirement)) {
                <span
                  itemStatus
                  onboardingDocumentStatus
                  [documentToSubmit]="requirement"
                  [uploadedDocuments]="storage().documents()"
                ></span>
              }
              <v-requirement-upload
                [requirement]="requirement"
                [storage]="storage()"
                [unlimited]="isSupportingDocument()"
              />
            </br-accordion-item>
          }
        </br-accordion>
      } @else {
        <v-requirement-upload [requirement]="document()" [storage]="storage()" />
      }
      <br-button panelFooter label="Done" (onClick)="close()" />
    </br-panel>
  `,
})
export class OnboardingDocumentUploaderComponent {
  /**
   * With recommendations, the document acts as a category and files belong to the recommendations.
   * Without them, files belong to the document itself.
   */
  readonly document = input.required<DocumentRequirement>();
  readonly companyId = input.required<number | string>();
  readonly shareholderId = input<number | string>();
  /**
   * `booleanAttribute` lets a parent write the bare attribute to mean true; the same goes for the
   * next input.
   */
  readonly isUBODocs = input(false, { transform: booleanAttribute });
  readonly isBiometricFlow = input(false, { transform: booleanAttribute });
  readonly authToken = input('');

  /**
   * This injection requires the component to be opened in a CDK dialog.
   */
  private readonly panel = inject(DialogRef);
  /**
   * Called in a field initialiser because it injects services. Calling it inside the computed
   * below would fail for lack of an injection context.
   */
  private readonly documentStorage = documentStorage();

  /**
   * The verification link is checked first, so it wins when both flags are set. As a computed, it
   * builds a new storage when an input it read changes, not at every template check.
   */
  protected readonly storage = computed(() => {
    const shareholderId = this.shareholderId() ?? '';
    if (this.isBiometricFlow()) return this.documentStorage.forVerificationLink(this.authToken(), shareholderId);
    return this.isUBODocs()
      ? this.documentStorage.ofOwner(this.companyId(), shareholderId)
      : this.documentStorage.ofCompany(this.companyId());
  });
  /**
   * Lifts the file limit for each recommendation in this category. The single upload without
   * recommendations keeps its limit.
   */
  protected readonly isSupportingDocument = computed(
    () => this.document().name === EDocumentCategoriesV4.SUPPORTING_DOCUMENTS,
  );
  /**
   * One required recommendation is enough to switch the text: with one required and two optional,
   * it explains the asterisk; with three optional, it says that one will do.
   */
  protected readonly advice = computed(() =>
    this.document().recommendations.some(({ required }) => required)
      ? 'We need every document marked with *. The others help us decide sooner.'
      : 'One of these is enough. Choose whichever you have to hand.',
  );

  /**
   * Any saved file of this type counts, whatever its status. The template uses this to show a
   * status on optional documents once there is something to report.
   */
  protected isUploaded({ id }: DocumentRequirement): boolean {
    return this.storage()
      .documents()
      .some(({ typeId }) => typeId === id);
  }

  protected close(): void {
    this.panel.close();
  }
}

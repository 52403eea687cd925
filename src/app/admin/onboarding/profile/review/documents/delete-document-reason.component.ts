/*
 * Asks for a reason in a panel and then deletes one onboarding document, either the company's or a
 * shareholder's. The request runs in layers: the review's `save` wraps the `onceOnly` runner,
 * which is given a check, the sending, and a way to find out whether the document is already gone.
 * A successful deletion removes the document from the store and closes the panel. After a failure
 * the panel stays open for another try, unless there was a conflict.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject, input, signal } from '@angular/core';

import { Utils } from '@app/core/helpers/utils';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import type { OnboardingDocument } from '@app/domain/documents/document';
import { DeleteDocumentV4 } from '@app/domain/documents/documents.action';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { CompanyUnderReview } from '../company.under.review';
import { documentPart } from './document.part';
import { documentsOf } from './documents.of';
import { reasonSuggestions } from './reason.suggestions';

/** Deletes an onboarding document once the operator has given a reason. */
@Component({
  selector: 'v-delete-document-reason',
  imports: [BrioButtonComponent, BrioInputComponent, BrioPanelComponent],
  template: `
    <br-panel heading="Delete document" [busy]="deleting.busy()" [done]="isDone()">
      <p>
        <b>{{ documentToBeDeleted().title || 'This document' }}</b> will be permanently deleted. The client can upload
        another one.
      </p>
      <br-input label="Reason" [(value)]="reason" />
      @if (showSuggestions()) {
        <div class="flex flex-wrap gap-2">
          @for (text of filteredSuggestions(); track text) {
            <br-button size="sm" variant="gray" [label]="text" (onClick)="reason.set(text)" />
          }
        </div>
      }
      <ng-container panelFooter>
        <br-button variant="secondary" label="Keep document" [disabled]="deleting.busy()" (onClick)="cancel()" />
        <br-button variant="danger" label="Delete document" [busy]="deleting.busy()" (onClick)="deleteDocument()" />
      </ng-container>
    </br-panel>
  `,
})
export class DeleteDocumentReasonComponent {
  readonly documentToBeDeleted = input.required<OnboardingDocument>();
  readonly companyId = input.required<number>();

  private readonly onboarding = inject(OnboardingService);
  private readonly review = inject(CompanyUnderReview);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly panel = inject(DialogRef);
  protected readonly deleting = onceOnly();
  protected readonly isDone = signal(false);
  protected readonly reason = signal('');
  /**
   * Gets the signal itself rather than its value, so the suggestions can follow what's typed.
   * Clicking one sets the same signal.
   */
  private readonly suggestions = reasonSuggestions(['Duplicate', 'Invalid', 'Outdated'], this.reason);
  protected readonly filteredSuggestions = this.suggestions.filteredSuggestions;
  protected readonly showSuggestions = this.suggestions.showSuggestions;

  async deleteDocument(): Promise<void> {
    // A reason of spaces only counts as empty. The return comes before the busy state is set, so
    // there's nothing to release.
    const reason = this.reason().trim();
    if (!reason) return this.toaster.warning('Enter reason to delete document');
    // Read once before the first `await`, so that check, request and store update all concern the
    // same document even if the inputs change meanwhile.
    const [companyId, document] = [this.companyId(), this.documentToBeDeleted()];
    const { id, shareholderId, status, typeId, link } = document;
    // The company's deletion sends the document itself, without these two fields. The
    // shareholder's sends single values instead.
    const record = Utils.omit(['title', 'documentType'], document);
    this.loader.setBusy();
    try {
      const { onboardingData, message } = await this.review.save(companyId, () =>
        this.deleting.run({
          record: ['onboarding document', companyId, shareholderId, id],
          // Concerns only what `documentPart` selects for this document, not the whole record.
          // `send` then chooses the endpoint: an undefined `shareholderId` means a company
          // document.
          check: () => this.review.ensureUnchanged(companyId, documentPart(document)),
          send: (seen) =>
            shareholderId === undefined
              ? this.onboarding.deleteCompanyDocument(seen, record, reason)
              : this.onboarding.deleteShareholderDocuments(
                  ...([seen, shareholderId, id, status!, typeId!, link!, reason] as const),
                ),
          // Looks for the document in a freshly loaded record. ID and owner must both match: for
          // document 7 of shareholder 3, a document 7 of shareholder 4 doesn't count. If it's
          // gone, the fresh response with a message is returned and handled below like a normal
          // deletion; undefined means that it still exists.
          resultIfDoneByAnyone: async () => {
            const response = await this.onboarding.getCompanyV4(companyId);
            const stillExists = documentsOf(response.onboardingData, []).some(
              (stored) => stored.id === id && stored.shareholderId === shareholderId,
            );
            return stillExists ? undefined : { ...response, message: 'Document deleted' };
          },
          message: ({ message }) => message ?? 'Document deleted',
        }),
      );
      // Without onboarding data the deletion isn't confirmed, so the document stays in the store
      // and the panel stays open.
      if (!onboardingData) return;
      // Another company may be open by now, whose documents mustn't be touched. The notice below
      // appears either way.
      this.review.dispatchIfOpen(companyId, DeleteDocumentV4(id));
      this.toaster.success(message ?? 'Document deleted');
      this.finish();
    } catch (failure) {
      this.toaster.error(messageOf(failure));
      // After a conflict, the panel's document no longer matches the stored state, so trying again
      // from here makes no sense. The error is shown before the panel closes.
      if (failure instanceof ConflictError) this.finish();
    } finally {
      // Cleared after success and failure alike, so another try needs a reason again.
      this.reason.set('');
      this.loader.unsetBusy();
    }
  }

  cancel(): void {
    this.panel.close();
  }

  /**
   * Also used after a conflict. Unlike `cancel`, it sets `isDone`, which the panel receives as
   * `done`, before closing.
   */
  private finish(): void {
    this.isDone.set(true);
    this.panel.close();
  }
}

/*
 * Asks for a reason and deletes a document. One run checks that the document is still as shown,
 * sends the deletion and can recognise that the document is already gone. The opener hears of the
 * outcome through the outputs: `deleted` after success, `changed` if the check finds a different
 * state. Success and conflicts close the dialog, while other failures leave it open with the
 * reason still filled in.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, inject, input, output, signal } from '@angular/core';
import { FormsModule, type NgForm } from '@angular/forms';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { getAuthData } from '@app/core/session/auth.state';
import type { KycDocument } from '@app/domain/documents/document';
import { AdminService } from '@app/domain/people/admin.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { staleDocumentCheck } from './stale.document.check';

/** Deletes one of a client's documents, which requires a reason. */
@Component({
  selector: 'app-delete-document-modal',
  imports: [BrioButtonComponent, BrioPanelComponent, BrioTextareaComponent, FormsModule],
  template: `
    <form #form="ngForm" novalidate (ngSubmit)="deleteDocument(form)">
      <br-panel heading="Delete document" [busy]="deleting.busy()" [done]="isDone()">
        <p>
          <b>{{ activeDocument().documentType?.title ?? 'Document' }}</b> will be removed from the client’s documents.
        </p>
        <br-textarea
          required
          name="reason"
          label="Reason"
          [error]="{ required: 'Enter reason to delete document' }"
          [(ngModel)]="deleteDocumentReason"
        />
        <ng-container panelFooter>
          <br-button variant="secondary" label="Keep document" [disabled]="deleting.busy()" (onClick)="panel.close()" />
          <br-button type="submit" variant="danger" label="Delete document" [busy]="deleting.busy()" />
        </ng-container>
      </br-panel>
    </form>
  `,
})
export class DeleteDocumentModalComponent {
  readonly activeDocument = input.required<KycDocument>();
  /** ID of the client that the document belongs to. */
  readonly userId = input.required<string>();
  readonly deleted = output<void>();
  /** Emits the current version if the document has changed since it was opened, or `undefined` if it's gone. */
  readonly changed = output<KycDocument | undefined>();

  protected readonly panel = inject(DialogRef);
  private readonly admin = inject(AdminService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly auth = inject(Store).selectSignal(getAuthData);
  private readonly recheck = staleDocumentCheck();
  protected readonly deleting = onceOnly();
  protected readonly isDone = signal(false);
  protected readonly deleteDocumentReason = signal('');

  protected async deleteDocument({ valid }: NgForm): Promise<void> {
    // Read before the first wait, so later typing can't alter the reason that is sent.
    const reason = this.deleteDocumentReason();
    if (!valid) return;
    const { id, userRecordId } = this.activeDocument();
    const successMessage = 'Document deleted';
    try {
      const { success, message } = await this.deleting.run({
        record: ['document', id],
        // Compares with the version given to the dialog and passes what it finds on to the opener.
        // Nothing is emitted once the dialog is destroyed, as Angular would throw.
        check: () =>
          this.recheck(
            this.activeDocument(),
            this.userId(),
            (current) => this.destroyRef.destroyed || this.changed.emit(current),
          ),
        // `seen` comes from the check, which ties the deletion to a document that has just been
        // compared.
        send: (seen) => firstValueFrom(this.admin.deleteDocument(seen, `${this.auth().profile?.id}`, { reason })),
        // Reads the client's documents afresh. If the ID is no longer among them, the wanted state
        // is reached, and the result takes the shape of a successful response so that the steps
        // below handle both alike. If it is still there, `undefined` says that nothing has been
        // done.
        resultIfDoneByAnyone: async () => {
          const client = await firstValueFrom(this.admin.getUserDetails(userRecordId!, { documents: true }));
          return client.documents?.some((document) => isSameId(document.id, id))
            ? undefined
            : { success: true, message: successMessage };
        },
        message: successMessage,
      });
      // A refusal can also arrive as an ordinary response; its own message is shown and the dialog
      // stays open.
      if (!success) return this.toaster.error(message);
      this.toaster.success(message);
      // Has to come before closing, because a destroyed component can't emit. The test covers a
      // dialog that was closed while the request was running.
      if (!this.destroyRef.destroyed) this.deleted.emit();
      this.closeWithoutAsking();
    } catch (failure) {
      this.toaster.error(messageOf(failure));
      // After a conflict, the version shown here is out of date, so a retry from this dialog would
      // run into the same conflict.
      if (failure instanceof ConflictError) this.closeWithoutAsking();
    }
  }

  private closeWithoutAsking(): void {
    // Marks the closing as the end of a finished run; the "Keep document" button closes without
    // it.
    this.isDone.set(true);
    this.panel.close();
  }
}

/*
 * Shows a form in a panel that records what an order or transfer request is for. On submit, a
 * chosen document is uploaded first, as the record needs its url, and then the purpose is stored
 * for the payment. Success emits an event and closes the panel; a failure keeps it open with the
 * entered text and file, so the operator can submit again.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, inject, input, output, signal } from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';

import { LoaderService } from '@app/core/notices/loader.service';
import { fetchAllRows } from '@app/core/requests/responses';
import { reasonOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import type { SupportingDocument } from '@app/domain/documents/document';
import { DocumentService } from '@app/domain/documents/document.service';
import { type FileUpload, UploadService } from '@app/domain/documents/upload.service';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioFileDropComponent } from '@brio/file-drop.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';

/** The order or transfer request whose purpose is recorded. */
export interface Payment {
  /**
   * Shown to the operator as a word and also passed to the document service along with the
   * purpose.
   */
  entity: 'order' | 'request';
  reference: string;
  userRecordId?: number;
}

/** Records the purpose of a payment, with an optional document as proof. */
@Component({
  selector: 'app-payment-purpose',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioFileDropComponent,
    BrioInputComponent,
    BrioPanelComponent,
    FormsModule,
  ],
  template: `
    <form #form="ngForm" (ngSubmit)="onSubmit(form)">
      <br-panel heading="Add a payment purpose" [busy]="saving.busy()" [done]="isDone()">
        <p class="text-ink-soft">For {{ payment().entity }} {{ payment().reference }}</p>
        @if (failure(); as text) {
          <br-banner kind="error">{{ text }}</br-banner>
        }
        <br-input
          required
          name="purpose"
          label="Purpose"
          [error]="{ required: 'Say what the payment is for.' }"
          [(ngModel)]="paymentPurpose"
        />
        <br-file-drop
          optional
          label="Document"
          [files]="file() ? [file()!] : []"
          (picked)="processFile($event[0])"
          (removed)="removeFile()"
          (retry)="onSubmit(form)"
        />
        <ng-container panelFooter>
          <br-button variant="secondary" label="Cancel" [disabled]="saving.busy()" (onClick)="close()" />
          <br-button type="submit" label="Add purpose" [busy]="saving.busy()" />
        </ng-container>
      </br-panel>
    </form>
  `,
})
export class PaymentPurposeComponent {
  readonly payment = input.required<Payment>();
  readonly saved = output();

  private readonly documents = inject(DocumentService);
  private readonly uploads = inject(UploadService);
  private readonly loader = inject(LoaderService);
  private readonly panel = inject(DialogRef);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly saving = onceOnly();
  protected readonly paymentPurpose = signal('');
  protected readonly file = signal<FileUpload | null>(null);
  protected readonly failure = signal('');
  protected readonly isDone = signal(false);

  protected processFile(file: File): void {
    // Choosing a file only prepares the upload. It is sent in onSubmit, so a cancelled form sends
    // no document.
    this.file.set(this.uploads.prepare(file));
  }

  protected removeFile(): void {
    // The upload is stopped before the reference is dropped, as this component has no hold on it
    // afterwards.
    this.file()?.stop();
    this.file.set(null);
  }

  async onSubmit({ valid }: NgForm): Promise<void> {
    // Trimmed before the check, so spaces alone don't count as a purpose.
    const name = this.paymentPurpose().trim();
    if (!valid || !name) return;
    // Read once before the first wait, so the upload, the record and the lookup below concern the
    // same payment even if the input changes meanwhile.
    const { entity, reference, userRecordId } = this.payment();
    this.failure.set('');
    this.loader.setBusy();
    try {
      await this.saving.run({
        actionKey: ['record a payment purpose', entity, this.file()?.name],
        send: async () => {
          // Without a file the url is null and the purpose is recorded alone. If the upload fails,
          // the error skips the next step and no purpose is recorded without its document.
          const url = (await this.file()?.send()) ?? null;
          const purpose = { name, url, source: 'MANUAL', reference, userRecordId };
          await this.documents.updatePaymentPurpose(purpose, entity);
          return {} as Partial<SupportingDocument>;
        },
        // Fetches the documents already stored for this reference and user across all pages, not
        // just the first, since the purpose may be on a later one.
        existing: async () => {
          const query = { listAll: false, reference, userRecordId };
          return fetchAllRows((page) => this.documents.getSupportingDocuments({ ...page, ...query }));
        },
        sent: { name, reference, userRecordId },
        message: 'The payment purpose was recorded.',
      });
      this.isDone.set(true);
      // Angular throws when a destroyed output emits. That error would end up in the catch below
      // and report a failure although the purpose was recorded.
      if (!this.destroyRef.destroyed) this.saved.emit();
      this.close();
    } catch (failure) {
      this.failure.set(reasonOf(failure, 'Some error occurred! Please try again.'));
    } finally {
      // Runs after success and failure alike, so that each setBusy() above is matched by one
      // unsetBusy().
      this.loader.unsetBusy();
    }
  }

  protected close(): void {
    this.panel.close();
  }
}

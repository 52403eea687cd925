/*
 * Lets the user pick a purpose and attach one file, and keeps both in signals. The purposes come
 * from `DocumentService` if it already holds some; otherwise they are requested on creation, and
 * again whenever the list is opened while still empty. The file becomes a prepared upload, which
 * feeds the file list and is sent only when `documentKey` is called.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import type { DocumentType } from '@app/domain/documents/document';
import { BrioFileDropComponent } from '@brio/file-drop.component';
import { BrioSelectComponent } from '@brio/select.component';
import { DocumentService } from '@app/domain/documents/document.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { UploadService } from '@app/domain/documents/upload.service';
import { messageOf } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';

/** The purpose of a payment, with an optional supporting document. The host reads both when it submits. */
@Component({
  selector: 'app-purpose-of-payment',
  imports: [BrioFileDropComponent, BrioSelectComponent],
  host: { class: 'flex flex-col gap-5' },
  template: `
    <br-select
      required
      searchable
      label="Purpose of payment"
      placeholder="Select a purpose"
      [error]="{ required: requiredError() }"
      [loading]="loading()"
      [options]="options()"
      [(value)]="paymentPurpose"
      (opened)="purposes().length || getPaymentPurposes()"
    />
    <br-file-drop
      optional
      label="Supporting document"
      accept=".pdf, .jpg, .jpeg, .png, .xls, .xlsx, .csv, .doc, .docx, .txt"
      [files]="files()"
      (picked)="purposeDocument.set($event[0])"
      (removed)="removeFile()"
    />
  `,
})
export class PurposeOfPaymentComponent {
  /** The error shown while no purpose is selected. */
  readonly requiredError = input('Please select a purpose of payment');
  /** ID of the selected purpose. */
  readonly paymentPurpose = signal<number | null>(null);
  readonly purposeDocument = signal<File | undefined>(undefined);

  private readonly documents = inject(DocumentService);
  private readonly uploads = inject(UploadService);
  private readonly toaster = inject(ToasterService);
  private readonly action = oneAtATime();
  protected readonly loading = this.action.busy;
  /**
   * Read once, on creation. What another picker stores later doesn't reach this one.
   */
  protected readonly purposes = signal<DocumentType[]>(this.documents.getPurposeDocs());
  protected readonly options = computed(() =>
    this.purposes().map(({ id, title = '' }) => ({ name: title, value: id })),
  );
  /**
   * As a computed value, the upload is prepared once per file, and the file list and `documentKey`
   * share it. Another file gives a new upload, and removing the file leaves `undefined`.
   */
  private readonly upload = computed(() => {
    const file = this.purposeDocument();
    return file && this.uploads.prepare(file);
  });
  /**
   * Without a file, `[[]].flat()` gives an empty list; an upload gives a list of one.
   */
  protected readonly files = computed(() => [this.upload() ?? []].flat());

  constructor() {
    if (!this.purposes().length) void this.getPaymentPurposes();
  }

  /**
   * A failure ends here as a message and leaves `purposes` as it was, so an empty list can be
   * requested again by opening it.
   */
  getPaymentPurposes(): Promise<void> {
    return this.action.run(async () => {
      try {
        const { documentTypes } = await firstValueFrom(this.documents.getDocumentTypes(true));
        // Keeps the purposes for pickers created later, which then start without a request.
        this.documents.setPurposeDocs(documentTypes);
        this.purposes.set(documentTypes);
      } catch (failure) {
        this.toaster.error(messageOf(failure, 'The purposes of payment could not be loaded. Please try again.'));
      }
    });
  }

  removeFile(): void {
    this.purposeDocument.set(undefined);
  }

  /** Uploads the document, if there is one, and returns its key. Retrying the payment doesn't upload it again. */
  async documentKey(): Promise<string | null> {
    // Without a file there is nothing to send, and the result is `null`. If sending fails, the
    // error goes to the caller.
    return (await this.upload()?.send()) ?? null;
  }
}

import { inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { NewTab } from '@app/core/pages/new.tab';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { DocumentService } from '@app/domain/documents/document.service';
import { type FileUpload, UploadService } from '@app/domain/documents/upload.service';

/** Opens a link's invoice in a new tab. */
export function invoiceDownload() {
  const documents = inject(DocumentService);
  const tabs = inject(NewTab);
  const { busy, run } = oneAtATime();
  return {
    busy,
    open: (key?: string | null) =>
      run(async () => {
        if (!key) return;
        await tabs.openFile(
          async () => (await firstValueFrom(documents.download(null, null, key, 'payByLinkInvoice'))).link,
          { missing: 'No Receipt Found', failed: (failure) => messageOf(failure, GENERIC_ERROR) },
        );
      }),
  };
}

/** A link's invoice in a form: the stored one, or a new file that is uploaded on submit. */
export class LinkInvoice {
  private readonly uploads = inject(UploadService);
  /** The storage key of the invoice. */
  readonly stored = signal<string | undefined>(undefined);
  readonly upload = signal<FileUpload | undefined>(undefined);

  select(file: File): void {
    this.upload.set(this.uploads.prepare(file));
  }

  remove(): void {
    this.upload.set(undefined);
    this.stored.set(undefined);
  }

  /** Uploads a new file first, but only once, however often the link is submitted. */
  async storageKey(): Promise<string | undefined> {
    return (await this.upload()?.send()) ?? this.stored();
  }
}

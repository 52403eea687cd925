/*
 * Uploads the files of one message and collects the storage keys of those that arrived. `add`
 * lists the files and starts an upload for each without waiting, and `upload` appends a key to
 * `keys` once its own upload has ended, so `files` and `keys` can differ in order and length. The
 * constructor and the fields call `inject`, so an instance has to be created in an injection
 * context, such as a component's field initializer.
 */
import { DestroyRef, computed, inject, signal } from '@angular/core';

import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { FileUpload, UploadService } from '@app/domain/documents/upload.service';

/** The attachments of a message. Each file is uploaded as soon as it's selected. */
export class Attachments {
  readonly files = signal<readonly FileUpload[]>([]);
  /** Storage keys, in the order in which the uploads finished. */
  readonly keys = signal<readonly string[]>([]);
  /**
   * A file without a key keeps this false, whether its upload is still running or has failed. With
   * no files it's true.
   */
  readonly areComplete = computed(() => this.files().every(({ key }) => key));

  private readonly uploads = inject(UploadService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);

  constructor() {
    inject(DestroyRef).onDestroy(() => this.files().forEach((file) => file.stop()));
  }

  add(selected: File[]): void {
    const files = selected.map((file) => this.uploads.prepare(file));
    this.files.update((all) => [...all, ...files]);
    for (const file of files) void this.upload(file);
  }

  async upload(file: FileUpload): Promise<void> {
    this.loader.setBusy();
    try {
      const key = await file.send();
      if (!key) return;
      this.keys.update((all) => [...all, key]);
      this.toaster.success('Document upload successful');
    } catch {
      this.toaster.error(file.error ?? '');
    } finally {
      this.loader.unsetBusy();
    }
  }

  remove(file: FileUpload): void {
    file.stop();
    this.files.update((all) => all.filter((other) => other !== file));
    this.keys.update((all) => all.filter((key) => key !== file.key));
  }
}

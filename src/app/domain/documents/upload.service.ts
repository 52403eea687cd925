import { HttpEventType, HttpProgressEvent } from '@angular/common/http';
import { Service, inject, signal } from '@angular/core';
import { Observable, Subject, filter, firstValueFrom, map, switchMap, takeUntil, tap } from 'rxjs';

import type { BrioFile } from '@brio/file-drop.component';
import { messageOf } from '@app/core/requests/failure';
import { DocumentService } from './document.service';

type Transfer = (onProgress: (percent: number) => void) => Observable<string>;

/**
 * A picked file and its upload, which also serves as a row of `br-file-drop`. A failed upload can be sent again. A stored file
 * keeps its key and isn't sent twice.
 */
export class FileUpload implements BrioFile {
  readonly name: string;
  readonly size: number;
  readonly canOpen = false;

  private readonly state = signal<{ key?: string; progress?: number; error?: string }>({});
  private readonly stopped = new Subject<void>();

  constructor(
    readonly file: File,
    private readonly transfer: Transfer,
  ) {
    this.name = file.name;
    this.size = file.size;
  }

  /** Identifies the file once it's stored. */
  get key(): string | undefined {
    return this.state().key;
  }

  get progress(): number | undefined {
    return this.state().progress;
  }

  get error(): string | undefined {
    return this.state().error;
  }

  /** Returns the key, or `undefined` if the upload was stopped. Rejects with the error of the failed request. */
  async send(): Promise<string | undefined> {
    let { key } = this;
    this.state.set({ key, progress: key ? undefined : 0 });
    try {
      const transfer = this.transfer((progress) => this.state.set({ progress })).pipe(takeUntil(this.stopped));
      key ??= await firstValueFrom(transfer, { defaultValue: undefined });
      this.state.set({ key });
      return key;
    } catch (failure) {
      this.fail(messageOf(failure));
      throw failure;
    }
  }

  /** Shows an error for the file, even if it has been stored. */
  fail(error: string): void {
    this.state.update(({ key }) => ({ key, error }));
  }

  stop(): void {
    this.stopped.next();
  }
}

/** Uploads picked files. */
@Service()
export class UploadService {
  private readonly documents = inject(DocumentService);

  /** Prepares a file, which is uploaded when `send` is called. `slot` requests the signed link. */
  prepare(file: File, slot = this.documents.initiateUpload(file)): FileUpload {
    return new FileUpload(file, (onProgress) =>
      slot.pipe(
        switchMap(({ link, key }) =>
          this.documents.uploadOnboardingDocumentToS3(file, link).pipe(
            tap((event) => {
              if (event.type === HttpEventType.UploadProgress) onProgress(percentOf(event));
            }),
            filter(({ type }) => type === HttpEventType.Response),
            map(() => key),
          ),
        ),
      ),
    );
  }
}

function percentOf({ loaded, total }: HttpProgressEvent): number {
  return total ? Math.round((100 * loaded) / total) : 0;
}

/*
 * Takes a picked file through three steps: getting an upload slot, sending the file, and recording
 * its key. `selectFile` prepares the upload and `upload` sends it, after which `save` passes the
 * key to the host's callback or to the KYC requests and updates the store. `fileUpload` holds the
 * current file until it's saved or removed, so a failed one stays in the list and can be sent
 * again by the same `upload`. Opening the stored document is separate and has its own busy state.
 */
import { Component, DestroyRef, booleanAttribute, computed, inject, input, output, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom, tap } from 'rxjs';

import { NewTab } from '@app/core/pages/new.tab';
import { GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { LoaderService } from '@app/core/notices/loader.service';
import { errorReporter } from '@app/core/notices/error.reporter';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioFileDropComponent } from '@brio/file-drop.component';
import type { KycDocument } from './document';
import { DocumentService } from './document.service';
import { AddDocument, UpdateDocument } from './documents.action';
import { KycRequests } from './kyc.requests';
import { FileUpload, UploadService } from './upload.service';

/** Where an uploaded file is stored, for hosts that keep their own records. */
export interface StoredUpload {
  fileName: string;
  fileType: string;
  /**
   * The link the file was sent to, as received with its upload slot.
   */
  fileUrl: string;
  fileKey: string;
}

/** Uploads a document and opens the stored one. Without `saveUpload`, it's a KYC document of a company or shareholder. */
@Component({
  selector: 'app-document-uploader',
  imports: [BrioButtonComponent, BrioFileDropComponent],
  host: { class: 'block' },
  template: `
    <br-file-drop
      [label]="headingText()"
      [files]="files()"
      [disabled]="busy()"
      (picked)="selectFile($event[0])"
      (removed)="remove()"
      (retry)="upload()"
    />
    @if (additionalText(); as text) {
      <p class="mt-1.5 text-sm text-ink-soft">{{ text }}</p>
    }
    @if (replaceDocument()?.id) {
      <br-button
        class="mt-3"
        variant="secondary"
        icon="download"
        label="Open the document"
        [busy]="opening.busy()"
        (onClick)="download()"
      />
    }
  `,
})
export class DocumentUploaderComponent {
  readonly headingText = input.required<string>();
  readonly additionalText = input('');
  /** The type under which a new document is stored. */
  readonly activeDocumentType = input<number | string>('');
  /** Without a session, the `token` of the visitor's link gives access. */
  readonly isUserLoggedIn = input(false, { transform: booleanAttribute });
  readonly token = input('');
  /** The stored document, which the next upload replaces. */
  readonly replaceDocument = input<KycDocument>();
  /**
   * Passed along with the KYC requests as the country; it's "-" unless the host sets it.
   */
  readonly selectedCountry = input('-');
  readonly shareholderId = input<number | string>();
  readonly isAdmin = input(false, { transform: booleanAttribute });
  /**
   * If set, the file is only uploaded, and this callback records it. The callback is fixed when the file is picked, and called
   * even if the page has been left.
   */
  readonly saveUpload = input<(file: StoredUpload) => Promise<unknown>>();
  /** Emits after saving; without `saveUpload`, only for signed-in users. */
  readonly uploaded = output<void>();

  private readonly store = inject(Store);
  private readonly documents = inject(DocumentService);
  private readonly requests = inject(KycRequests);
  private readonly uploads = inject(UploadService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly loader = inject(LoaderService);
  private readonly tabs = inject(NewTab);
  private readonly toaster = inject(ToasterService);
  private readonly reportError = errorReporter();
  private readonly destroyRef = inject(DestroyRef);
  private readonly sending = oneAtATime();
  protected readonly opening = oneAtATime();

  protected readonly busy = this.sending.busy;
  private readonly fileUpload = signal<FileUpload | undefined>(undefined);
  /**
   * Filled in when the upload slot arrives and read by `save`, so it's only meaningful once a file
   * has been sent.
   */
  private link = '';
  /**
   * The callback as it was when the file was picked. A retry uses this one too, whatever the input
   * holds by then.
   */
  private saveFile?: (file: StoredUpload) => Promise<unknown>;
  /**
   * The drop field takes a list, but there's at most one file: without one, `[[]].flat()` gives
   * `[]`.
   */
  protected readonly files = computed(() => [this.fileUpload() ?? []].flat());
  private readonly access = computed(() => ({
    isUserLoggedIn: this.isUserLoggedIn(),
    isAdmin: this.isAdmin(),
    token: this.token(),
    country: this.selectedCountry(),
    shareholderId: this.shareholderId(),
  }));

  protected selectFile(file: File): Promise<void> {
    this.saveFile = this.saveUpload();
    // `send` hands back only the key, so the link is kept on the side for `save`.
    const slot = this.documents.initiateUpload(file).pipe(tap(({ link }) => (this.link = link)));
    this.fileUpload.set(this.uploads.prepare(file, slot));
    return this.upload();
  }

  protected remove(): void {
    // The transfer has to be stopped first, since clearing the signal drops the reference needed
    // to stop it.
    this.fileUpload()?.stop();
    this.fileUpload.set(undefined);
  }

  /**
   * Needs a file in `fileUpload`. That holds for both callers: `selectFile` sets it just before,
   * and a retry starts from a file in the list.
   */
  protected upload(): Promise<void> {
    return this.sending.run(async () => {
      const fileUpload = this.fileUpload()!;
      this.loader.setBusy();
      this.trackGA(GA_EVENTS.UPLOADING);
      try {
        const key = await fileUpload.send();
        // Without a key there's nothing to record. The file stays in the list, and `finally` still
        // releases the loader.
        if (!key) return;
        await this.save(key, fileUpload.file);
        // Cleared only after saving. If `save` throws, this is skipped and the file remains for
        // another try.
        this.fileUpload.set(undefined);
        this.trackGA(GA_EVENTS.UPLOADED);
      } catch (failure) {
        this.reportError(messageOf(failure), `${this.headingText()} ${fileUpload.name}`, (text) =>
          fileUpload.fail(text),
        );
        this.trackGA(GA_EVENTS.FAILURE);
      } finally {
        this.loader.unsetBusy();
      }
    });
  }

  protected download(): Promise<void> {
    // The button is shown only if the stored document has an ID, which is why `replaceDocument()`
    // can't be undefined here.
    return this.opening.run(() =>
      this.tabs.openFile(() => firstValueFrom(this.requests.link(this.replaceDocument()!, this.access())), {
        missing: 'This document has no file.',
      }),
    );
  }

  private async save(fileKey: string, { name: fileName, type: fileType }: File): Promise<void> {
    // Both are read before the first `await`, so the request, the store action and the final event
    // agree even if the host changes its inputs while saving.
    const [storedDocument, access] = [this.replaceDocument(), this.access()];
    const isReplacement = !!storedDocument?.id;
    // A host with its own records gets the file's details instead of a KYC request, and the store
    // isn't touched.
    if (this.saveFile) {
      await this.saveFile({ fileName, fileType, fileUrl: this.link, fileKey });
      this.toaster.success('Document upload successful');
      // Emitting from an output of a destroyed component throws, which would turn a finished
      // upload into a reported failure.
      if (!this.destroyRef.destroyed) this.uploaded.emit();
      return;
    }
    const response = await firstValueFrom(
      isReplacement
        ? this.requests.replace(fileKey, storedDocument, access)
        : this.requests.add(fileKey, this.activeDocumentType(), access),
    );
    if (!response) return;
    // Dispatched even if the page has been left, because the store outlives this component; only
    // the event below depends on it.
    this.store.dispatch(isReplacement ? UpdateDocument(response.document) : AddDocument(response.document));
    this.toaster.success(isReplacement ? 'Document replaced successfully' : 'Document upload successful');
    if (access.isUserLoggedIn && !this.destroyRef.destroyed) this.uploaded.emit();
  }

  private trackGA(action: string): void {
    // "Proof of Address" is tracked as "proof_of_address".
    const category = this.headingText().toLowerCase().replaceAll(' ', '_');
    this.analytics.trackEvent(category, action, GA_LABEL.ONBOARDING_SCREEN);
  }
}

/*
 * Takes a file from selection to saved document for one requirement. A picked file becomes an
 * entry in `previewFiles`, is uploaded, and is then saved through the given storage; the entry
 * goes once saving succeeds and stays for a retry if it fails. Saved files are never kept here but
 * derived from the storage's signal, so additions and removals show up when the storage reports
 * them. The limit is computed from both lists together.
 */
import { Component, booleanAttribute, computed, inject, input, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { NewTab } from '@app/core/pages/new.tab';
import { formatFileSize } from '@app/core/format/file.text';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { badgeOf } from '@app/core/helpers/status.badge';
import { errorReporter } from '@app/core/notices/error.reporter';
import { ToasterService } from '@app/core/notices/toaster.service';
import { connectionErrorOr, messageOf } from '@app/core/requests/failure';
import type { SubmittedDocument } from '@app/domain/documents/document';
import { DocumentService } from '@app/domain/documents/document.service';
import { isRejectedFor } from '@app/domain/documents/submitted.documents';
import { documentBadges } from '@app/domain/documents/document.badges';
import { type FileUpload, UploadService } from '@app/domain/documents/upload.service';
import type { DocumentRequirement } from '@app/domain/onboarding/localised.documents';
import { EPostActionRq } from '@app/domain/onboarding/onboarding.record';
import { BrioFileDropComponent } from '@brio/file-drop.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioIconComponent } from '@brio/icon.component';
import type { DocumentStorage } from './document.storage';

const UPLOAD_FAILED = 'Some error occurred while uploading document. Please try again after some time';
const SAVING_FAILED = 'Some error occurred while updating onboarding data.';
const NO_LINK = 'Some error occurred while generating the download link. Please try again after some time';

/** The files for one document: saved ones, uploads in progress, and a drop zone for the next one. */
@Component({
  selector: 'v-requirement-upload',
  imports: [BrioFileDropComponent, BrioIconButtonComponent, BrioIconComponent],
  host: { class: 'block' },
  template: `
    @if (requirement().description; as description) {
      <p class="mb-3 text-ink-soft">{{ description }}</p>
    }
    @if (uploadedFiles().length) {
      <ul class="mb-3 divide-y divide-line border-y border-line" [attr.aria-label]="requirement().name">
        @for (file of uploadedFiles(); track file.id) {
          <li class="flex items-center gap-3 py-2.5">
            <br-icon name="description" class="size-6! text-ink-soft" />
            <div class="min-w-0 flex-1">
              <button
                type="button"
                class="rounded-sm text-left font-bold wrap-anywhere underline-offset-4 hover:underline"
                (click)="viewFile(file.link)"
              >
                {{ file.name }}
              </button>
              <p class="text-sm text-ink-soft">{{ file.size }}</p>
            </div>
            @if (file.badge; as badge) {
              <span [class]="'br-badge br-badge-' + badge[1]">{{ badge[0] }}</span>
            }
            <br-icon-button
              icon="delete"
              size="sm"
              [label]="'Remove ' + file.name"
              [disabled]="removing.busy()"
              (onClick)="removeFile(file.id)"
            />
          </li>
        }
      </ul>
    }
    @if (isFull()) {
      <p class="text-sm text-ink-soft">
        {{
          isRejected()
            ? 'We couldn’t accept this. Remove it, and upload another one.'
            : 'This is all we need here. To upload another file, remove one first.'
        }}
      </p>
    } @else {
      <br-file-drop
        hideLabel
        [label]="requirement().name"
        [accept]="accept()"
        [selectionError]="selectionError"
        [files]="previewFiles()"
        (picked)="addFile($event[0])"
        (removed)="removeUpload($event)"
        (retry)="send($event)"
      />
    }
  `,
})
export class RequirementUploadComponent {
  readonly requirement = input.required<DocumentRequirement>();
  readonly storage = input.required<DocumentStorage>();
  /** Whether any number of files is accepted. */
  readonly unlimited = input(false, { transform: booleanAttribute });

  private readonly documents = inject(DocumentService);
  private readonly uploads = inject(UploadService);
  private readonly toaster = inject(ToasterService);
  private readonly reportError = errorReporter();
  private readonly tabs = inject(NewTab);
  /**
   * Shared by all rows, so every remove button is disabled while one removal runs.
   */
  protected readonly removing = oneAtATime();

  /**
   * Updates have to set a new array, since a signal does not notice a change inside the old one.
   */
  protected readonly previewFiles = signal<readonly FileUpload[]>([]);
  /**
   * The storage holds documents of all types; this keeps the ones saved for this requirement.
   */
  private readonly savedDocuments = computed(() =>
    this.storage()
      .documents()
      .filter(({ typeId }) => typeId === this.requirement().id),
  );
  protected readonly uploadedFiles = computed(() =>
    this.savedDocuments().map((file) => rowOf(file, this.requirement().name)),
  );
  /**
   * Turns `['pdf', 'png']` into ".pdf, .png", the form a file input expects.
   */
  protected readonly accept = computed(() =>
    (this.requirement().allowedFileType ?? []).map((extension) => `.${extension}`).join(', '),
  );
  /**
   * A requirement without a maximum takes one file. `Infinity` lets the comparisons below work
   * unchanged for unlimited uploads, as no count reaches it.
   */
  private readonly maximum = computed(() => (this.unlimited() ? Infinity : (this.requirement().maximum ?? 1)));
  protected readonly isRejected = computed(() => isRejectedFor(this.requirement(), this.savedDocuments()));
  /**
   * The drop zone also displays the uploads in progress and their retry, so it has to stay while
   * there are any, even if the saved files have reached the maximum.
   */
  protected readonly isFull = computed(
    () => this.savedDocuments().length >= this.maximum() && !this.previewFiles().length,
  );

  /**
   * An arrow function, because it is passed to the drop zone as a value and still needs `this`. It
   * returns the message to show, or an empty string if the selection is fine.
   */
  protected readonly selectionError = ({ count, hasFolder }: { count: number; hasFolder: boolean }): string => {
    const maximum = this.maximum();
    // Failed uploads take up no place. With a maximum of 3, one saved, one active and one failed,
    // picking one more gives 3 and passes; picking two gives 4 and is refused.
    const activeUploads = this.previewFiles().filter(({ error }) => !error);
    // Checked first, so two files for a single-file requirement get the message about the maximum
    // and not the one about multiple files.
    if (this.savedDocuments().length + activeUploads.length + count > maximum)
      return `You can upload maximum ${maximum} ${maximum === 1 ? 'file' : 'files'}.`;
    if (hasFolder) return 'Looks like one of your selection is a directory. Please try again.';
    return count > 1 ? 'Multiple file upload is not allowed.' : '';
  };

  protected addFile(file: File): Promise<void> {
    const upload = this.uploads.prepare(file, this.documents.initiateOnboardingFileUpload(file));
    // Failed uploads are removed if there's no room for another file.
    const hasRoom = this.savedDocuments().length + this.previewFiles().length < this.maximum();
    // With a maximum of 1 and one failed upload, 0 + 1 < 1 is false, so the new file replaces the
    // failed one. With a maximum of 3 there is room, and the failed one stays available for a
    // retry. Active uploads are kept either way.
    this.previewFiles.update((files) => [...files.filter(({ error }) => hasRoom || !error), upload]);
    return this.send(upload);
  }

  /**
   * Runs for new files and again for each retry of the same upload object. It handles its own
   * failures, so callers need not catch any.
   */
  protected async send(upload: FileUpload): Promise<void> {
    const { name, type, size } = upload.file;
    // Read before the upload starts, so the file keeps the type it was picked for even if the
    // requirement changes meanwhile.
    const { id: typeId } = this.requirement();
    try {
      const link = await upload.send();
      // Without a link there is nothing to save, and the entry is left as it is.
      if (!link) return;
      const data = { link, typeId, originalFilename: name, mimeType: type, size };
      // Awaited before the preview is removed: if saving throws, the entry is still there to show
      // the error and offer a retry.
      await this.storage().change({ action: EPostActionRq.ADD, data });
      this.removeUpload(upload);
    } catch (failure) {
      // An upload that has a key failed while saving, one without it while uploading. A connection
      // error may replace either text.
      const text = connectionErrorOr(failure, upload.key ? SAVING_FAILED : UPLOAD_FAILED);
      this.reportError(text, name, () => upload.fail(text));
    }
  }

  protected removeUpload(upload: FileUpload): void {
    // This also runs after a successful save, so `stop` has to cope with an upload that has
    // already finished.
    upload.stop();
    // Compares by identity, so two files with the same name remain separate entries.
    this.previewFiles.update((files) => files.filter((file) => file !== upload));
  }

  protected removeFile(id: number | string): Promise<void> {
    return this.removing.run(async () => {
      try {
        // The row is not removed here; it goes when the storage's documents no longer contain it.
        // After a failure it therefore simply stays.
        await this.storage().change({ action: EPostActionRq.DELETE, data: { id } });
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      }
    });
  }

  protected viewFile(key = ''): Promise<void> {
    // The download link is requested on each click, from the key stored with the document. A
    // response without a url leads to the `missing` text.
    return this.tabs.openFile(async () => (await firstValueFrom(this.storage().link(key))).url, {
      missing: NO_LINK,
      failed: (failure) => connectionErrorOr(failure, NO_LINK),
    });
  }
}

function rowOf({ id, link, originalFilename, size, status }: SubmittedDocument, requirementName: string) {
  // Without an original name, the part after the link's last hyphen is used: "42-passport.pdf"
  // gives "passport.pdf", but "42-my-id.pdf" gives "id.pdf". A link without a hyphen is used
  // whole, because -1 + 1 starts the slice at 0. With neither, the row shows the requirement's
  // name alone.
  const name = originalFilename || link?.slice(link.lastIndexOf('-') + 1);
  return {
    id,
    link,
    name: name ? `${requirementName} - ${name}` : requirementName,
    size: formatFileSize(size),
    badge: status && badgeOf(documentBadges, status),
  };
}

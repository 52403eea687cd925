/*
 * Shows a case's attachments as rows with a download button each, and a form for adding one that
 * the header button opens and closes. The rows come straight from the ticket input, so a new file
 * appears once the parent passes in a ticket that contains it. Uploading is left to the uploader,
 * which receives a save function tied to the case; its uploaded event closes the form. Downloads
 * ask for a link by file key and open it in another tab.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { NewTab } from '@app/core/pages/new.tab';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { LoaderService } from '@app/core/notices/loader.service';
import { DocumentService } from '@app/domain/documents/document.service';
import { DocumentUploaderComponent, type StoredUpload } from '@app/domain/documents/document-uploader.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioFileNameComponent } from '@brio/file-name.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioIconComponent } from '@brio/icon.component';
import type { ActiveCase } from './active.case';
import type { CaseAttachment, SupportCase } from './case';

/** Lists the files of a case, and lets the user add another. */
@Component({
  selector: 'app-attachments',
  imports: [
    BrioButtonComponent,
    BrioFileNameComponent,
    BrioIconButtonComponent,
    BrioIconComponent,
    DocumentUploaderComponent,
  ],
  host: { class: 'block' },
  template: `
    <div class="flex items-center gap-2">
      <h3 class="mr-auto font-bold">Attachments</h3>
      <br-button
        class="-mr-3"
        size="sm"
        variant="quiet"
        [icon]="isOpen() ? 'close' : 'attach_file'"
        [label]="isOpen() ? 'Close' : 'Add a file'"
        (onClick)="isOpen.set(!isOpen())"
      />
    </div>
    <ul class="empty:hidden">
      @for (file of ticket().attachments; track file.fileKey) {
        <li class="flex items-center gap-2">
          <br-icon name="description" class="text-ink-soft" />
          <br-file-name class="flex-1" [name]="file.fileName" />
          <br-icon-button
            icon="download"
            [label]="'Open ' + file.fileName"
            [disabled]="opening.busy()"
            (onClick)="downloadDocument(file)"
          />
        </li>
      } @empty {
        @if (!isOpen()) {
          <li class="text-ink-soft">None yet</li>
        }
      }
    </ul>
    @if (isOpen()) {
      <app-document-uploader
        class="mt-3"
        headingText="Case attachment"
        [saveUpload]="saveUpload()"
        (uploaded)="isOpen.set(false)"
      />
    }
  `,
})
export class AttachmentsComponent {
  readonly case = input.required<ActiveCase>();
  readonly ticket = input.required<SupportCase>();

  private readonly documents = inject(DocumentService);
  private readonly loader = inject(LoaderService);
  private readonly tabs = inject(NewTab);
  /**
   * Shared by all rows: while one file is being opened, busy() disables the download button of
   * every row, not just the clicked one.
   */
  protected readonly opening = oneAtATime();
  /**
   * Also decides whether "None yet" is shown, so a case without files has an empty list while the
   * form is open. Closing destroys the uploader, and the next opening starts with a new one.
   */
  protected readonly isOpen = signal(false);
  /** Bound to the current case, as another one may be open by the end of the upload. */
  protected readonly saveUpload = computed(() => {
    // Both inputs must be read here rather than inside the returned function. This makes the
    // computed produce a new function when either changes, while a function already handed out
    // keeps its own pair.
    const [active, ticket] = [this.case(), this.ticket()];
    return (file: StoredUpload) => active.uploadNewDocument({ ticket, file });
  });

  /**
   * The link is requested inside the callback given to openFile, not beforehand. firstValueFrom
   * takes the first response and rejects if the request completes without one.
   */
  protected downloadDocument({ fileKey }: CaseAttachment): Promise<void> {
    return this.opening.run(async () => {
      this.loader.setBusy();
      await this.tabs.openFile(
        async () => (await firstValueFrom(this.documents.download(null, null, fileKey, 'caseManagementUpload'))).link,
        { missing: 'No Document Found' },
      );
      this.loader.unsetBusy();
    });
  }
}

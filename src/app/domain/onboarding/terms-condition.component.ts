/*
 * Loads a client's terms as HTML for display and, separately, fetches a link to download them as a
 * PDF. The `client` signal feeds both paths: the resource follows changes of its id by itself,
 * while a download reads it once at the click. Each path marks the shared loader as busy while it
 * runs and reports failures through `showError`, and a failed display also puts the card in its
 * error state with a retry.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { finalize, firstValueFrom, map, tap } from 'rxjs';

import type { UserRecord } from '@app/core/session/user.record';
import { SanitizeHtmlPipe } from '@app/core/format/sanitize-html.pipe';
import { DocumentService } from '@app/domain/documents/document.service';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { getUserProfileData } from '@app/core/session/session.selector';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCardComponent } from '@brio/card.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';

const DEFAULT_ERROR = 'Some error occurred. Please try again';
const NO_DOCUMENT = '<p>No Document Available...</p>';

/** The terms that apply to a client, to read or download: those of `user`, or of the signed-in user by default. */
@Component({
  selector: 'app-terms-condition',
  imports: [BrioButtonComponent, BrioCardComponent, BrioSkeletonComponent, BrioStateComponent, SanitizeHtmlPipe],
  host: { class: 'block' },
  template: `
    <br-card heading="Terms and conditions">
      <br-button
        cardTools
        label="Download"
        icon="download"
        variant="quiet"
        size="sm"
        [disabled]="!client()"
        [busy]="downloading()"
        (onClick)="download()"
      />
      @if (!isShown()) {
        <br-state heading="Download the terms to read them" text="They appear here once the company is approved." />
      } @else if (terms.error()) {
        <br-state kind="failed" heading="The terms did not load" (action)="terms.reload()" />
      } @else if (terms.hasValue()) {
        <div class="rich-text max-w-prose" [innerHTML]="terms.value() | sanitizeHtml"></div>
      } @else if (terms.isLoading()) {
        <span role="status" class="sr-only">Loading the terms</span>
        @for (width of ['w-40', 'w-full', 'w-full', 'w-2/3']; track $index) {
          <br-skeleton class="mb-3 h-3" [class]="width" />
        }
      }
    </br-card>
  `,
})
export class TermsConditionComponent {
  readonly user = input<UserRecord | null>();
  /** Until a company is approved, its terms can only be downloaded. */
  readonly isShown = input(true);

  private readonly documents = inject(DocumentService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly signedInUser = inject(Store).selectSignal(getUserProfileData);

  /**
   * Both null and undefined in `user` fall back to the signed-in user, so passing null does not
   * empty the card.
   */
  protected readonly client = computed(() => this.user() ?? this.signedInUser());
  protected readonly terms = rxResource({
    // Undefined params keep the resource idle, so no request goes out while the terms are hidden
    // or no client is known. It starts by itself once an id appears.
    params: () => (this.isShown() ? this.client()?.id : undefined),
    stream: ({ params: id }) => this.fetchTemplate(id),
  });
  protected readonly downloading = signal(false);

  async download(): Promise<void> {
    // The assertion relies on the button being disabled while there is no client; another caller
    // has to check first. Taking both values before the first await keeps link and file name about
    // the same client.
    const { id, profile } = this.client()!;
    this.downloading.set(true);
    this.loader.setBusy();
    try {
      const { result } = await firstValueFrom(this.documents.getTermsConditionDocuments('download', id));
      // Returning here still runs the `finally` block, so the button and loader are released.
      if (!result?.Payload) return this.toaster.error('There is no document to download.');
      // A payload of 12 characters yields a link of 10. Without the surrounding quotes this would
      // cut off real characters of the link.
      const link = result.Payload.slice(1, -1); // the link is wrapped in quotes
      const name = `Lumra Terms & Conditions-${profile?.firstName ?? ''}.pdf`;
      await this.documents.downloadViaURL(link, name, 'application/pdf');
    } catch (failure) {
      this.showError(failure);
    } finally {
      this.loader.unsetBusy();
      this.downloading.set(false);
    }
  }

  private fetchTemplate(id: number) {
    this.loader.setBusy();
    // Missing content becomes the placeholder paragraph. `tap` shows the failure but lets it
    // through, which is how `terms.error()` gets set. `finalize` also runs when the resource
    // cancels a request, so every `setBusy` here gets its `unsetBusy`.
    return this.documents.getTermsConditionDocuments('display', id).pipe(
      map(({ result }) => result?.attachment?.attachmentContent ?? NO_DOCUMENT),
      tap({ error: (failure) => this.showError(failure) }),
      finalize(() => this.loader.unsetBusy()),
    );
  }

  private showError(failure: unknown): void {
    this.toaster.error(messageOf(failure, DEFAULT_ERROR));
  }
}

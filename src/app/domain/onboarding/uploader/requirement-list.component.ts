/*
 * Lists the requested documents as buttons and reports the chosen one to the parent, which also
 * supplies all data and handles retries. Requirements take precedence over the loading state, so a
 * list already present stays visible even if a later load fails. Without any, the loading state
 * picks between an error, a notice that nothing is needed, and a skeleton.
 */
import { Component, input, output } from '@angular/core';

import type { SubmittedDocument } from '@app/domain/documents/document';
import { DocumentFileNamePipe } from '@app/domain/documents/document-file-name.pipe';
import { OnboardingDocumentStatusDirective } from '@app/domain/documents/onboarding.document.status.directive';
import type { DocumentRequirement } from '@app/domain/onboarding/localised.documents';
import type { Loading } from '@app/domain/onboarding/onboarding.v4.state';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';

/** The requested documents and their status. Each entry opens its upload. */
@Component({
  selector: 'v-requirement-list',
  imports: [
    BrioIconComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    DocumentFileNamePipe,
    OnboardingDocumentStatusDirective,
  ],
  host: { class: 'block' },
  template: `
    @if (requirements().length) {
      <ul class="divide-y divide-line border-y border-line">
        @for (requirement of requirements(); track requirement.id ?? requirement.name) {
          <li>
            <button
              type="button"
              class="group flex min-h-16 w-full items-center gap-3 rounded-md py-3 text-left"
              (click)="selected.emit(requirement)"
            >
              <br-icon name="description" class="size-6! text-ink-soft" />
              <span class="min-w-0 flex-1">
                <b class="block underline-offset-4 group-hover:underline"
                  >{{ requirement.name | documentfilename }}{{ requirement.required ? ' *' : '' }}</b
                >
                <span class="block text-sm text-ink-soft">{{ detailOf(requirement) }}</span>
              </span>
              <span onboardingDocumentStatus [documentToSubmit]="requirement" [uploadedDocuments]="documents()"></span>
              <br-icon name="upload" class="text-ink-soft" />
            </button>
          </li>
        }
      </ul>
    } @else if (loading() === 'failed') {
      <br-state kind="failed" heading="The list of documents did not load" (action)="retry.emit()" />
    } @else if (loading() === 'loaded') {
      <br-state heading="Nothing to upload" text="We don’t need any documents here. Continue to the next step." />
    } @else {
      <br-skeleton [rows]="4" />
    }
  `,
})
export class RequirementListComponent {
  /**
   * Entries are tracked by id, or by name if they have none, so names have to be unique among
   * entries without an id.
   */
  readonly requirements = input.required<readonly DocumentRequirement[]>();
  readonly documents = input.required<readonly SubmittedDocument[]>();
  /**
   * Anything but 'failed' and 'loaded', including the initial null, shows the skeleton. The notice
   * that nothing is needed thus waits for a confirmed load.
   */
  readonly loading = input<Loading>(null);
  readonly selected = output<DocumentRequirement>();
  readonly retry = output<void>();

  /**
   * Builds the line under the name. An optional document with recommendations Passport and Licence
   * gives "Optional: Passport, Licence"; a required one gives "Passport, Licence".
   */
  protected detailOf({ description, recommendations, required }: DocumentRequirement): string {
    // Joining no names gives an empty string, which `||` replaces with the description; `??` would
    // keep it.
    const detail = recommendations.map(({ name }) => name).join(', ') || description;
    // Dropping empty parts before joining avoids a stray colon: an optional document without
    // detail reads just "Optional".
    return [required ? '' : 'Optional', detail].filter(Boolean).join(': ');
  }
}

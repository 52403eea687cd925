/*
 * Loads the default document requirements and lists them for the kind of business the client
 * picks. The answer is kept unfiltered in two signals, and computed values derive the visible
 * lists from them, so choosing another kind of business needs no new request. While a list is
 * empty the template shows placeholders, and a failed load replaces both lists with a message
 * whose action loads them again.
 */
import { Component, computed, inject, output, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { messageOf } from '@app/core/requests/failure';
import { getCompanyId } from '@app/core/session/session.selector';
import { DocumentFileNamePipe } from '@app/domain/documents/document-file-name.pipe';
import { EBusinessDocumentCompanyType } from '@app/domain/documents/document.types';
import { BUSINESS_TYPE, isLimitedCompany } from '@app/domain/onboarding/business-type';
import { EBusinessEntityType } from '@app/domain/onboarding/business.entity.type';
import { type DocumentRequirement, getTranslatedLocalisedDocs } from '@app/domain/onboarding/localised.documents';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { OnboardingSheetComponent } from '@app/platform/onboarding/onboarding-sheet.component';

/** Tells a new client which documents to have to hand. */
@Component({
  selector: 'v-onboarding-welcome',
  imports: [
    BrioIconComponent,
    BrioSelectComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    DocumentFileNamePipe,
    OnboardingSheetComponent,
  ],
  host: { class: 'contents' },
  template: `
    <v-onboarding-sheet
      heading="What you will need"
      lead="Have these documents to hand. You can stop at any step and continue later."
      note="We don’t need anything yet."
      (next)="onContinue.emit()"
    >
      <br-select
        class="mb-8 max-w-sm"
        label="Your kind of business"
        [options]="companyTypes"
        [(value)]="defaultCompanyType"
      />
      @if (problem(); as problem) {
        <br-state
          kind="failed"
          heading="The list of documents did not load"
          [text]="problem"
          (action)="loadDefaultDocuments()"
        />
      } @else {
        <div class="grid gap-8 md:grid-cols-2">
          @for (list of lists(); track list.title) {
            <section>
              <h2 class="text-lg font-bold">{{ list.title }}</h2>
              <p class="mt-1 text-sm text-ink-soft">{{ list.text }}</p>
              <ul class="mt-4 flex flex-col gap-3">
                @for (document of list.documents; track document.name) {
                  <li class="flex gap-3">
                    <br-icon name="description" class="text-ink-soft" />
                    <div class="min-w-0">
                      <b>{{ document.name | documentfilename }}</b>
                      <span class="block text-sm text-ink-soft">{{ detailOf(document) }}</span>
                    </div>
                  </li>
                } @empty {
                  @for (placeholder of [1, 2, 3]; track placeholder) {
                    <li><br-skeleton class="h-10" /></li>
                  }
                }
              </ul>
            </section>
          }
        </div>
      }
    </v-onboarding-sheet>
  `,
})
export class OnboardingWelcomeComponent {
  readonly onContinue = output<void>();

  readonly genericCompanyDocuments =
    'This information is needed to help us verify your company registration for you to use the Lumra platform.';
  readonly genericShareholderDocuments =
    "This information is needed to help us verify your shareholder's identity for you to use the Lumra platform.";

  /**
   * The business type serves as both label and value, so the value the select writes back can go
   * straight to `isLimitedCompany`.
   */
  protected readonly companyTypes = BUSINESS_TYPE.map((name) => ({ name, value: name }));
  /**
   * Bound both ways to the select, so a choice made there recalculates the document filter and the
   * second title.
   */
  protected readonly defaultCompanyType = signal(EBusinessEntityType.PUBLIC_LIMITED_COMPANY);
  /**
   * An empty string means that there is no problem; other text makes the template show the failure
   * instead of the lists.
   */
  protected readonly problem = signal('');

  private readonly onboarding = inject(OnboardingService);
  private readonly companyId = inject(Store).selectSignal(getCompanyId);
  /**
   * Holds the documents for all company types, as the filter below must be able to bring back
   * those it left out earlier.
   */
  private readonly companyDocuments = signal<readonly DocumentRequirement[]>([]);
  private readonly shareholderDocuments = signal<readonly DocumentRequirement[]>([]);
  /**
   * Shared by the filter and the title of the second list, so that the two can't disagree about
   * the kind of business.
   */
  private readonly isLimited = computed(() => isLimitedCompany(this.defaultCompanyType()));
  private readonly filteredCompanyDocuments = computed(() => {
    const { LIMITED_COMPANY, SOLE_TRADER } = EBusinessDocumentCompanyType;
    const selectedType = this.isLimited() ? LIMITED_COMPANY : SOLE_TRADER;
    // A document without a company type applies to every business. For a limited company, one
    // marked `SOLE_TRADER` is left out, while an unmarked one stays.
    return this.companyDocuments().filter(({ companyType }) => !companyType || companyType === selectedType);
  });
  /**
   * The choice of business filters the first list but changes just the title of the second. The
   * template tracks lists by title, so switching between "Shareholder" and "Business owner"
   * renders that section anew.
   */
  protected readonly lists = computed(() => [
    { title: '1. Company documents', text: this.genericCompanyDocuments, documents: this.filteredCompanyDocuments() },
    {
      title: `2. ${this.isLimited() ? 'Shareholder' : 'Business owner'} documents`,
      text: this.genericShareholderDocuments,
      documents: this.shareholderDocuments(),
    },
  ]);

  constructor() {
    // A constructor can't wait for the result. Failures of the request are caught inside the
    // method, so they end up in `problem` and not as an unhandled rejection.
    void this.loadDefaultDocuments();
  }

  protected async loadDefaultDocuments(): Promise<void> {
    // Cleared first, so that a retry replaces the message with the lists, or with placeholders if
    // nothing has been loaded yet.
    this.problem.set('');
    try {
      // The company id is read on each call, so a retry uses the one in the store at that moment.
      const query = { companyId: this.companyId()!, showDefault: true };
      // Takes the first value and unsubscribes. If the request completes without a value, the
      // promise rejects and the failure is shown like others.
      const documents = await firstValueFrom(this.onboarding.getOnboardingDocuments(query));
      const { company, shareholders } = getTranslatedLocalisedDocs({ documents }).localisedDocuments;
      this.companyDocuments.set(company.documents);
      // The same requirements are shown for shareholders in general, taken from the first entry.
      this.shareholderDocuments.set(shareholders[0].documents);
    } catch (failure) {
      this.problem.set(messageOf(failure));
    }
  }

  /** For a category of documents, gives examples. */
  protected detailOf({ description, recommendations }: DocumentRequirement): string {
    // Without recommendations the document is a specific one, and its own description is used, or
    // an empty line if it has none.
    if (!recommendations.length) return description ?? '';
    // Lower case comes before the filter, so that "Others" is dropped too, and the names fit
    // within a sentence.
    const names = recommendations.map(({ name }) => name.toLowerCase()).filter((name) => name !== 'others');
    // "Passport", "Driving licence" and "Others" become "Such as a passport or driving licence".
    return `Such as a ${new Intl.ListFormat('en-GB', { type: 'disjunction' }).format(names)}`;
  }
}

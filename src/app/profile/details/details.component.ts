/*
 * Shows a company's key facts from the user in the store, and below them its onboarding progress.
 * The facts don't wait for the onboarding record, whose loading, failure or absence only affects
 * the lower part. The progress component learns through hasPage which sections can be opened and
 * reports the chosen one to goToPath. Both look it up in sectionPages, so a new page needs an
 * entry there as well as a route.
 */
import { Component, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';

import { FormatDayPipe } from '@app/core/format/format-date.pipe';
import { TitleService } from '@app/core/pages/title.service';
import { ClientOnboardingProgressComponent } from '@app/domain/onboarding/onboarding-progress/client-onboarding-progress.component';
import { EOnboardingState } from '@app/domain/onboarding/onboarding.record';
import { getOnboardingProgressForDetails } from '@app/domain/onboarding/onboarding.v4.selector';
import { ProfileNotificationsComponent } from '@app/domain/onboarding/profile-notifications/profile-notifications.component';
import { BrioAvatarComponent } from '@brio/avatar.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { CompanyDetails, noRecordTexts } from './company.details';

/** Sections that have their own page. */
const sectionPages: Partial<Record<EOnboardingState, string>> = {
  [EOnboardingState.COMPANY_DOCUMENTS]: 'business-documents',
  [EOnboardingState.SHAREHOLDER_INFORMATION]: 'shareholder-information',
  [EOnboardingState.RISK_ASSESSMENT]: 'business-questionnaire',
  [EOnboardingState.BUSINESS_QUESTIONNAIRE]: 'business-questionnaire',
};

/** A company's details, and how complete they are. */
@Component({
  selector: 'v-details',
  imports: [
    FormatDayPipe,
    BrioAvatarComponent,
    BrioButtonComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    ClientOnboardingProgressComponent,
    ProfileNotificationsComponent,
  ],
  host: { class: 'block flex-1 px-gutter py-6 md:min-h-0 md:overflow-y-auto' },
  template: `
    @let company = details.user()?.company;
    <v-profile-notifications class="mb-5 block empty:hidden" />
    <div class="flex flex-wrap items-center gap-4">
      <br-avatar size="lg" variant="square" [avatars]="setAvatars()" />
      <div class="mr-auto min-w-0">
        <h2 class="truncate text-xl font-black">{{ company?.companyName }}</h2>
        <p class="text-ink-soft">{{ company?.reference }}</p>
      </div>
      <br-button variant="secondary" icon="support_agent" label="Get help" (onClick)="details.getHelp()" />
    </div>
    <dl class="mt-6 grid gap-x-10 gap-y-4 border-t border-line py-6 sm:grid-cols-2 lg:grid-cols-4">
      @for (fact of facts(); track fact.name) {
        <div>
          <dt class="text-sm text-ink-soft">{{ fact.name }}</dt>
          <dd class="wrap-anywhere">{{ fact.value || '-' }}</dd>
        </div>
      }
      <div>
        <dt class="text-sm text-ink-soft">Founded</dt>
        <dd>{{ company?.incorporationDate | formatDay }}</dd>
      </div>
    </dl>
    <h2 class="mb-4 text-lg font-black">What we know about your business</h2>
    @if (details.isLoading()) {
      <br-skeleton class="h-24" />
    } @else if (details.hasFailed()) {
      <br-state kind="failed" heading="Your company's details did not load" (action)="details.load()" />
    } @else if (details.hasNoRecord()) {
      <br-state icon="domain" [heading]="noRecordTexts.heading" [text]="noRecordTexts.text" />
    } @else {
      <v-client-onboarding-progress
        [onboardingProgress]="progress()"
        [isOpen]="hasPage"
        (routeToState)="goToPath($event)"
      />
    }
  `,
})
export class DetailsComponent {
  /**
   * The argument requests the record again on each visit, even if the store has one, so that the
   * progress is up to date. The earlier record stays visible meanwhile.
   */
  protected readonly details = new CompanyDetails(true);
  protected readonly progress = inject(Store).selectSignal(getOnboardingProgressForDetails);
  protected readonly noRecordTexts = noRecordTexts;
  private readonly router = inject(Router);

  /**
   * The first word of the name is the only entry: 'North Sea Trading' gives ['North']. Without a
   * name, the string is a single space, which splits into two empty strings, so the avatar gets
   * [''] and not undefined.
   */
  protected readonly setAvatars = computed(() => [`${this.details.user()?.company?.companyName ?? ''} `.split(' ')[0]]);
  /**
   * Until the user is known the values are undefined, and the template prints a dash beside each
   * name. The names are also the track keys of the loop, so they must stay unique.
   */
  protected readonly facts = computed(() => {
    const company = this.details.user()?.company;
    return [
      { name: 'Company number', value: company?.companyNumber },
      { name: 'Country', value: company?.country },
      { name: 'Legal form', value: company?.companyType },
      { name: 'Activity', value: company?.companyCategory },
      { name: 'Website', value: company?.companyWebsite },
      { name: 'Email address', value: company?.email },
      { name: 'Employees', value: company?.companyNumberOfEmployees },
    ];
  });

  constructor() {
    // This page doesn't use DetailsSectionComponent, which sets the dashboard header for the other
    // sections, so it does that itself.
    const titles = inject(TitleService);
    titles.set('Company Details');
    titles.setDashboardHeader('Company Details');
  }

  /**
   * An arrow function in a field, because the template hands it to the progress component as a
   * value. A state that is not in sectionPages gives false.
   */
  protected readonly hasPage = (state: EOnboardingState) => !!sectionPages[state];

  /**
   * Expects a state for which hasPage is true, as a missing entry would put the word 'undefined'
   * in the path. RISK_ASSESSMENT and BUSINESS_QUESTIONNAIRE both lead to
   * /profile/details/business-questionnaire.
   */
  protected goToPath(state: EOnboardingState): void {
    void this.router.navigateByUrl(`/profile/details/${sectionPages[state]}`);
  }
}

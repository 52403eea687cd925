/*
 * Shows an operator the facts of the selected company, a badge for its standing and, where
 * allowed, a button to raise a case. Two store selections feed it: the applicant supplies the
 * company details, and the active user supplies the activity dates, the lockout status and the
 * case reference. Computed signals join them, so either may arrive first. Nothing is drawn until
 * there is an applicant.
 */
import { Component, computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { OnboardingStatusDirective } from '@app/domain/onboarding/onboarding.status.directive';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { Company } from '@app/core/session/company';
import { accessStopOf } from '@app/domain/onboarding/client.access';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { getActiveUserObject } from '@app/domain/people/clients.state';
import { getApplicantData } from '@app/domain/people/applicant.selector';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCardComponent } from '@brio/card.component';

/** The company under review by an operator. */
@Component({
  selector: 'v-company-profile',
  imports: [BrioButtonComponent, BrioCardComponent, EnumFormatterPipe, FormatDatePipe, OnboardingStatusDirective],
  host: { class: 'block' },
  template: `
    @if (applicantWithActivity(); as applicant) {
      <br-card heading="Company">
        @if (accessStop() === 'unverified') {
          <span cardTools class="br-badge br-badge-error">No longer verified</span>
        } @else if (!isLockedOut()) {
          <span cardTools onboardingStatus [status]="applicant.status"></span>
        }
        <dl class="flex max-w-100 flex-col gap-2 text-control">
          @for (
            fact of [
              ['Country', applicant.company?.country],
              ['Registration number', applicant.company?.identificationNumber],
              ['Legal form', applicant.company?.type | enumFormatter],
              ['Website', applicant.company?.website],
              ['Last login', applicant.lastLoginAt | formatDate],
              ['Last activity', applicant.lastActivityAt | formatDate],
            ];
            track fact[0]
          ) {
            <!-- Long values get a line of their own. -->
            <div class="flex flex-wrap justify-between gap-x-4">
              <dt class="text-ink-soft">{{ fact[0] }}</dt>
              <dd class="ml-auto text-right wrap-anywhere">{{ fact[1] || '-' }}</dd>
            </div>
          }
        </dl>
        @if (canRaiseCases && reference(); as reference) {
          <br-button
            class="mt-5"
            variant="secondary"
            icon="support_agent"
            label="Raise a case"
            (onClick)="createCase(reference)"
          />
        }
      </br-card>
    }
  `,
})
export class CompanyProfileComponent {
  private readonly store = inject(Store);
  private readonly panels = inject(SharedPanels);
  /**
   * Checked once, when the component is created, so a later change of permissions does not show or
   * hide the button in an open panel.
   */
  protected readonly canRaiseCases = inject(AppDataService).checkIfPermissionExist(CorePermission.workOnCases);
  private readonly user = this.store.selectSignal(getActiveUserObject);
  private readonly applicant = this.store.selectSignal(getApplicantData);

  protected readonly applicantWithActivity = computed(() => {
    // The empty object keeps the destructuring from throwing while there is no user or profile;
    // both dates are then undefined.
    const { lastLoginAt, lastActivityAt } = this.user()?.profile ?? {};
    const applicant = this.applicant();
    // The dates come after the spread, so they replace fields of the same name on the applicant,
    // even when the profile has no value for them.
    return applicant && { ...applicant, lastLoginAt, lastActivityAt };
  });
  /** A company that was approved may have lost access since. */
  protected readonly accessStop = computed(() => {
    // Without a company there is no stop to report. A missing applicant is passed as an empty
    // object, so the check can run before the applicant is loaded. The template tests for
    // 'unverified' before it looks at isLockedOut, so that badge wins when both hold, and a
    // different stop falls through to the lockout test.
    const company = this.user()?.company;
    return company && accessStopOf(company, this.applicant() ?? {});
  });
  /** Whether the company is locked out, which the panel shows beside its name. */
  protected readonly isLockedOut = computed(() => !!Company.lockoutReason(this.user()?.company?.status));
  /**
   * Undefined until the profile is there, which keeps the case button hidden even from operators
   * who have the permission.
   */
  protected readonly reference = computed(() => this.user()?.profile?.reference);

  /**
   * Opens the panel by name, so the string has to match one that SharedPanels knows, and
   * againstReference has to match an input of that panel.
   */
  createCase(reference: string): void {
    this.panels.open('CreateTicketComponent', { inputs: { againstReference: reference } });
  }
}

import { Component, computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { OnboardingStatusDirective } from '@app/domain/onboarding/onboarding.status.directive';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { getActiveUserObject } from '@app/domain/people/clients.state';
import { getApplicantData } from '@app/domain/people/applicant.selector';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCardComponent } from '@brio/card.component';

/** The company that an operator reviews. */
@Component({
  selector: 'v-company-profile',
  imports: [BrioButtonComponent, BrioCardComponent, EnumFormatterPipe, FormatDatePipe, OnboardingStatusDirective],
  host: { class: 'block' },
  template: `
    @if (combined(); as applicant) {
      <br-card [heading]="applicant.company?.name || 'Company'">
        <span cardTools onboardingStatus [status]="applicant.status"></span>
        <dl class="grid grid-cols-[auto_1fr] gap-x-6 gap-y-2 text-control">
          <dt class="text-ink-soft">Country</dt>
          <dd>{{ applicant.company?.country || '-' }}</dd>
          <dt class="text-ink-soft">Registration number</dt>
          <dd>{{ applicant.company?.identificationNumber || '-' }}</dd>
          <dt class="text-ink-soft">Legal form</dt>
          <dd>{{ (applicant.company?.type | enumFormatter) || '-' }}</dd>
          <dt class="text-ink-soft">Website</dt>
          <dd class="wrap-anywhere">{{ applicant.company?.website || '-' }}</dd>
          <dt class="text-ink-soft">Last login</dt>
          <dd>{{ applicant.lastLoginAt | formatDate }}</dd>
          <dt class="text-ink-soft">Last activity</dt>
          <dd>{{ applicant.lastActivityAt | formatDate }}</dd>
        </dl>
        @if (mayRaiseCases && reference(); as reference) {
          <br-button
            class="mt-5"
            variant="secondary"
            icon="support_agent"
            label="Create case"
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
  protected readonly mayRaiseCases = inject(AppDataService).checkIfPermissionExist(CorePermission.workOnCases);
  private readonly user = this.store.selectSignal(getActiveUserObject);
  private readonly applicant = this.store.selectSignal(getApplicantData);

  protected readonly combined = computed(() => {
    const { lastLoginAt, lastActivityAt } = this.user()?.profile ?? {};
    const applicant = this.applicant();
    return applicant && { ...applicant, lastLoginAt, lastActivityAt };
  });
  protected readonly reference = computed(() => this.user()?.profile?.reference);

  createCase(reference: string): void {
    this.panels.open('CreateTicketComponent', { inputs: { againstReference: reference } });
  }
}

/*
 * Lays out the whole review of a company on one page: the overview, the checks with their badges,
 * the documents, the status and the audit log. The applicant and the user come in as inputs and
 * are passed down to the sections that need them, while the badges and summaries are derived from
 * them and from the store. The overview's refresh event is passed on to the host, as this
 * component loads no record itself. Its one side effect is looking for partner leads when the user
 * changes.
 */
import { Component, computed, effect, inject, input, output, untracked } from '@angular/core';
import { Store } from '@ngrx/store';

import { checkIfAllCompanyDocumentsApproved } from '@app/domain/documents/documents.selector';
import type { UserRecord } from '@app/core/session/user.record';
import type { OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { BrioCardComponent } from '@brio/card.component';
import { AuditLogComponent } from './audit/audit-log.component';
import { CheckRowComponent } from './check-row.component';
import { CompanyCheckComponent } from './company-check/company-check.component';
import { CompanyDocumentsComponent } from './company-check/company-documents.component';
import { PartnerLeads } from './company-check/partner.leads';
import { OverviewComponent } from './overview/overview.component';
import { QuestionsComponent } from './overview/questions.component';
import { CompanyRiskComponent } from './risk/company-risk.component';
import { getPercentage } from './risk/risk.breakdown';
import { StatusComponent } from './status/status.component';
import { UboCheckComponent } from './ubo-check/ubo-check.component';

/** The review of a company's onboarding: what is still open, then everything that it's based on. */
@Component({
  selector: 'v-user-details-onboarding',
  imports: [
    AuditLogComponent,
    BrioCardComponent,
    CheckRowComponent,
    CompanyCheckComponent,
    CompanyDocumentsComponent,
    CompanyRiskComponent,
    EnumFormatterPipe,
    OverviewComponent,
    QuestionsComponent,
    StatusComponent,
    UboCheckComponent,
  ],
  host: { class: '@container flex flex-col gap-5 text-control' },
  template: `
    @let company = applicant().company;
    <app-overview (refreshEvent)="refreshEvent.emit()" />
    <br-card flush heading="Checks">
      @if (company?.riskInfo; as risk) {
        <span cardTools class="text-sm text-ink-soft">
          Risk score <b class="text-ink">{{ getPercentage(risk.finalRiskScore) }}</b> of 100
        </span>
      }
      <app-check-row
        heading="Company check"
        [text]="
          'Identity, addresses and screening, ' + (areDocumentsApproved() ? 'documents approved' : 'documents open')
        "
        [badge]="company?.isCompanyDetailsApproved ? 'Approved' : 'Open'"
        [kind]="company?.isCompanyDetailsApproved ? 'success' : 'warning'"
      >
        <app-company-check [user]="user()" [applicant]="applicant()" />
      </app-check-row>
      <app-check-row
        heading="UBO check"
        [text]="ownersText()"
        [badge]="applicant().isUBOCheck ? 'Approved' : 'Open'"
        [kind]="applicant().isUBOCheck ? 'success' : 'warning'"
      >
        <app-ubo-check [user]="user()" [applicant]="applicant()" />
      </app-check-row>
      <app-check-row
        heading="Risk"
        text="Scores of the company and its owners"
        [badge]="(risk() | enumFormatter) || 'Not scored'"
        [kind]="riskKind()"
      >
        <app-company-risk [applicant]="applicant()" />
      </app-check-row>
      <app-check-row heading="Questionnaire" text="The client’s answers" badge="For information">
        <app-questions [user]="user()" />
      </app-check-row>
    </br-card>
    <app-company-documents [applicant]="applicant()" />
    <app-status [applicant]="applicant()" />
    <app-audit-log [user]="user()" />
  `,
})
export class UserDetailsOnboardingComponent {
  readonly user = input.required<UserRecord>();
  readonly applicant = input.required<OnboardingRecord>();
  readonly refreshEvent = output<void>();

  private readonly partnerLeads = inject(PartnerLeads);
  /**
   * The selector comes from a factory, which is called once here, and the signal then follows the
   * store.
   */
  protected readonly areDocumentsApproved = inject(Store).selectSignal(checkIfAllCompanyDocumentsApproved());
  /**
   * Exposed as a member so that the template can format the risk score.
   */
  protected readonly getPercentage = getPercentage;
  /**
   * Counts approvals owner by owner, whereas the badge beside this text shows the record's own
   * isUBOCheck. The two can therefore differ.
   */
  protected readonly ownersText = computed(() => {
    const owners = this.applicant().shareholders ?? [];
    if (!owners.length) return 'No owners yet';
    // Two approved owners out of three give "2 of 3 owners approved". An owner whose approval is
    // missing counts as not approved.
    return `${owners.filter(({ isUBOApproved }) => isUBOApproved).length} of ${owners.length} owners approved`;
  });
  /**
   * The final risk takes precedence over the computed one, which is used only while the final one
   * is null or undefined. Without risk info the result is undefined.
   */
  protected readonly risk = computed(() => {
    const { finalRisk, computedRisk } = this.applicant().company?.riskInfo ?? {};
    return finalRisk ?? computedRisk;
  });
  protected readonly riskKind = computed(() => {
    // Declared as const to keep the kinds as literal types; otherwise they would widen to string.
    const badgeKinds = { LOW: 'success', MEDIUM: 'warning', HIGH: 'error', OUT_OF_RISK_APPETITE: 'dark' } as const;
    // A company without a risk gets the neutral kind, so nothing is looked up under undefined.
    return this.risk() ? badgeKinds[this.risk()!] : 'light';
  });

  constructor() {
    // Required inputs aren't set yet while the constructor runs, and reading one there would
    // throw. The effect runs later, and again whenever the user changes.
    effect(() => {
      // This is the company of the user, not the one of the applicant that the template shows.
      const company = this.user().company;
      // Signals that the check reads synchronously would otherwise become dependencies of this
      // effect and start the check again when they change. The promise isn't awaited, so rendering
      // doesn't wait for it.
      if (company) untracked(() => void this.partnerLeads.checkForPartnerLeads(company));
    });
  }
}

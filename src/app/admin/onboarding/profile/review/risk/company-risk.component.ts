/*
 * Shows the risk breakdown of a company and lets an operator recalculate it or set the final risk.
 * A calculation is kept in lastCalculation with the record versions it belongs to, state picks
 * between it and the record, and finalAdminRisk starts from state but can be overwritten by the
 * operator. Edit mode freezes state, so that a reload in the meantime doesn't replace the choice.
 * Saving first checks that the stored final risk is still the one shown, then drops the
 * calculation and leaves edit mode.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { isSameId } from '@app/core/lists/by.id';
import { LoaderService } from '@app/core/notices/loader.service';
import { errorReporter } from '@app/core/notices/error.reporter';
import { ToasterService } from '@app/core/notices/toaster.service';
import { isResponseLost, messageOf } from '@app/core/requests/failure';
import { ERiskTypeV4 } from '@app/core/session/company';
import type { CalculatedRisk } from '@app/domain/onboarding/onboarding.checks';
import { DoughnutChartComponent } from '@app/domain/onboarding/onboarding-progress/doughnut-chart.component';
import type { OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioSelectComponent } from '@brio/select.component';
import { Unsaved } from '@brio/unsaved';
import { CompanyUnderReview, canChangeCompany } from '../company.under.review';
import { ownerName } from '../ubo-check/owner.name';
import { ObjectTreeComponent } from '../widgets/object-tree.component';
import { type RiskState, companyRisks, getPercentage, riskOf, uboRisk } from './risk.breakdown';

const enumFormatter = new EnumFormatterPipe();
const textColors: Readonly<Record<string, string>> = {
  LOW: 'low-risk-text-color',
  MEDIUM: 'medium-risk-text-color',
  HIGH: 'high-risk-text-color',
  OUT_OF_RISK_APPETITE: 'oora-risk-text-color',
};

/** The computed risk of the company and its owners, and the final risk set by an operator. */
@Component({
  selector: 'app-company-risk',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioSelectComponent,
    DoughnutChartComponent,
    EnumFormatterPipe,
    ObjectTreeComponent,
  ],
  host: { class: 'flex flex-col gap-6' },
  styles: `
    .low-risk-text-color {
      color: var(--color-success);
    }
    .medium-risk-text-color {
      color: var(--color-warning);
    }
    .high-risk-text-color {
      color: var(--color-error);
    }
    .oora-risk-text-color {
      color: var(--color-ink);
    }
  `,
  templateUrl: './company-risk.component.html',
})
export class CompanyRiskComponent {
  readonly applicant = input.required<OnboardingRecord>();

  private readonly onboarding = inject(OnboardingService);
  private readonly review = inject(CompanyUnderReview);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly reportError = errorReporter();
  protected readonly canChange = canChangeCompany();
  protected readonly riskLevels = Object.values(ERiskTypeV4).map((value) => ({
    name: enumFormatter.transform(value),
    value,
  }));
  protected readonly legacyRiskInfoText = 'The data and scores shown are legacy data';
  protected readonly companyRisks = companyRisks;
  protected readonly uboRisk = uboRisk;
  protected readonly getPercentage = getPercentage;
  protected readonly calculating = signal(false);
  protected readonly saving = signal(false);
  /**
   * While this is true, state keeps its last value and the choice in finalAdminRisk can count as
   * unsaved.
   */
  protected readonly companyRiskEdit = signal(false);
  /** The latest calculation, and the versions of the record that it applies to. */
  private readonly lastCalculation = signal<{ result: CalculatedRisk; records: (OnboardingRecord | null)[] } | null>(
    null,
  );

  /** Doesn't change while the final risk is being edited. */
  protected readonly state = linkedSignal<
    { record: OnboardingRecord; isEditing: boolean; result?: CalculatedRisk },
    RiskState
  >({
    source: computed(() => {
      // Versions are matched by object identity. A record that was loaded in some other way isn't
      // in the list, so the old result no longer applies and the risk comes from the record again.
      const [record, lastCalculation] = [this.applicant(), this.lastCalculation()];
      const result = lastCalculation?.records.includes(record) ? lastCalculation.result : undefined;
      return { record, result, isEditing: this.companyRiskEdit() };
    }),
    // Returning the previous object itself matters: finalAdminRisk sees no change and keeps the
    // operator's choice. On the first run there is no previous value, so the risk is worked out
    // even in edit mode.
    computation: ({ record, result, isEditing }, previous) =>
      isEditing && previous ? previous.value : riskOf(record, result),
  });
  /**
   * Writable, but set back to the risk in state whenever state yields a new object.
   */
  protected readonly finalAdminRisk = linkedSignal(() => this.state().finalAdminRisk ?? null);

  protected readonly owners = computed(() =>
    this.state().shareholders.map(({ shareholderId, riskInfo = {} }) => ({
      id: shareholderId,
      name: this.getNameOfUBO(shareholderId),
      riskInfo,
    })),
  );

  constructor() {
    // Both sides use null for a missing risk, so opening edit mode on a company without a final
    // risk doesn't count as a change by itself.
    Unsaved.register(
      () => this.companyRiskEdit() && this.finalAdminRisk() !== (this.applicant().company?.riskInfo?.finalRisk ?? null),
    );
  }

  /**
   * Ids are compared with isSameId because they may be numbers or strings. An owner who isn't in
   * the record gets an empty name.
   */
  getNameOfUBO(id: number | string): string {
    const owner = this.applicant().shareholders?.find((shareholder) => isSameId(shareholder.id, id));
    return owner ? ownerName(owner) : '';
  }

  getTextColorByRisk(risk?: string | null): string {
    return textColors[risk ?? ''] ?? '';
  }

  /**
   * Numbers are taken as scores and converted to percent without a sign: 300 gives "50", true
   * gives "Yes" and undefined gives "-". Booleans and numbers are handled first because the
   * formatter is for text.
   */
  protected scoreText(value: number | string | boolean | undefined): string {
    if (typeof value === 'boolean') return value ? 'Yes' : 'No';
    if (typeof value === 'number') return `${getPercentage(value)}`;
    return typeof value === 'string' ? enumFormatter.transform(value) : '-';
  }

  async calculateRisk(): Promise<void> {
    // A second click during a calculation is ignored, which also keeps the busy calls of the
    // loader in pairs.
    if (this.calculating()) return;
    const { companyId } = this.applicant();
    this.calculating.set(true);
    this.loader.setBusy();
    try {
      const result = await this.onboarding.calculateRiskV4(companyId);
      // The operator may have opened another company while waiting. Its applicant must not be
      // paired with this result, so the result is dropped; the finally block still runs.
      if (!this.review.isOpen(companyId)) return;
      // Tied to the current record before the reload, so the new breakdown shows at once and
      // remains if the reload fails.
      this.lastCalculation.set({ result, records: [this.applicant()] });
      await this.refreshCompanyData(companyId);
    } catch (failure) {
      this.toaster.error(reasonOf(failure));
    } finally {
      this.calculating.set(false);
      this.loader.unsetBusy();
    }
  }

  handleEditMode(): void {
    this.companyRiskEdit.set(true);
  }

  cancelRiskEdit(): void {
    this.companyRiskEdit.set(false);
    // Goes back to the final risk in the record, or to null if it has none, which discards the
    // choice.
    this.finalAdminRisk.set(this.applicant().company?.riskInfo?.finalRisk ?? null);
  }

  async updateFinalRisk(): Promise<void> {
    const finalRisk = this.finalAdminRisk();
    // Without a choice this is set to true and nothing is sent. Edit mode stays on, since the
    // return comes before the try block.
    this.isSubmitted.set(!finalRisk);
    if (!finalRisk || this.saving()) return;
    // Kept from before the first await, so that the check, the save and the name in an error
    // message all refer to the company the operator decided on, even if another one is opened
    // meanwhile.
    const shown = this.applicant();
    this.saving.set(true);
    this.loader.setBusy();
    try {
      // Only the stored final risk is listed as a dependency. The save needs the id returned here,
      // so a failed check skips it.
      const id = await this.review.ensureUnchanged(shown.companyId, {
        shown,
        selectPart: (record) => record,
        dependsOn: ({ company }) => [company?.riskInfo?.finalRisk],
      });
      await this.review.save(id, () => this.onboarding.updateCompanyFinalRiskStatus(id, finalRisk));
      // riskOf prefers a calculation to the record, so one that was kept could hide the final risk
      // just saved.
      this.lastCalculation.set(null);
    } catch (failure) {
      this.finalAdminRisk.set(this.applicant().company?.riskInfo?.finalRisk ?? null);
      const isShown = this.review.isOpen(shown.companyId);
      this.reportError(messageOf(failure), shown.company?.name ?? 'Client', (text) => this.error.set(text), isShown);
    } finally {
      this.saving.set(false);
      this.companyRiskEdit.set(false);
      this.loader.unsetBusy();
    }
  }

  protected readonly isSubmitted = signal(false);
  /** Why the last choice wasn't saved. */
  protected readonly error = signal('');

  /** Reloads the record, and keeps the calculated breakdown for the new version. */
  private async refreshCompanyData(companyId: number): Promise<void> {
    // The new version is added to the list rather than replacing the old one, so the breakdown
    // stays visible whichever of the two the applicant input holds. If the calculation was cleared
    // in the meantime, it stays null.
    await this.review.save(companyId, () => this.onboarding.getCompanyV4(companyId));
    this.lastCalculation.update(
      (calculation) => calculation && { ...calculation, records: [...calculation.records, this.review.record()] },
    );
  }
}

/** The risk calculation may report its errors in `err`. */
function reasonOf(failure: unknown): string {
  // A lost response is passed on whole so that messageOf can recognize it. Otherwise the failure
  // is rebuilt with its details under `error`: { err: 'X' } becomes { error: 'X' }, and an
  // existing `error` takes precedence. A null failure is read as an empty object.
  const { err } = (failure ?? {}) as { err?: unknown };
  return messageOf(isResponseLost(failure) ? failure : { error: (failure as { error?: unknown })?.error ?? err });
}

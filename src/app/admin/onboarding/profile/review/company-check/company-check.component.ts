/*
 * Lets an operator correct a company's identity and addresses, record decisions on it, and run or
 * view its AML and fraud checks. Each decision is a `savedValue` that pairs reading from the
 * record with saving through `review` or `approval`. The four methods for running and viewing
 * checks all go through `check`, which allows one at a time and shows the result as a tree. New
 * results are also merged into the record under review.
 */
import { Component, computed, inject, input, signal } from '@angular/core';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { FormatDayPipe } from '@app/core/format/format-date.pipe';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import type { Address } from '@app/core/session/address';
import type { UserRecord } from '@app/core/session/user.record';
import {
  type AmlMatches,
  type Checks,
  ECompanyCheckType,
  EOnboardingAMLStatusV4,
  type FraudDecision,
} from '@app/domain/onboarding/onboarding.checks';
import type { OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { BrioButtonComponent } from '@brio/button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioSwitchComponent } from '@brio/switch.component';
import { ScreeningComponent } from '../screening.component';
import { declaredCompany } from '../reviewed.values';
import { CompanyUnderReview, canChangeCompany } from '../company.under.review';
import { CompanyApproval } from '../documents/company.approval';
import { savedValue } from '../saved.value';
import { objectTreeOpener } from '../widgets/object.tree.opener';
import { addressHeading } from './address.heading';

const { AML, FRAUD } = ECompanyCheckType;

/** The check of the company itself: its identity, addresses and screening results. */
@Component({
  selector: 'app-company-check',
  imports: [FormatDayPipe, BrioButtonComponent, BrioSwitchComponent, EnumFormatterPipe, ScreeningComponent],
  host: { class: 'flex flex-col gap-6' },
  templateUrl: './company-check.component.html',
})
export class CompanyCheckComponent {
  /** The client's user record. */
  readonly user = input.required<UserRecord>();
  readonly applicant = input.required<OnboardingRecord>();

  private readonly onboarding = inject(OnboardingService);
  private readonly review = inject(CompanyUnderReview);
  private readonly approval = inject(CompanyApproval);
  private readonly panels = inject(PanelService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly showObjectTreeModal = objectTreeOpener();
  protected readonly canChange = canChangeCompany();
  /**
   * The empty object spares the readers of this signal a check for a record without a company.
   */
  protected readonly company = computed(() => this.applicant().company ?? {});
  /**
   * The check being loaded, or `null` if there is none. `check` uses it as a lock.
   */
  protected readonly runningCheck = signal<ECompanyCheckType | null>(null);
  protected readonly addressHeading = addressHeading;

  /**
   * The first function reads the value from the record, the second saves a new one for the company
   * ID it's given. Only the status is sent, without the rest of the AML check.
   */
  protected readonly amlStatus = savedValue(
    ({ company }) => company?.amlCheck?.status as EOnboardingAMLStatusV4 | undefined,
    (status, companyId) =>
      this.review.save(companyId, () => this.onboarding.updateCompanyDetails(companyId, { amlCheck: { status } })),
  );
  /**
   * Each flag is saved on its own, so changing one doesn't send the others. The names double as
   * keys of the record and have to keep its spelling.
   */
  protected readonly flags = {
    matchesPepEnrties: this.savedFlag('matchesPepEnrties'),
    matchesSanctionEntries: this.savedFlag('matchesSanctionEntries'),
    matchesAdverseMediaEntries: this.savedFlag('matchesAdverseMediaEntries'),
  };
  /**
   * The type includes `undefined` because a record may have no decision yet. This source and the
   * online data have separate requests, so each can be decided independently.
   */
  protected readonly nationalDBStatus = savedValue<FraudDecision | undefined>(
    ({ company }) => company?.fraudCheck?.nationalDBStatus,
    (status, companyId) =>
      this.review.save(companyId, () => this.onboarding.updateCompanyNationalFraudStatus(companyId, status!)),
  );
  protected readonly onlineDataStatus = savedValue<FraudDecision | undefined>(
    ({ company }) => company?.fraudCheck?.onlineDataStatus,
    (status, companyId) =>
      this.review.save(companyId, () => this.onboarding.updateCompanyOnlineFraudStatus(companyId, status!)),
  );
  /**
   * Also passes `declaredCompany`, the values that the approval is about: identity fields and
   * documents, without the screening results.
   */
  protected readonly companyCheck = savedValue(
    ({ company }) => !!company?.isCompanyDetailsApproved,
    (isApproved, companyId) => this.approval.setApproved(companyId, isApproved),
    declaredCompany,
  );
  /**
   * Reads the flag from the user record and not from the onboarding record, so the function
   * ignores its argument, and saving takes the user too.
   */
  protected readonly looksGood = savedValue(
    () => !!this.user().company?.isCompanyDetailsApproved,
    (isApproved) => this.approval.markLooksGood(this.user(), isApproved),
    declaredCompany,
  );

  protected addressText(address: Address): string {
    const { addressLine1, addressLine2, city, zipcode, country } = address;
    // Empty parts are dropped before joining, so no stray commas or spaces remain: "1 Main St"
    // without a second line, "10115", "Berlin" and "DE" give "1 Main St, 10115 Berlin, DE".
    return [addressLine1, addressLine2, [zipcode, city].filter(Boolean).join(' '), country].filter(Boolean).join(', ');
  }

  showBusinessIdentityEditModal(): void {
    // The panel gets plain values and not signals, which means the company as it is at the moment
    // of opening.
    const { companyId, company: companyDetails = {} } = this.applicant();
    this.panels.open(
      () => lazy(import('./edit-business-identity.component')).then((m) => m.EditBusinessIdentityComponent),
      { inputs: { companyId, companyDetails } },
    );
  }

  showBusinessAddressEditModal(): void {
    const { companyId, company: companyDetails = {} } = this.applicant();
    this.panels.open(
      () => lazy(import('./edit-business-address.component')).then((m) => m.EditBusinessAddressComponent),
      { inputs: { companyId, companyDetails } },
    );
  }

  runAMLCheck(): Promise<void> {
    // Running a check also updates the record under review, whereas `viewAMLDetails` only fetches
    // and shows results.
    return this.check(AML, async (companyId) => {
      const { amlCheck } = await this.onboarding.fetchAMLDetails(companyId);
      // Keeps the operators' decisions unless the response contains others.
      this.review.applyCompanyChanges(companyId, { amlCheck: { ...this.company().amlCheck, ...amlCheck } });
      // The dialog gets the response alone, not the merged check.
      return { amlCheck };
    });
  }

  runFraudCheck(): Promise<void> {
    return this.check(FRAUD, async (companyId) => {
      const { fraudCheck } = await this.onboarding.fetchFraudDetails(companyId);
      // Merges as for AML: a `nationalDBStatus` already in the record survives a response that
      // contains only results. The record is read after the request, so a decision saved in the
      // meantime is kept too.
      this.review.applyCompanyChanges(companyId, { fraudCheck: { ...this.company().fraudCheck, ...fraudCheck } });
      return { fraudCheck };
    });
  }

  viewAMLDetails(): Promise<void> {
    // Leaves the record as it is and requests only this type of check.
    return this.check(AML, (companyId) => this.onboarding.fetchCompanyChecks(companyId, [AML]));
  }

  viewFraudDetails(): Promise<void> {
    return this.check(FRAUD, (companyId) => this.onboarding.fetchCompanyChecks(companyId, [FRAUD]));
  }

  private async check(type: ECompanyCheckType, load: (companyId: number) => Promise<Checks>): Promise<void> {
    // Ignores a second click while a check is running. The lock is set before the first `await`,
    // so two quick clicks can't both get past this line.
    if (this.runningCheck()) return;
    // Fixed before the request, because `applicant` may change while it's running.
    const { companyId } = this.applicant();
    this.runningCheck.set(type);
    this.loader.setBusy();
    try {
      const { amlCheck, fraudCheck } = await load(companyId);
      // The operator may have moved on to another company, whose page must not show this result.
      if (!this.review.isOpen(companyId)) return;
      if (type === AML) this.showObjectTreeModal('AML Details', amlCheck?.result);
      else {
        // If the response has no fraud check, the dialog still opens, with both results undefined.
        const { nationalDBResult, onlineDataResult } = fraudCheck ?? {};
        this.showObjectTreeModal('Fraud Details', { nationalDBResult, onlineDataResult });
      }
    } catch (failure) {
      // Failed requests end here as a message, so the callers' promises don't reject because of
      // them.
      this.toaster.error(messageOf(failure));
    } finally {
      // Runs after the early return above as well. If it were skipped, the lock would block all
      // further checks.
      this.runningCheck.set(null);
      this.loader.unsetBusy();
    }
  }

  /**
   * A flag missing from the record reads as `false`. `name` serves both for reading and for
   * telling the request which flag to update.
   */
  private savedFlag(name: keyof AmlMatches) {
    return savedValue(
      ({ company }) => !!company?.amlCheck?.[name],
      (value, companyId) =>
        this.review.save(companyId, () => this.onboarding.updateCompanyAMLFlag(companyId, name, value)),
    );
  }
}

/*
 * Shows and changes the review status of one company, with a separate save for each control. Every
 * control is a saved value built from a function that reads it from the applicant's record and one
 * that sends it to the server, some with a third that names the data the decision rests on.
 * Statuses and the owner check are written into the shared review after the request, while flags
 * on the company go through the review's own save. Becoming an individual's profile runs through
 * the rejection flow, and archiving through a confirmation and a check that the record is
 * unchanged.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { inTurn } from '@app/core/requests/in.turn';
import { Company, EClientStatus } from '@app/core/session/company';
import { individualProfileRejectReason } from '@app/domain/onboarding/onboarding.data';
import {
  EOnboardingAMStatus,
  EOnboardingCMStatus,
  EOnboardingStatusV4,
  type OnboardingCompany,
  type OnboardingRecord,
} from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { getActiveUserObject } from '@app/domain/people/clients.state';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCardComponent } from '@brio/card.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { actionDetailsFor } from '../../../../clients/action.details';
import { declaredCompany, declaredOwners } from '../reviewed.values';
import { CompanyUnderReview, canChangeCompany } from '../company.under.review';
import { type SavedValue, savedValue } from '../saved.value';
import { platformAccess } from './platform.access';

export enum EOnboardingProfileTypeV4 {
  BUSINESS = 'BUSINESS',
  INDIVIDUAL = 'INDIVIDUAL',
}
const { BUSINESS, INDIVIDUAL } = EOnboardingProfileTypeV4;
const { APPROVED, REJECTED, IN_PROGRESS } = EOnboardingStatusV4;

const enumFormatter = new EnumFormatterPipe();
/**
 * Turns an enum into options for a select: BUSINESS becomes an option with the value 'BUSINESS'
 * and the formatter's text as its name.
 */
const optionsOf = (values: object) =>
  Object.values(values).map((value: string) => ({ name: enumFormatter.transform(value), value }));

/** The company's status in the review. Each control saves on its own. */
@Component({
  selector: 'app-status',
  imports: [BrioButtonComponent, BrioCardComponent, BrioSelectComponent, BrioSwitchComponent],
  host: { class: 'block' },
  templateUrl: './status.component.html',
})
export class StatusComponent {
  readonly applicant = input.required<OnboardingRecord>();

  private readonly onboarding = inject(OnboardingService);
  private readonly review = inject(CompanyUnderReview);
  private readonly panels = inject(PanelService);
  private readonly toaster = inject(ToasterService);
  private readonly access = platformAccess();
  private readonly client = inject(Store).selectSignal(getActiveUserObject);
  private readonly inTurn = inTurn();
  protected readonly canChange = canChangeCompany();

  /** Approving and rejecting also grant and revoke access to the platform, so neither can be selected here. */
  protected readonly onboardingStatesList = optionsOf(EOnboardingStatusV4).map((option) => ({
    ...option,
    disabled: option.value === APPROVED || option.value === REJECTED,
  }));
  protected readonly amStatusList = optionsOf(EOnboardingAMStatus);
  protected readonly cmStatusList = optionsOf(EOnboardingCMStatus);
  protected readonly profileTypeList = optionsOf(EOnboardingProfileTypeV4);

  /**
   * A record without a status is shown as in progress. The order in the save matters: if the
   * request fails, the await throws, so neither the shared review nor the success message claims a
   * change that wasn't stored.
   */
  protected readonly onboardingStatus = savedValue(
    ({ status }) => status ?? IN_PROGRESS,
    async (status, companyId) => {
      await this.onboarding.updateOnboardingStatusV4(companyId, status);
      this.applyChanges(companyId, { status }, 'Status Updated');
    },
  );
  /**
   * Unlike the onboarding status, this has no fallback, so the value may be undefined until one is
   * chosen. The "!" in the save only satisfies the type checker and checks nothing at run time.
   */
  protected readonly amStatus = savedValue(
    ({ amStatus }) => amStatus,
    async (amStatus, companyId) => {
      await this.onboarding.updateAMStatusV4(companyId, amStatus!);
      this.applyChanges(companyId, { amStatus }, 'AM Status Updated');
    },
  );
  protected readonly cmStatus = savedValue(
    ({ cmStatus }) => cmStatus,
    async (cmStatus, companyId) => {
      await this.onboarding.updateCMStatusV4(companyId, cmStatus!);
      this.applyChanges(companyId, { cmStatus }, 'CM Status Updated');
    },
  );
  /**
   * The approval covers what the company declared, so that data is passed along as what this flag
   * depends on. The two flags below pass no such data.
   */
  protected readonly companyCheck = this.savedFlag('isCompanyDetailsApproved', declaredCompany);
  protected readonly complianceWatchlist = this.savedFlag('complianceWatchlist');
  protected readonly demoProvided = this.savedFlag('isDemoConducted');
  /**
   * This flag sits on the onboarding record itself and not on its company, so it can't use
   * savedFlag and has a different request. It depends on the declared owners.
   */
  protected readonly uboCheck = savedValue(
    ({ isUBOCheck }) => !!isUBOCheck,
    async (isUBOCheck, companyId) => {
      await this.onboarding.updateApplicantDetails(companyId, { isUBOCheck });
      this.applyChanges(companyId, { isUBOCheck }, 'Company details updated');
    },
    declaredOwners,
  );
  private readonly isIndividual = this.savedFlag('isIndividualProfile');
  /** Whether the panel for rejecting an individual's profile is open. */
  private readonly isBecomingIndividual = signal(false);
  /**
   * Shows "individual" as soon as it is chosen, while the saved flag is still false. Once the
   * rejection flow has ended, the saved flag alone decides: if it is still false then, the select
   * goes back to BUSINESS.
   */
  protected readonly profileType = computed(() =>
    this.isBecomingIndividual() || this.isIndividual.value() ? INDIVIDUAL : BUSINESS,
  );
  protected readonly profileTypeError = this.isIndividual.error;

  /** A profile is marked as an individual's only together with its rejection. */
  async setProfileType(type: EOnboardingProfileTypeV4): Promise<void> {
    // Choosing the type already shown does nothing, which also prevents a second rejection flow
    // while the first is open.
    if (type === this.profileType()) return;
    // Going back to a business only clears the flag. It doesn't touch the onboarding status, so an
    // earlier rejection isn't undone here.
    if (type === BUSINESS) return this.isIndividual.set(false);
    this.isBecomingIndividual.set(true);
    await this.access.rejectProfile(this.applicant(), individualProfileRejectReason);
    this.isBecomingIndividual.set(false);
  }

  /**
   * Only opens the confirmation; the request is made by its action. The consequence in the text
   * depends on the company's status at the time of opening, and a missing or empty name is
   * replaced by "this client".
   */
  archiveClient(): void {
    const { company } = this.applicant();
    const { consequence } = actionDetailsFor('archive', this.review.companyStatus());
    this.panels.openDialog(
      () => lazy(import('@brio/confirmation.component')).then((m) => m.BrioConfirmationComponent),
      {
        inputs: {
          heading: `Archive ${company?.name || 'this client'}?`,
          text: `${consequence} It can be unarchived under "Controls", "Access".`,
          confirmLabel: 'Archive client',
          cancelLabel: 'Keep client',
          danger: true,
          action: () => this.archive(),
        },
      },
    );
  }

  /**
   * Archives the client and tells the confirmation how it went: true after a save, and also after
   * a conflict, as repeating the same action from outdated data makes no sense. Any other failure
   * gives false. Both kinds of failure show a message, so nothing is thrown to the caller.
   */
  private async archive(): Promise<boolean> {
    // Read before the first await, so the comparison below uses the record that was on screen at
    // the time of confirming, even if the input changes meanwhile.
    const shown = this.applicant();
    const status = EClientStatus.INACTIVE;
    try {
      // The client's own record contains this status too.
      await this.inTurn(['client', this.client()?.id], async () => {
        // Must come before the save, and inside the same turn, so that no other change queued
        // under this key slips in between. Only the two statuses are compared: an edit to, say,
        // the company's name doesn't stop the archiving. The save uses the id returned here.
        const id = await this.review.ensureUnchanged(shown.companyId, {
          shown,
          selectPart: (record) => record,
          dependsOn: (record) => [record.status, record.company?.status],
        });
        await this.review.save(id, () => this.onboarding.updateCompanyDetails(id, { status }));
      });
      return true;
    } catch (failure) {
      this.toaster.error(messageOf(failure));
      return failure instanceof ConflictError;
    }
  }

  /** Deleted clients can't be archived, as unarchiving would restore them. */
  protected get canArchive(): boolean {
    const status = this.review.companyStatus();
    // Leaves out clients that are archived already, for whom the action would change nothing.
    return this.canChange && !Company.isArchive(status) && !Company.isDeleted(status);
  }

  /**
   * Builds the saved value for a yes/no field of the company. A missing company or field reads as
   * false. The name is used both to read and to write, so savedFlag('isDemoConducted') set to true
   * sends { isDemoConducted: true } and no other field.
   */
  private savedFlag(
    name: 'isCompanyDetailsApproved' | 'complianceWatchlist' | 'isDemoConducted' | 'isIndividualProfile',
    dependsOn?: (record: OnboardingRecord) => readonly unknown[],
  ): SavedValue<boolean> {
    return savedValue(
      ({ company }) => !!company?.[name],
      async (value, companyId) => {
        const changes: OnboardingCompany = { [name]: value };
        await this.review.save(companyId, () => this.onboarding.updateCompanyDetails(companyId, changes));
        this.toaster.success('Company details updated');
      },
      dependsOn,
    );
  }

  /**
   * Takes the id that the request was made for and doesn't read the applicant again, as another
   * company may be on screen by the time the request ends.
   */
  private applyChanges(companyId: number, changes: Partial<OnboardingRecord>, message: string): void {
    this.review.applyChanges(companyId, changes);
    this.toaster.success(message);
  }
}

/*
 * Shows one owner of a company under review, lets the operator record decisions and runs or reads
 * the AML, fraud and KYC checks. Decisions go from a savedValue through save to OwnerSaver, and
 * each sends only the owner's id and the part that changed. Checks go through check, which loads
 * the results and opens them in a modal, and then through run, which allows one action at a time,
 * shows the loader and reports failures. A fresh AML or fraud result is merged into the store
 * before it is shown, while the view methods leave the store as it is.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { FormatDayPipe } from '@app/core/format/format-date.pipe';
import { SentenceCasePipe } from '@app/core/format/sentence-case.pipe';
import { isSameId } from '@app/core/lists/by.id';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import type { Seen } from '@app/core/requests/seen';
import type { UserRecord } from '@app/core/session/user.record';
import type { OnboardingDocument } from '@app/domain/documents/document';
import { getDocumentsState } from '@app/domain/documents/documents.state';
import {
  type AmlMatches,
  type Checks,
  EOnboardingAMLStatusV4,
  EShareholderCheckType,
  type FraudDecision,
} from '@app/domain/onboarding/onboarding.checks';
import {
  EShareVerificationLinkMode,
  EShareholderKYCStatus,
  EShareholderStatus,
  type OnboardingRecord,
  type OnboardingShareholder,
} from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { BrioButtonComponent } from '@brio/button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { declaredOwner } from '../reviewed.values';
import { CompanyUnderReview, canChangeCompany } from '../company.under.review';
import { DocumentListComponent } from '../documents/document-list.component';
import { categoriesOf } from '../documents/documents.of';
import { UnknownDocumentsComponent } from '../documents/unknown-documents.component';
import { OperatorDepartment } from '../operator.department';
import { savedValue } from '../saved.value';
import { ScreeningComponent } from '../screening.component';
import { objectTreeOpener } from '../widgets/object.tree.opener';
import {
  autoSelectedForOnboarding,
  selectForOnboardingTooltip,
  showKYCChecks,
  showViewKYCDetails,
} from './owner.rules';
import { OwnerSaver } from './owner.saver';

const { AML, FRAUD, KYC } = EShareholderCheckType;
/**
 * Built without an injector so that class code can call transform, which works only as long as the
 * pipe injects nothing.
 */
const enumFormatter = new EnumFormatterPipe();

/** One owner, with the results of the checks and the documents. */
@Component({
  selector: 'app-owner-check',
  imports: [
    FormatDayPipe,
    BrioButtonComponent,
    BrioSelectComponent,
    BrioSwitchComponent,
    DocumentListComponent,
    ScreeningComponent,
    SentenceCasePipe,
    UnknownDocumentsComponent,
  ],
  host: { class: 'flex flex-col gap-6' },
  templateUrl: './owner-check.component.html',
})
export class OwnerCheckComponent {
  readonly applicant = input.required<OnboardingRecord>();
  readonly shareholder = input.required<OnboardingShareholder>();
  readonly user = input.required<UserRecord>();
  /** Asks the host to open the form with all of the owner's details. */
  readonly edit = output<void>();

  private readonly onboarding = inject(OnboardingService);
  private readonly review = inject(CompanyUnderReview);
  private readonly ownerSaver = inject(OwnerSaver);
  private readonly panels = inject(PanelService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly showObjectTreeModal = objectTreeOpener();
  private readonly documentsState = inject(Store).selectSignal(getDocumentsState);
  protected readonly operator = inject(OperatorDepartment);
  protected readonly canChange = canChangeCompany();
  /**
   * Name of the action in progress, which is a check type or 'link', and null when idle. It is
   * also the lock that run tests, so only run should set it.
   */
  protected readonly runningAction = signal<string | null>(null);

  protected readonly isPerson = computed(() => showKYCChecks(this.shareholder()));
  protected readonly isLocked = computed(() => autoSelectedForOnboarding(this.shareholder()));
  protected readonly selectionHint = computed(() => selectForOnboardingTooltip(this.shareholder()));
  protected readonly showViewKYCDetails = computed(() => showViewKYCDetails(this.shareholder()));
  /**
   * The document list can be null, and the categories are then worked out from an empty list.
   */
  protected readonly categories = computed(() =>
    categoriesOf(this.documentsState().documentTypesV4, this.documentsState().documentsV4 ?? [], this.shareholder().id),
  );
  protected readonly KYCStatusList = Object.values(EShareholderKYCStatus).map((value) => ({
    name: enumFormatter.transform(value),
    value,
  }));

  /**
   * A missing isUBOApproved reads as not approved. The owner is looked up in the record that is
   * passed in, not taken from the input, so the value follows that record.
   */
  protected readonly approval = savedValue(
    (record) => !!this.ownerIn(record).isUBOApproved,
    (isUBOApproved, companyId) => this.save(companyId, { isUBOApproved }),
    (record) => declaredOwner(this.ownerIn(record)),
  );
  /**
   * Only ACTIVE counts as selected. Switching off stores ARCHIVED, so an owner of 30% who is
   * archived is no longer locked by autoSelectedForOnboarding, which requires ACTIVE.
   */
  protected readonly selection = savedValue(
    (record) => this.ownerIn(record).status === EShareholderStatus.ACTIVE,
    (isSelected, companyId) =>
      this.save(companyId, { status: isSelected ? EShareholderStatus.ACTIVE : EShareholderStatus.ARCHIVED }),
  );
  protected readonly kycStatus = savedValue(
    (record) => this.ownerIn(record).kycStatus,
    (kycStatus, companyId) => this.save(companyId, { kycStatus }),
    (record) => declaredOwner(this.ownerIn(record)),
  );
  /**
   * The cast affects types only; nothing checks at runtime that the stored status is one of the
   * enum's values.
   */
  protected readonly amlStatus = savedValue(
    (record) => this.ownerIn(record).amlCheck?.status as EOnboardingAMLStatusV4 | undefined,
    (status, companyId) => this.save(companyId, { amlCheck: { status } }),
  );
  /**
   * Each flag has its own saved value, so that changing one doesn't send the other two. The keys
   * must be spelled exactly as in AmlMatches, since they are also the property names sent.
   */
  protected readonly flags = {
    matchesPepEnrties: this.savedFlag('matchesPepEnrties'),
    matchesSanctionEntries: this.savedFlag('matchesSanctionEntries'),
    matchesAdverseMediaEntries: this.savedFlag('matchesAdverseMediaEntries'),
  };
  /**
   * This status and onlineDataStatus are both part of fraudCheck but are saved separately, each
   * request naming just its own key.
   */
  protected readonly nationalDBStatus = savedValue<FraudDecision | undefined>(
    (record) => this.ownerIn(record).fraudCheck?.nationalDBStatus,
    (nationalDBStatus, companyId) => this.save(companyId, { fraudCheck: { nationalDBStatus } }),
  );
  protected readonly onlineDataStatus = savedValue<FraudDecision | undefined>(
    (record) => this.ownerIn(record).fraudCheck?.onlineDataStatus,
    (onlineDataStatus, companyId) => this.save(companyId, { fraudCheck: { onlineDataStatus } }),
  );

  /**
   * Joins the known parts and skips empty ones, so no stray commas or spaces appear. Postcode
   * 1011, city Amsterdam and country NL give "1011 Amsterdam, NL"; without the postcode it's
   * "Amsterdam, NL", and without an address the text is empty.
   */
  protected address(): string {
    const { addressLine1, addressLine2, city, zipcode, country } = this.shareholder().address ?? {};
    return [addressLine1, addressLine2, [zipcode, city].filter(Boolean).join(' '), country].filter(Boolean).join(', ');
  }

  /**
   * Runs a new screening, merges it into the stored owner and then shows it through check.
   */
  runAMLCheck(): Promise<void> {
    return this.check(AML, async (companyId, id) => {
      const { amlCheck } = await this.onboarding.runShareholderAMLCheck(companyId, id);
      // Read after the request, not before, so that decisions stored while the check was running
      // are part of the merge. The input serves only if the store doesn't have the owner.
      const owner = this.ownerSaver.currentOwner(id) ?? this.shareholder();
      // Keeps the operators' decisions unless the response contains others.
      this.ownerSaver.addCheckResult(companyId, id, { amlCheck: { ...owner.amlCheck, ...amlCheck } });
      // Returns the response itself rather than the merged value, so the modal shows what this run
      // has found.
      return { amlCheck };
    });
  }

  /**
   * Works like runAMLCheck. The merge is shallow: a key in the response replaces the stored one,
   * and the others, such as a nationalDBStatus that the response lacks, remain.
   */
  runFraudCheck(): Promise<void> {
    return this.check(FRAUD, async (companyId, id) => {
      const { fraudCheck } = await this.onboarding.runShareholderFraudCheck(companyId, id);
      const owner = this.ownerSaver.currentOwner(id) ?? this.shareholder();
      this.ownerSaver.addCheckResult(companyId, id, { fraudCheck: { ...owner.fraudCheck, ...fraudCheck } });
      return { fraudCheck };
    });
  }

  /**
   * Fetches the results without writing them to the store, unlike runAMLCheck.
   */
  viewAMLDetails(): Promise<void> {
    return this.check(AML, (companyId, id) => this.onboarding.fetchShareholderChecks(companyId, id, [AML]));
  }

  async viewFraudDetails(): Promise<void> {
    // Stops before run, so neither the loader nor the lock is touched. The rule holds for
    // individuals only; a company is looked up without an IP address.
    if (this.isPerson() && !this.shareholder().ipAddress)
      return this.toaster.warning(
        'Shareholder IP address is required to run a fraud check on an individual shareholder.',
      );
    return this.check(FRAUD, (companyId, id) => this.onboarding.fetchShareholderChecks(companyId, id, [FRAUD]));
  }

  viewKYCDetails(): Promise<void> {
    return this.check(KYC, (companyId, id) => this.onboarding.fetchShareholderChecks(companyId, id, [KYC]));
  }

  shareVerificationLinkToShareholder(): Promise<void> {
    return this.run('link', async (companyId, shareholderId) => {
      const mode = EShareVerificationLinkMode.EMAIL;
      // The success notice waits for the response. If the request fails, the line after it is
      // skipped and run shows the error.
      await firstValueFrom(this.onboarding.shareVerificationLinkToShareholder({ companyId, shareholderId, mode }));
      this.toaster.success('Verification link sent successfully!');
    });
  }

  /**
   * Without an argument no document is preselected. The owner and the user are read once, when the
   * panel opens, and its code is imported on demand.
   */
  showUploadDocumentModal(documentToReplace?: OnboardingDocument): void {
    const shareholder = this.shareholder();
    this.panels.open(
      () => lazy(import('../documents/upload-document.component')).then((m) => m.UploadDocumentComponent),
      {
        inputs: {
          isShareholderDocumentUpload: true,
          shareholderId: shareholder.id,
          shareholder,
          user: this.user(),
          preselectedDocument: documentToReplace,
        },
      },
    );
  }

  /**
   * The form gets the owner as they are at the moment of opening.
   */
  showIdentityVerificationEditModal(): void {
    this.panels.open(
      () => lazy(import('./edit-ubo-identity-modal.component')).then((m) => m.EditUboIdentityModalComponent),
      { inputs: { companyId: this.applicant().companyId, shareholderInfo: this.shareholder() } },
    );
  }

  showAddressVerificationEditModal(): void {
    this.panels.open(
      () => lazy(import('./edit-ubo-address-modal.component')).then((m) => m.EditUboAddressModalComponent),
      { inputs: { companyId: this.applicant().companyId, shareholderInfo: this.shareholder() } },
    );
  }

  private savedFlag(name: keyof AmlMatches) {
    return savedValue(
      (record) => !!this.ownerIn(record).amlCheck?.[name],
      // Sends only this flag, as the whole screening would overwrite a colleague's decisions.
      (value, companyId) => this.save(companyId, { amlCheck: { [name]: value } }),
    );
  }

  /** Returns an empty object if the owner was removed from the record. */
  private ownerIn({ shareholders = [] }: OnboardingRecord): Partial<OnboardingShareholder> {
    // Ids can be numbers or strings, hence isSameId instead of a strict comparison. With the empty
    // object the flags read as false and the statuses as undefined, so the readers above need no
    // check of their own.
    return shareholders.find(({ id }) => isSameId(id, this.shareholder().id)) ?? {};
  }

  /**
   * The id tells which owner the decision is for. It comes first in the object, so a decision must
   * not carry an id of its own, as that would replace it.
   */
  private save(companyId: Seen<number>, decision: Partial<OnboardingShareholder>): Promise<unknown> {
    return this.ownerSaver.saveDecision(companyId, { id: this.shareholder().id, ...decision });
  }

  /**
   * Loads the results with the given function and opens the part that belongs to the type. A
   * failing load ends in run, and no modal opens.
   */
  private check(type: EShareholderCheckType, load: (companyId: number, id: number | string) => Promise<Checks>) {
    return this.run(type, async (companyId, id) => {
      const { amlCheck, fraudCheck, kycCheck } = await load(companyId, id);
      // The operator may have moved on to another company during the request, and these results
      // would then appear over the wrong one.
      if (!this.review.isOpen(companyId)) return;
      // Only these two parts of the fraud check are shown. If there is no fraud check, the modal
      // still opens, with both undefined.
      const { nationalDBResult, onlineDataResult } = fraudCheck ?? {};
      if (type === AML) this.showObjectTreeModal('AML Details', amlCheck?.result);
      else if (type === KYC) this.showObjectTreeModal('KYC Details', kycCheck?.result);
      else this.showObjectTreeModal('Fraud Details', { nationalDBResult, onlineDataResult });
    });
  }

  /**
   * Wraps every check and the sending of the link. The ids are read once at the start, so an
   * action keeps its company and owner even if the inputs change while it waits.
   */
  private async run(name: string, action: (companyId: number, id: number | string) => Promise<void>): Promise<void> {
    // A second action is dropped silently, not queued. The test and the set below have no await
    // between them, so two quick clicks can't both pass.
    if (this.runningAction()) return;
    this.runningAction.set(name);
    this.loader.setBusy();
    try {
      await action(this.applicant().companyId, this.shareholder().id);
    } catch (failure) {
      // Failures end here as a notice, so callers get a promise that resolves either way and can't
      // tell success from failure.
      this.toaster.error(messageOf(failure));
    } finally {
      // Runs after a failure too; otherwise the lock would stay set and block every later action
      // of this owner.
      this.runningAction.set(null);
      this.loader.unsetBusy();
    }
  }
}

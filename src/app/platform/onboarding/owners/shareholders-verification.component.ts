/*
 * Lists the owners that `mustBeVerified` picks from the store, with a badge for how far each has
 * come. For an owner who isn't approved yet, the user can send a link or upload documents in a
 * panel; after a rejected document, uploading stays possible even for an approved one. The step
 * reloads the onboarding data when it is created, and the list and badges follow from the store.
 * It has no input of its own to save, so its navigation doesn't wait for anything.
 */
import { Component, computed, inject } from '@angular/core';

import { getCompanyId } from '@app/core/session/session.selector';
import { EShareholderKYCStatus, type OnboardingShareholder } from '@app/domain/onboarding/onboarding.record';
import { loadOnboardingData } from '@app/domain/onboarding/onboarding.v4.action';
import {
  getFilteredShareholders,
  getOwnersWithDocuments,
  getPartiesWithRejectedDocuments,
  isCompanyTypeSoleTrader,
} from '@app/domain/onboarding/onboarding.v4.selector';
import { getInitials, mustBeVerified, nameOfOwner, ownerRole } from '@app/domain/onboarding/owners/owner.view';
import { OnboardingSheetComponent } from '@app/platform/onboarding/onboarding-sheet.component';
import { SectionStep } from '@app/platform/onboarding/section.step';
import { BrioButtonComponent } from '@brio/button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { verificationLinks } from './verification.links';

/**
 * Each entry is the badge's text followed by its class, which the template reads as `badge[0]` and
 * `badge[1]`. `satisfies` makes the compiler demand an entry for every status, so a new status
 * can't be forgotten here.
 */
const badges = {
  [EShareholderKYCStatus.PENDING]: ['Not verified', 'br-badge-light'],
  [EShareholderKYCStatus.APPROVED]: ['Verified', 'br-badge-success'],
  [EShareholderKYCStatus.IN_PROGRESS]: ['In progress', 'br-badge-info'],
} satisfies Record<EShareholderKYCStatus, string[]>;

/** Collects proof of identity from the company's major owners and its controlling officers. */
@Component({
  selector: 'v-shareholders-verification',
  imports: [BrioButtonComponent, BrioStateComponent, OnboardingSheetComponent],
  template: `
    <v-onboarding-sheet
      heading="Verify the owners’ identity"
      [lead]="lead()"
      (back)="changeState('shareholder_information')"
      (later)="routeToDashboard.emit()"
      (next)="changeState('pricing')"
    >
      <ul class="divide-y divide-line border-y border-line empty:hidden">
        @for (owner of owners(); track owner.record.id) {
          <li class="flex flex-wrap items-center gap-x-3 gap-y-2 py-4">
            <span
              aria-hidden="true"
              class="inline-flex size-9 shrink-0 items-center justify-center rounded-full bg-brand-soft text-sm font-bold text-brand-strong"
              >{{ owner.initials }}</span
            >
            <div class="min-w-40 flex-1">
              <button
                type="button"
                class="rounded-sm text-left font-bold wrap-anywhere underline-offset-4 hover:underline"
                (click)="openShareholderDetailsModal(owner.record)"
              >
                {{ owner.name }}
              </button>
              <p class="text-sm text-ink-soft">
                {{ owner.record.percentOwnershipInCompany ?? 0 }}%, {{ owner.role.toLowerCase() }}
              </p>
            </div>
            <span class="br-badge" [class]="owner.badge[1]">{{ owner.badge[0] }}</span>
            @let isVerified = isShareholderKYCApproved(owner.record);
            @if (!isVerified || owner.isRejected) {
              <div class="flex flex-wrap gap-2 max-sm:w-full">
                @if (!isVerified) {
                  <br-button
                    size="sm"
                    variant="secondary"
                    icon="mail"
                    label="Send link"
                    [disabled]="links.busy()"
                    (onClick)="links.send(companyId()!, owner.record.id)"
                  />
                }
                <br-button
                  size="sm"
                  variant="quiet"
                  icon="upload"
                  label="Upload documents"
                  (onClick)="openManualUploadModal(owner.record)"
                />
              </div>
            }
          </li>
        }
      </ul>
      @if (!owners().length) {
        <br-state
          heading="Nobody to verify"
          text="We verify owners with 25% or more, and those who control the company. Add them first."
        >
          <br-button variant="secondary" label="Add the owners" (onClick)="changeState('shareholder_information')" />
        </br-state>
      }
    </v-onboarding-sheet>
  `,
})
export class ShareholdersVerificationComponent extends SectionStep {
  private readonly panels = inject(PanelService);
  /**
   * One sender serves the whole list, so while a link is being sent to one owner the buttons of
   * the others are disabled too.
   */
  protected readonly links = verificationLinks();
  protected readonly companyId = this.store.selectSignal(getCompanyId);
  private readonly isSoleTrader = this.store.selectSignal(isCompanyTypeSoleTrader);
  private readonly shareholders = this.store.selectSignal(getFilteredShareholders(mustBeVerified));
  private readonly rejected = this.store.selectSignal(getPartiesWithRejectedDocuments);
  private readonly ownersWithDocuments = this.store.selectSignal(getOwnersWithDocuments);
  /**
   * Owners are matched to the rejected ones with `includes`, which compares objects and not ids.
   * The selectors therefore have to hand out the same record objects; a copy made on the way would
   * lose its rejection without an error.
   */
  protected readonly owners = computed(() =>
    this.shareholders().map((record) => ({
      record,
      initials: getInitials(record),
      name: nameOfOwner(record),
      role: ownerRole(record),
      isRejected: this.rejected().owners.includes(record),
      badge: this.badgeOf(record),
    })),
  );
  protected readonly lead = computed(() =>
    this.isSoleTrader()
      ? 'Send yourself a link and finish on your phone, or upload the documents here.'
      : 'Send each owner a link to finish on their phone, or upload their documents here.',
  );

  /**
   * The fields, `companyId` among them, are initialised as soon as `super()` returns, so they can
   * be used in the constructor body. The company's id has to be in the session by then, as the
   * assertion takes it for granted.
   */
  constructor() {
    super();
    // Owners verify their identity through a link of their own, so the loaded status may be out of date.
    this.store.dispatch(loadOnboardingData({ companyId: this.companyId()! }));
  }

  /**
   * Approval hides the link button. The upload button goes too, unless one of the owner's
   * documents was rejected.
   */
  protected isShareholderKYCApproved({ kycStatus }: OnboardingShareholder): boolean {
    return kycStatus === EShareholderKYCStatus.APPROVED;
  }

  /**
   * Picks the first that applies: a rejected document, then the status, refined by submitted
   * documents if verification hasn't begun. An owner with documents who is pending gets "Documents
   * submitted", while one in progress keeps "In progress".
   */
  private badgeOf(owner: OnboardingShareholder): string[] {
    // Comes before the status, so that a rejection shows even on an approved owner, whose upload
    // button is still there for a replacement.
    if (this.rejected().owners.includes(owner)) return ['Document rejected', 'br-badge-error'];
    // A record without a status, or with one that has no entry, counts as not verified.
    const badge = badges[owner.kycStatus!] ?? badges.PENDING;
    // Compares with the array itself, which covers both a pending status and the fallback above.
    return badge === badges.PENDING && this.ownersWithDocuments().includes(owner)
      ? ['Documents submitted', 'br-badge-info']
      : badge;
  }

  /**
   * The panel's code is imported when it is opened, which keeps it out of the code that this step
   * needs to start. A static import of the component would undo that.
   */
  protected openShareholderDetailsModal(shareholder: OnboardingShareholder): void {
    this.panels.open(
      () => lazy(import('./shareholder-details-modal.component')).then((m) => m.ShareholderDetailsModalComponent),
      { inputs: { shareholder } },
    );
  }

  /**
   * Loads the upload panel on demand as well. Both of its inputs are required, so the owner and
   * the company's id have to be passed together.
   */
  protected openManualUploadModal(shareholder: OnboardingShareholder): void {
    this.panels.open(
      () =>
        lazy(import('./shareholders-manual-upload-modal.component')).then(
          (m) => m.ShareholdersManualUploadModalComponent,
        ),
      { inputs: { shareholder, companyId: this.companyId()! } },
    );
  }
}

/*
 * Explains why the company was turned down and lets an owner or admin enter the decisive detail
 * again. The explanation follows the reason input, while the edit button passes the reason that
 * the store holds. Editing first clears the matching detail in the store and then tells the
 * parent, which has to show the right section.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { Store } from '@ngrx/store';

import { isClientSuperOrSubAdmin } from '@app/core/session/session.selector';
import {
  unsetOnboardingCountry,
  unsetOnboardingIndustry,
  unsetShareholderCountry,
} from '@app/domain/onboarding/onboarding.v4.action';
import {
  EOffboardReason,
  unsupportedCountries,
  markForOffboarding,
} from '@app/domain/onboarding/onboarding.v4.selector';
import { BrioButtonComponent } from '@brio/button.component';
import { OnboardingSheetComponent } from './onboarding-sheet.component';

/**
 * Typed as a full record, so a reason added to the enum doesn't compile until it has a text here.
 */
const reasonTexts: Record<EOffboardReason, string> = {
  COMPANY_COUNTRY: 'This is due to the fact that the company is registered in a country that we do not support.',
  COMPANY_INDUSTRY: 'This is due to the fact that the company belongs to the industry we do not support.',
  SHAREHOLDER_COUNTRY: 'This is due to the fact that the shareholder resides in a country that we do not support.',
};

/** Replaces all onboarding screens while the platform can't accept the company. */
@Component({
  selector: 'v-offboarded',
  imports: [BrioButtonComponent, OnboardingSheetComponent],
  host: { class: 'contents' },
  template: `
    <v-onboarding-sheet heading="We cannot open an account for this company" [lead]="offboardingText()">
      @if (canEdit()) {
        <p class="mb-5">If something was entered wrongly, correct it and continue.</p>
        <br-button label="Edit details" (onClick)="editDetails(offboarded().reason)" />
      } @else {
        <p>If something was entered wrongly, the owner or an admin of your team can correct it.</p>
      }
    </v-onboarding-sheet>
  `,
})
export class OffboardedComponent {
  readonly reason = input<EOffboardReason | null>(null);
  /** Emitted after the detail that ruled the company out was cleared, so that it can be entered again. */
  readonly onEdit = output<EOffboardReason>();

  private readonly store = inject(Store);
  protected readonly canEdit = this.store.selectSignal(isClientSuperOrSubAdmin);
  protected readonly offboarded = this.store.selectSignal(markForOffboarding);
  readonly offboardingText = computed(() => {
    const reason = this.reason();
    // Without a reason, the general text about risk is shown.
    return (reason && reasonTexts[reason]) || 'This is due to the high risk of doing business.';
  });

  /**
   * At most one of the comparisons matches, so a single detail is cleared. Null clears nothing and
   * emits nothing.
   */
  editDetails(reason: EOffboardReason | null): void {
    if (reason === EOffboardReason.COMPANY_COUNTRY) this.store.dispatch(unsetOnboardingCountry());
    if (reason === EOffboardReason.COMPANY_INDUSTRY) this.store.dispatch(unsetOnboardingIndustry());
    // The reason doesn't say which shareholder is meant, so the action is given the list of
    // unsupported countries to go by.
    if (reason === EOffboardReason.SHAREHOLDER_COUNTRY)
      this.store.dispatch(unsetShareholderCountry({ countries: unsupportedCountries }));
    // Comes last, so that the parent reacts after the clearing was dispatched.
    if (reason) this.onEdit.emit(reason);
  }
}

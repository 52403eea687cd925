/*
 * Shows the facts that a company has given about one of its owners, and lets a person correct them
 * before the next step. Everything on the page is derived from the `shareholderData` input, so a
 * saved edit appears once the service has published the new record and it comes back through that
 * input. Saving fetches the record again, merges the edits into it and sends the result with the
 * token. The button that leads on exists only while the details are complete, and it emits the
 * proof of address screen.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { ToasterService } from '@app/core/notices/toaster.service';
import { SignedOutPageComponent } from '@app/core/pages/signed-out-page.component';
import { messageOf } from '@app/core/requests/failure';
import { OnboardingModalService } from '@app/domain/onboarding/onboarding.modal.service';
import {
  EPostActionRq,
  type OnboardingShareholder,
  type ShareholderData,
} from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { factsOf, isCompany } from '@app/domain/onboarding/owners/owner.view';
import { EShareholderType } from '@app/domain/onboarding/shareholder.type';
import { mergeOwnerChanges } from '@app/domain/onboarding/owners/owner.form';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { EContinueVerificationScreens } from './verification.screens';

/** The details that the company gave about its owner, to be confirmed or corrected. */
@Component({
  selector: 'v-confirm-shareholder-information',
  imports: [BrioBannerComponent, BrioButtonComponent, SignedOutPageComponent],
  template: `
    <app-signed-out-page
      [heading]="isPerson() ? 'Are these your details?' : 'Are these its details?'"
      [lead]="companyName() + ' has told us this about ' + (isPerson() ? 'you.' : 'the company you act for.')"
    >
      @for (card of facts(); track card.heading) {
        <section>
          <h2 class="border-b border-line pb-2 font-bold">{{ card.heading }}</h2>
          <dl class="mt-3 grid grid-cols-[minmax(0,1fr)_minmax(0,1.5fr)] gap-x-4 gap-y-2">
            @for (row of card.rows; track row[0]) {
              <dt class="text-ink-soft">{{ row[0] }}</dt>
              <dd class="wrap-anywhere">{{ row[1] || '-' }}</dd>
            }
          </dl>
        </section>
      }
      @if (!isComplete()) {
        <br-banner kind="warning" text="Something is missing. Add it first, so that we can check who you are." />
      }
      @if (isPerson()) {
        <br-button
          icon="edit"
          [variant]="isComplete() ? 'secondary' : 'primary'"
          [label]="isComplete() ? 'Correct them' : 'Add what is missing'"
          (onClick)="openShareholderEditModal()"
        />
      }
      @if (isComplete()) {
        <br-button size="lg" label="Yes, that’s right" (onClick)="onChangeScreen.emit(nextScreen)" />
      }
    </app-signed-out-page>
  `,
})
export class ConfirmShareholderInformationComponent {
  readonly shareholderData = input.required<ShareholderData>();
  readonly token = input.required<string>();
  readonly onChangeScreen = output<EContinueVerificationScreens>();

  private readonly onboarding = inject(OnboardingService);
  private readonly panels = inject(OnboardingModalService);
  private readonly toaster = inject(ToasterService);
  protected readonly nextScreen = EContinueVerificationScreens.PROOF_OF_ADDRESS;
  private readonly shareholder = computed(() => this.shareholderData().shareholder);
  /**
   * Falls back to "Your company" only if the company or its name is null or undefined. An empty
   * name would be kept, because `??` doesn't replace it.
   */
  protected readonly companyName = computed(() => this.shareholderData().company?.name ?? 'Your company');
  protected readonly facts = computed(() => factsOf(this.shareholder()));
  /** Only people can be edited: the form would turn a company into a person. */
  protected readonly isPerson = computed(() => !isCompany(this.shareholder()));
  /**
   * A company always counts as complete: it gets no edit button, so a failed check would leave it
   * without any way forward. For a person, the service decides whether the required details are
   * there.
   */
  protected readonly isComplete = computed(
    () => !this.isPerson() || this.onboarding.verifyShareholderRequiredDetails(this.shareholder()),
  );

  protected openShareholderEditModal(): void {
    const inputs = {
      action: EPostActionRq.UPDATE,
      shareholder: this.shareholder(),
      shareholderType: EShareholderType.INDIVIDUAL,
    };
    // The form gets the result of `save` as a promise: true once the change is stored, false if a
    // request failed.
    this.panels.showShareholderForm(inputs, ({ data }) => this.save(data));
  }

  /** The form is saved as a whole, so the user's edits are applied to the current record. */
  private async save(formValues: Partial<OnboardingShareholder>): Promise<boolean> {
    // Both are read before the first `await`. The inputs may change while the requests run, but
    // the merge has to compare the form with the record that the user saw when saving.
    const [token, shown] = [this.token(), this.shareholder()];
    try {
      const { shareholderData: current } = await firstValueFrom(this.onboarding.getCurrentShareholder(token));
      // If the answer holds no shareholder, the record on screen is the base instead. The id comes
      // last in the literal, so it wins over whatever id the merge returns.
      const basicInformation = { ...mergeOwnerChanges(current?.shareholder ?? shown, shown, formValues), id: shown.id };
      const change = { token, basicInformation };
      const { shareholderData } = await firstValueFrom(this.onboarding.updateCurrentShareholder(change));
      // Published only after the update has succeeded, and taken from its answer rather than from
      // the form, so the page shows what the server returned.
      this.onboarding.updateShareholderDataSubject(shareholderData);
      return true;
    } catch (failure) {
      // A failure of either request ends here. The shared record is left as it was, and the caller
      // gets false instead of a rejected promise.
      this.toaster.error(messageOf(failure));
      return false;
    }
  }
}

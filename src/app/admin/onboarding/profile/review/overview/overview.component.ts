/*
 * Summarises how far the applicant in the store has got with onboarding, with a list of sections
 * that can be folded away. The text, the remaining titles and the initial folding all derive from
 * the one progress selector, so they change together. Refreshing is left to the parent, which is
 * told through an output.
 */
import { Component, computed, inject, linkedSignal, output } from '@angular/core';
import { Store } from '@ngrx/store';

import { unfinishedSections } from '@app/domain/onboarding/client.access';
import {
  ClientOnboardingProgressComponent,
  sectionTitle,
} from '@app/domain/onboarding/onboarding-progress/client-onboarding-progress.component';
import { getApplicantProgress, isApplicantSoleTrader } from '@app/domain/people/applicant.selector';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';

/** The company's progress in onboarding. The sections are hidden once all are complete. */
@Component({
  selector: 'app-overview',
  imports: [BrioButtonComponent, BrioIconButtonComponent, ClientOnboardingProgressComponent],
  host: { class: 'block' },
  template: `
    <div class="flex items-center gap-2 max-md:flex-wrap">
      <p class="mr-auto max-md:basis-full">
        <b>{{ progressText() }}</b>
        <span class="ml-2 text-ink-soft">{{ remainingTitles() }}</span>
      </p>
      @if (onboardingProgress().length) {
        <br-button
          size="sm"
          variant="quiet"
          [label]="isExpanded() ? 'Hide sections' : 'Show sections'"
          (onClick)="isExpanded.set(!isExpanded())"
        />
      }
      <br-icon-button label="Refresh" icon="refresh" (onClick)="refresh()" />
    </div>
    @if (isExpanded()) {
      <v-client-onboarding-progress
        class="mt-3"
        [isSoleTrader]="isSoleTrader()"
        [onboardingProgress]="onboardingProgress()"
        [isOpen]="neverOpens"
      />
    }
  `,
})
export class OverviewComponent {
  readonly refreshEvent = output<void>();

  private readonly store = inject(Store);
  protected readonly onboardingProgress = this.store.selectSignal(getApplicantProgress);
  protected readonly isSoleTrader = this.store.selectSignal(isApplicantSoleTrader);
  /**
   * Passed to the progress component as a function, so it is a field that keeps the same reference
   * between renders.
   */
  protected readonly neverOpens = () => false;
  private readonly remainingSections = computed(() => unfinishedSections({ progress: this.onboardingProgress() }));
  /**
   * The length check matters: an empty progress means that nothing is known yet, and must not pass
   * as complete just because no section remains.
   */
  private readonly isComplete = computed(() => !!this.onboardingProgress().length && !this.remainingSections().length);
  /**
   * A linked signal can be set by the button, yet starts afresh when `isComplete` changes. An
   * operator's choice therefore lasts through refreshes that leave completeness as it was, and is
   * replaced when the last section is finished.
   */
  protected readonly isExpanded = linkedSignal(() => !this.isComplete());
  /**
   * Unknown progress is handled before the count. With three unfinished sections the text is "3
   * sections are left", and with one it switches to the singular.
   */
  protected readonly progressText = computed(() => {
    if (!this.onboardingProgress().length) return 'The client’s progress is not known yet';
    if (this.isComplete()) return 'The client has completed everything';
    return this.remainingSections().length === 1
      ? 'One section is left'
      : `${this.remainingSections().length} sections are left`;
  });
  /**
   * The titles depend on whether the applicant is a sole trader, so they are recomputed when that
   * changes too.
   */
  protected readonly remainingTitles = computed(() =>
    this.remainingSections()
      .map(({ state }) => sectionTitle(state, this.isSoleTrader()))
      .join(', '),
  );

  refresh(): void {
    this.refreshEvent.emit();
  }
}

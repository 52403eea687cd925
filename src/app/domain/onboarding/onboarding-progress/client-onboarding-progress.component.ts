/*
 * Turns a list of section records into cards with a ring, a title and a status badge. For each
 * record the template derives the badge and class from the percentage and the title from the
 * state, then draws the same card content inside a button or a plain `div`, depending on `isOpen`.
 * A click emits the section's state and nothing more, so navigation is left to the parent.
 * `sectionTitle` is exported so that other code can name sections the same way.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, booleanAttribute, input, output } from '@angular/core';

import type { EOnboardingState, OnboardingProgress } from '@app/domain/onboarding/onboarding.record';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { SentenceCasePipe } from '@app/core/format/sentence-case.pipe';
import { BrioIconComponent } from '@brio/icon.component';
import { DoughnutChartComponent } from './doughnut-chart.component';

/**
 * Entries may be written as words or in enum style, since both pass through the same two
 * formatters. States without an entry are titled after their enum value.
 */
const titles: Partial<Record<EOnboardingState, string>> = {
  RISK_ASSESSMENT: 'Business Questionnaire',
  COMPANY_DOCUMENTS: 'BUSINESS_DOCUMENTS',
};
const soleTraderTitles: Partial<Record<EOnboardingState, string>> = {
  SHAREHOLDER_INFORMATION: 'Business Owner Information',
  SHAREHOLDER_VERIFICATION: 'Business Owner Verification',
};

/**
 * Created with `new` because `sectionTitle` is a plain function without access to injection. This
 * works only while the pipes inject nothing.
 */
const enumFormatter = new EnumFormatterPipe();
const sentenceCase = new SentenceCasePipe();

/** Display name of a section. A sole trader has a single owner instead of shareholders. */
export function sectionTitle(state: EOnboardingState, isSoleTrader: boolean): string {
  // The first match wins: sole trader title, general title, then the state itself.
  // SHAREHOLDER_INFORMATION gives "Business owner information" for a sole trader and "Shareholder
  // information" otherwise.
  return sentenceCase.transform(
    enumFormatter.transform((isSoleTrader && soleTraderTitles[state]) || titles[state] || state),
  );
}

/**
 * A company's progress in each section of its onboarding, with a way to open the section. Shown as cards if four fit side by
 * side, otherwise as a list.
 */
@Component({
  selector: 'v-client-onboarding-progress',
  imports: [BrioIconComponent, DoughnutChartComponent, NgTemplateOutlet],
  host: { class: '@container block' },
  template: `
    <div class="border-t border-line @4xl:grid @4xl:grid-cols-4 @4xl:gap-4 @4xl:border-0">
      @for (step of onboardingProgress(); track step.state) {
        @let progress = getStatusAndClassname(step.percentageCompleted);
        @if (isOpen()(step.state)) {
          <button
            type="button"
            class="w-full text-left transition-colors duration-quick @4xl:hover:border-line-strong @max-4xl:hover:bg-sunken/50"
            [class]="cardClass + progress.className"
            (click)="routeToState.emit(step.state)"
          >
            <ng-container [ngTemplateOutlet]="card" />
          </button>
        } @else {
          <div [class]="cardClass + progress.className">
            <ng-container [ngTemplateOutlet]="card" />
          </div>
        }
        <ng-template #card>
          <app-doughnut-chart class="size-14! shrink-0" [percentage]="step.percentageCompleted" />
          <span class="min-w-0 flex-1 @md:@max-4xl:flex @md:@max-4xl:items-center @md:@max-4xl:gap-4">
            <span class="block font-bold @max-md:mb-1 @md:@max-4xl:mr-auto @4xl:mb-1.5">{{ getCardTitle(step) }}</span>
            <span class="br-badge" [class]="progress.badge">{{ progress.status }}</span>
          </span>
          <br-icon class="text-ink-soft @4xl:hidden" name="chevron_right" [class.invisible]="!isOpen()(step.state)" />
        </ng-template>
      }
    </div>
  `,
})
export class ClientOnboardingProgressComponent {
  readonly onboardingProgress = input<OnboardingProgress[]>([]);
  /** Names the sections after the single owner instead of shareholders. */
  readonly isSoleTrader = input(false, { transform: booleanAttribute });
  /** Whether a section has a page to open. */
  readonly isOpen = input<(state: EOnboardingState) => boolean>(() => true);
  /**
   * Emitted just for sections that `isOpen` accepts, as the others have no click handler.
   */
  readonly routeToState = output<EOnboardingState>();

  protected readonly cardClass =
    'flex items-center gap-4 border-b border-line px-2 py-2.5 @4xl:rounded-lg @4xl:border @4xl:bg-raised @4xl:p-4 ';

  getStatusAndClassname(percent: number): { status: string; className: string; badge: string } {
    if (percent === 100) return { status: 'Completed', className: 'completed', badge: 'br-badge-success' };
    // Both bounds are exclusive, so 99.5 is still in progress and 100 has already returned above.
    if (percent > 0 && percent < 100)
      return { status: 'In progress', className: 'in-progress', badge: 'br-badge-info' };
    // Takes 0 and also whatever lies outside 0 to 100, so 120 would read as not started.
    return { status: 'Not started', className: 'not-started', badge: 'br-badge-light' };
  }

  getCardTitle({ state }: OnboardingProgress): string {
    return sectionTitle(state, this.isSoleTrader());
  }
}

import { NgTemplateOutlet } from '@angular/common';
import { Component, booleanAttribute, input, output } from '@angular/core';

import type { EOnboardingState, OnboardingProgress } from '@app/domain/onboarding/onboarding.record';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { SentenceCasePipe } from '@app/core/format/sentence-case.pipe';
import { DoughnutChartComponent } from './doughnut-chart.component';

const titles: Partial<Record<EOnboardingState, string>> = {
  RISK_ASSESSMENT: 'Business Questionnaire',
  COMPANY_DOCUMENTS: 'BUSINESS_DOCUMENTS',
};
const soleTraderTitles: Partial<Record<EOnboardingState, string>> = {
  SHAREHOLDER_INFORMATION: 'Business Owner Information',
  SHAREHOLDER_VERIFICATION: 'Business Owner Verification',
};

/** How far a company has come with its onboarding: a card for each section, which leads there. */
@Component({
  selector: 'v-client-onboarding-progress',
  imports: [DoughnutChartComponent, EnumFormatterPipe, NgTemplateOutlet, SentenceCasePipe],
  host: { class: 'grid gap-4 sm:grid-cols-2 xl:grid-cols-3' },
  template: `
    @for (step of onboardingProgress(); track step.state) {
      @let progress = getStatusAndClassname(step.percentageCompleted);
      @if (isOpen()(step.state)) {
        <button
          type="button"
          class="flex items-center gap-4 rounded-lg border border-line bg-raised p-4 text-left transition-colors duration-quick hover:border-line-strong"
          [class]="progress.className"
          (click)="routeToState.emit(step.state)"
        >
          <ng-container [ngTemplateOutlet]="card" />
        </button>
      } @else {
        <div class="flex items-center gap-4 rounded-lg border border-line p-4" [class]="progress.className">
          <ng-container [ngTemplateOutlet]="card" />
        </div>
      }
      <ng-template #card>
        <app-doughnut-chart class="size-14! shrink-0" [percentage]="step.percentageCompleted" />
        <span class="min-w-0">
          <span class="mb-1.5 block font-bold">{{ getCardTitle(step) | enumFormatter | sentencecase }}</span>
          <span class="br-badge" [class]="progress.badge">{{ progress.status }}</span>
        </span>
      </ng-template>
    }
  `,
})
export class ClientOnboardingProgressComponent {
  readonly onboardingProgress = input<OnboardingProgress[]>([]);
  /** Shareholders are then one owner. */
  readonly isSoleTrader = input(false, { transform: booleanAttribute });
  /** Whether there is a page to lead to. */
  readonly isOpen = input<(state: EOnboardingState) => boolean>(() => true);
  readonly routeToState = output<EOnboardingState>();

  getStatusAndClassname(percent: number): { status: string; className: string; badge: string } {
    if (percent === 100) return { status: 'Completed', className: 'completed', badge: 'br-badge-success' };
    if (percent > 0 && percent < 100)
      return { status: 'In progress', className: 'in-progress', badge: 'br-badge-info' };
    return { status: 'Not started', className: 'not-started', badge: 'br-badge-light' };
  }

  getCardTitle({ state }: OnboardingProgress): string {
    return (this.isSoleTrader() && soleTraderTitles[state]) || titles[state] || state;
  }
}

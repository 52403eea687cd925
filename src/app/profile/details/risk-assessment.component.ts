/*
 * Lists the questionnaire with the company's answers, both read from the store after a load
 * dispatched on creation. Questions that are present are shown whatever the loading status, and
 * only an empty list leads to the failure, the empty state or the skeleton. The CompanyDetails
 * instance serves the surrounding frame and loads its record separately.
 */
import { Component, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { JsonArrayFormatterPipe } from '@app/core/format/json-array-formatter.pipe';
import { loadOnboardingQuestions } from '@app/domain/onboarding/onboarding.v4.action';
import {
  type AnsweredQuestion,
  getOnboardingLoading,
  getOnboardingQuestionAnswer,
} from '@app/domain/onboarding/onboarding.v4.selector';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { CompanyDetails } from './company.details';
import { DetailsSectionComponent } from './details-section.component';

/**
 * The pipe is called from code and not in the template, so one instance is created by hand for all
 * answers.
 */
const listPipe = new JsonArrayFormatterPipe();

/** A company's answers to the business questionnaire. */
@Component({
  selector: 'v-risk-assessment',
  imports: [BrioSkeletonComponent, BrioStateComponent, DetailsSectionComponent],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: `
    <app-details-section heading="Business questionnaire" [details]="details">
      <dl class="max-w-3xl">
        @for (question of questions(); track question.id) {
          <div class="border-b border-line py-3">
            <dt class="text-ink-soft">{{ question.title }}</dt>
            <dd class="font-bold">{{ answerOf(question) || '-' }}</dd>
          </div>
        }
      </dl>
      @if (!questions().length) {
        @switch (loading().questions) {
          @case ('failed') {
            <br-state kind="failed" heading="Your answers did not load" (action)="load()" />
          }
          @case ('loaded') {
            <br-state icon="fact_check" heading="No data available" text="There are no questions for your company." />
          }
          @default {
            <br-skeleton rows="4" />
          }
        }
      }
    </app-details-section>
  `,
})
export class RiskAssessmentComponent {
  protected readonly details = new CompanyDetails();
  private readonly store = inject(Store);
  protected readonly questions = this.store.selectSignal(getOnboardingQuestionAnswer);

  protected readonly loading = this.store.selectSignal(getOnboardingLoading);

  constructor() {
    // Unlike the onboarding record, the questions are requested without waiting for the company
    // id.
    this.load();
  }

  protected load(): void {
    this.store.dispatch(loadOnboardingQuestions());
  }

  /** The answer to a multiple-choice question may be a list in JSON. */
  protected answerOf({ answer }: AnsweredQuestion): string {
    // Text from the pipe comes first. Otherwise an array gives an empty string, which the template
    // shows as a dash, and other values become text: null gives '', but 0 gives '0' and so is
    // still shown.
    return listPipe.transform(answer as string) || (Array.isArray(answer) ? '' : `${answer ?? ''}`);
  }
}

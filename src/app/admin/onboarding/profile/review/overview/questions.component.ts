/*
 * Loads the onboarding questions through the store and shows them in two tabs, with the number of
 * questions on each. The component dispatches the request on creation, and the loading state in
 * the store then decides between the failure notice, the skeleton and the tabs. Answers and
 * selected products come from the applicant's part of the store and are merged by
 * `splitQuestions`. The retry in the failure notice dispatches the same action again.
 */
import { Component, computed, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';

import type { UserRecord } from '@app/core/session/user.record';
import { loadOnboardingQuestions } from '@app/domain/onboarding/onboarding.v4.action';
import { getOnboardingLoading } from '@app/domain/onboarding/onboarding.v4.selector';
import { getApplicantQuestionAnswers, getApplicantSelectedProducts } from '@app/domain/people/applicant.selector';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { answerText, splitQuestions } from './answered.questions';

/** The questionnaire, split into answered and unanswered questions. */
@Component({
  selector: 'app-questions',
  imports: [BrioSkeletonComponent, BrioStateComponent, BrioTabDirective, BrioTabsComponent],
  host: { class: 'block' },
  template: `
    @if (loading() === 'failed') {
      <br-state kind="failed" heading="The questions did not load" (action)="load()" />
    } @else if (loading() !== 'loaded') {
      <br-skeleton rows="4" />
    } @else {
      <br-tabs label="Answers">
        <br-tab heading="Answered" [badge]="questions().answered.length">
          <ng-template>
            <dl class="divide-y divide-line">
              @for (question of questions().answered; track $index) {
                <div class="grid gap-x-6 py-2.5 sm:grid-cols-2">
                  <dt class="text-ink-soft">{{ question.title }}</dt>
                  <dd class="wrap-anywhere">{{ answerText(question.answer) }}</dd>
                </div>
              }
            </dl>
            @if (!questions().answered.length) {
              <br-state icon="help" heading="No answers yet" [filtered]="false" />
            }
          </ng-template>
        </br-tab>
        <br-tab heading="Unanswered" [badge]="questions().unanswered.length">
          <ng-template>
            <ul class="divide-y divide-line">
              @for (question of questions().unanswered; track $index) {
                <li class="py-2.5">{{ question.title }}</li>
              }
            </ul>
            @if (!questions().unanswered.length) {
              <br-state icon="check_circle" heading="Everything is answered" />
            }
          </ng-template>
        </br-tab>
      </br-tabs>
    }
  `,
})
export class QuestionsComponent {
  readonly user = input<UserRecord>();

  private readonly store = inject(Store);
  private readonly answers = this.store.selectSignal(getApplicantQuestionAnswers);
  private readonly products = this.store.selectSignal(getApplicantSelectedProducts);
  private readonly loadingStates = this.store.selectSignal(getOnboardingLoading);
  /**
   * Only the `questions` entry of the loading states matters here. Any value other than "failed"
   * or "loaded", including none at all, shows the skeleton.
   */
  protected readonly loading = computed(() => this.loadingStates().questions);
  /**
   * Recomputed when either the answers or the products change. Each item lands in exactly one of
   * the two lists, so the two badges add up to the number of answers plus one, for the products
   * question that is put in front. Without products, that question heads the unanswered tab.
   */
  protected readonly questions = computed(() => splitQuestions(this.answers(), this.products()));
  /**
   * Exposed for the template, where it turns a list into comma-separated text and a boolean into
   * "Yes" or "No".
   */
  protected readonly answerText = answerText;

  constructor() {
    // Dispatched on every creation, whether or not the store already holds the questions.
    this.load();
  }

  protected load(): void {
    this.store.dispatch(loadOnboardingQuestions());
  }
}

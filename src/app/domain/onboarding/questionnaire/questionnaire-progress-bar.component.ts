/*
 * Derives a percentage from the question list and index in the store and feeds it to the ring. The
 * component takes no progress input, so it follows whatever index was last stored.
 */
import { Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { Store, createFeatureSelector } from '@ngrx/store';

import { Centered } from '@app/domain/onboarding/onboarding.action';
import type { QuestionnaireState } from '@app/domain/onboarding/questionnaire.state';
import { BrioProgressRingComponent } from '@brio/progress-ring.component';

const getQuestionnaire = createFeatureSelector<QuestionnaireState>('questionnaire');

/** The client's progress through the questions, as a ring. */
@Component({
  selector: 'app-questionnaire-progress-bar',
  imports: [BrioProgressRingComponent],
  host: { class: 'flex items-center gap-3' },
  template: `
    <br-progress-ring class="size-10!" label="Questions" [value]="progress()" />
    @if (!isProfilePage()) {
      <b>{{ heading }}</b>
    }
  `,
})
export class QuestionnaireProgressBarComponent {
  readonly isProfilePage = input(false, { transform: booleanAttribute });

  readonly heading = 'Questionnaire';
  private readonly store = inject(Store);
  private readonly questionnaire = this.store.selectSignal(getQuestionnaire);
  /**
   * The current question counts as done: the first of four gives 25 and the last 100. The check
   * for an empty list avoids dividing by zero, which would yield NaN at index -1.
   */
  readonly progress = computed(() => {
    const { questions, currentIndex } = this.questionnaire();
    return questions.length ? (100 * (currentIndex + 1)) / questions.length : 0;
  });

  constructor() {
    this.store.dispatch(Centered(true));
  }
}

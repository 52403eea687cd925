import { Component, input } from '@angular/core';

import { parseList } from '@app/core/helpers/parse.json';
import { EQuestionType } from '@app/domain/onboarding/onboarding.question';
import type { Question } from '@app/domain/onboarding/questionnaire.state';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioStateComponent } from '@brio/state.component';

/** A client's answers to the due diligence questions, and the questions that are still open. */
@Component({
  selector: 'app-admin-users-questions',
  imports: [BrioIconComponent, BrioStateComponent],
  host: { class: 'block text-control' },
  template: `
    @for (question of questions(); track question.id) {
      @let isAnswered = !!question.answers?.length;
      <div class="flex min-h-row items-center gap-3 border-b border-line py-2">
        <br-icon
          [name]="isAnswered ? 'check_circle' : 'schedule'"
          [class]="isAnswered ? 'text-success' : 'text-ink-faint'"
        />
        <span class="mr-auto">{{ question.title }}</span>
        <span class="text-right" [class]="isAnswered ? 'font-bold' : 'text-ink-soft'">{{ getAnswer(question) }}</span>
      </div>
    } @empty {
      <br-state heading="No questions" text="This client has not been asked anything yet." />
    }
  `,
})
export class AdminUsersQuestionsComponent {
  readonly questions = input.required<readonly Question[]>();
  protected readonly getAnswer = getAnswer;
}

/** Multiple choices are stored as one answer each, or as a JSON list, in which case only the last answer counts. */
export function getAnswer({ type, answers = [] }: Pick<Question, 'type' | 'answers'>): string {
  if (!answers.length) return 'Not Answered';
  if (type !== EQuestionType.MULTIPLE_CHOICE) return answers[0].answer;
  return (parseList(answers.at(-1)!.answer) ?? answers.map(({ answer }) => answer)).join(' , ');
}

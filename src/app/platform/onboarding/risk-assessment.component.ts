/*
 * Asks the questions from the store one per screen and saves the answers with the company's
 * record. Edits are kept in `typedAnswers` by question id and lie over the stored answers until a
 * save succeeds. Moving forward requires an answer and a successful save, whereas moving back does
 * neither. Without questions, a plain sheet shows whether they are loading, failed to load or
 * don't exist.
 */
import { Component, computed, signal } from '@angular/core';

import { COUNTRY_DATA, type Country } from '@app/core/countries/country.data';
import { loadOnboardingQuestions } from '@app/domain/onboarding/onboarding.v4.action';
import {
  type AnsweredQuestion,
  RECEIVE_VOLUME_QUESTION,
  SEND_VOLUME_QUESTION,
  getOnboardingLoading,
  getOnboardingQuestionAnswer,
  updateLegacyAnswers,
} from '@app/domain/onboarding/onboarding.v4.selector';
import { type Answer, QuestionInputComponent } from '@app/domain/onboarding/questionnaire/question-input.component';
import { isSameId } from '@app/core/lists/by.id';
import type { QuestionAnswer } from '@app/domain/onboarding/onboarding.record';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { OnboardingSheetComponent } from './onboarding-sheet.component';
import { SectionStep } from './section.step';
import { type StepRequest, TypeformScreenDirective, TypeformWrapperComponent } from './typeform-wrapper.component';

/**
 * Keyed by the exact title of a question; with any other title, `getPlaceholder` falls back to
 * "Select".
 */
const placeholders: Readonly<Record<string, string>> = {
  [SEND_VOLUME_QUESTION]: 'Select your send',
  [RECEIVE_VOLUME_QUESTION]: 'Select amount',
  'Where will you receive money from?': 'Select country',
  'Where will you send money to?': 'Select country',
};
/** What a country must allow to be a valid answer, and the error message if it doesn't. */
const countryChecks: Readonly<Record<string, { allows: (country: Country) => boolean; problem: string }>> = {
  'Where will you receive money from?': {
    allows: ({ allowPayIn }) => allowPayIn,
    problem: 'We cannot receive money from',
  },
  'Where will you send money to?': { allows: ({ allowPayOut }) => allowPayOut, problem: 'We cannot send money to' },
};

/** The questionnaire on how the company will use the platform, one question per screen. */
@Component({
  selector: 'v-risk-assessment',
  imports: [
    BrioSkeletonComponent,
    BrioStateComponent,
    OnboardingSheetComponent,
    QuestionInputComponent,
    TypeformScreenDirective,
    TypeformWrapperComponent,
  ],
  template: `
    @if (onboardingQuestions().length) {
      <v-typeform-wrapper
        [busy]="saves.busy()"
        (onNextClick)="handleNextScreen($event)"
        (onContinueClick)="handleContinue()"
        (onPreviousClick)="handlePrevScreen($event)"
        (onSaveForLaterClick)="handleSaveForLater()"
      >
        @for (question of onboardingQuestions(); track question.id) {
          <ng-template [typeformScreen]="question.title">
            <v-question-input
              [question]="question"
              [placeholder]="getPlaceholder(question)"
              [answer]="answerOf(question)"
              [error]="problemOf(question)"
              (answerChange)="selectedAnswer(question, $event)"
            />
          </ng-template>
        }
      </v-typeform-wrapper>
    } @else {
      <v-onboarding-sheet
        heading="Business questionnaire"
        (back)="handleBack()"
        (later)="handleSaveForLater()"
        (next)="changeState('company_documents')"
        [isNextDisabled]="loading() !== 'loaded'"
      >
        @switch (loading()) {
          @case ('failed') {
            <br-state kind="failed" heading="The questions did not load" (action)="loadQuestions()" />
          }
          @case ('loaded') {
            <br-state heading="There is nothing to answer" text="We have no questions for your business." />
          }
          @default {
            <br-skeleton class="h-control max-w-lg" />
          }
        }
      </v-onboarding-sheet>
    }
  `,
})
export class RiskAssessmentComponent extends SectionStep {
  /**
   * Tells `isUnanswered` which question is on screen. It has to move together with the wrapper, so
   * it is set right before the wrapper's callback is called.
   */
  protected readonly currentScreenIndex = signal(0);
  /**
   * Holds edited answers only. An id that is present means "edited", even if its answer is empty.
   */
  private readonly typedAnswers = signal<Readonly<Record<string, Answer>>>({});
  private readonly loadingStates = this.store.selectSignal(getOnboardingLoading);
  protected readonly loading = computed(() => this.loadingStates().questions);
  protected readonly onboardingQuestions = this.store.selectSignal(getOnboardingQuestionAnswer);

  constructor() {
    super();
    this.loadQuestions();
  }

  protected loadQuestions(): void {
    this.store.dispatch(loadOnboardingQuestions());
  }

  /** The answer on screen, or the saved one if it wasn't edited. */
  protected answerOf({ id, answer }: AnsweredQuestion): Answer {
    // Tests for the key and not for a value. Otherwise an answer that the user has just cleared
    // would jump back to the saved one.
    return id in this.typedAnswers() ? this.typedAnswers()[id] : answer;
  }

  protected selectedAnswer({ id }: AnsweredQuestion, answer: Answer): void {
    // Builds a new object, because a signal doesn't notify its readers if it gets the same one
    // again.
    this.typedAnswers.update((answers) => ({ ...answers, [id]: answer }));
  }

  protected getPlaceholder({ title }: AnsweredQuestion): string {
    return placeholders[title] ?? 'Select';
  }

  /** Names the selected countries that the platform can't receive money from, or send it to. */
  protected problemOf(question: AnsweredQuestion): string {
    // Questions without an entry for their title have no country rule, so they never show a
    // problem. For a rule on receiving money, the answer ['A', 'B'] with `allowPayIn` false for B
    // alone gives "We cannot receive money from B."
    const check = countryChecks[question.title];
    if (!check) return '';
    // Turns a single answer and a list into a list alike: 'A' becomes ['A'], and ['A', 'B'] stays
    // as it is. A missing answer becomes [undefined], which matches no country.
    const selected = [this.answerOf(question)].flat();
    const unsupported = COUNTRY_DATA.filter((country) => selected.includes(country.name) && !check.allows(country));
    if (!unsupported.length) return '';
    // The set names a country once even if several entries share its name. Three names are joined
    // as "A, B and C".
    const names = new Set(unsupported.map(({ name }) => name));
    return `${check.problem} ${new Intl.ListFormat('en-GB').format(names)}.`;
  }

  /**
   * A missing answer, an empty text and an empty list all count as unanswered, and so does an
   * index without a question.
   */
  private isUnanswered(): boolean {
    const question = this.onboardingQuestions()[this.currentScreenIndex()];
    return !question || !this.answerOf(question)?.length;
  }

  /**
   * Saves first, so a failed save leaves both the index and the wrapper where they are. After a
   * success on screen 0 the index becomes 1, and the callback completes the wrapper's move.
   */
  protected async handleNextScreen({ screenIndex, callback }: StepRequest): Promise<void> {
    if (this.isUnanswered() || !(await this.saveDetails())) return;
    this.currentScreenIndex.set(screenIndex + 1);
    callback();
  }

  protected async handleContinue(): Promise<void> {
    if (!this.isUnanswered() && (await this.saveDetails())) this.changeState('company_documents');
  }

  /**
   * Goes back without saving. Edits stay in `typedAnswers`, so they are shown again and go out
   * with the next save. On the first screen there is nothing before it, and the step opens the
   * previous section instead.
   */
  protected handlePrevScreen({ callback }: StepRequest): void {
    if (!this.currentScreenIndex()) return this.handleBack();
    this.currentScreenIndex.update((index) => index - 1);
    callback();
  }

  protected handleBack(): void {
    this.changeState('business_information', 2);
  }

  /**
   * Any edit counts, even one that restores the saved answer, because just the presence of a key
   * is checked.
   */
  protected override hasUnsavedInput(): boolean {
    return !!Object.keys(this.typedAnswers()).length;
  }

  /**
   * Without edits there is nothing to send, and the step can be left at once.
   */
  override async saveTypedInput(): Promise<boolean> {
    return !this.hasUnsavedInput() || this.saveDetails();
  }

  /**
   * Unanswered questions don't stop the user here, unlike on the way forward. The step may be
   * destroyed while the save runs, and emitting after that would throw.
   */
  protected async handleSaveForLater(): Promise<void> {
    if ((await this.saveDetails()) && !this.destroyRef.destroyed) this.routeToDashboard.emit();
  }

  /**
   * Saves all answers together: edited ones as shown, the others as currently stored. If there are no questions, the saved
   * answers stay.
   */
  private async saveDetails(): Promise<boolean> {
    const questions = this.onboardingQuestions();
    if (!questions.length) return true;
    const typedAnswers = this.typedAnswers();
    // Runs on the record that `saves` passes in, so unedited questions take their answers from
    // there and not from the screen. A record without answers counts as an empty list.
    const answersToSave = (saved: readonly QuestionAnswer[] = []) =>
      questions.flatMap((question) => {
        const { id: questionId, answer: shown } = question;
        const stored = saved.find((savedAnswer) => isSameId(savedAnswer.questionId, questionId))?.answer;
        // The shown answer steps in where the stored one is missing or can't be used.
        const current = updateLegacyAnswers(question, stored) ?? shown;
        const answer = questionId in typedAnswers ? typedAnswers[questionId] : current;
        // Leaves out questions without an answer. With questions 1 to 3, 'A' stored for 1, 'B'
        // typed for 2 and nothing for 3, the list has two entries: 'A' for 1 and 'B' for 2.
        return answer ? { questionId, answer } : [];
      });
    const isSaved = await this.saves.save((record) => ({ riskAssessment: answersToSave(record.riskAssessment) }), {
      replace: true,
      refresh: true,
    });
    // After a failure the edits stay, so the user still sees them and can try again.
    if (isSaved) this.typedAnswers.set({});
    return isSaved;
  }
}

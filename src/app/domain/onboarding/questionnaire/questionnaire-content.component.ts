/*
 * Loads the client's questions and walks through them by index. Two maps keyed by question ID
 * carry the answers: one as saved, one as entered, with the entered one taking precedence on
 * screen. Submitting saves the current answer, brings both maps into line with what was stored,
 * and then either moves on or, after the last question, updates the profile and leaves the page.
 * The question list and index are also dispatched to the store.
 */
import { Component, DestroyRef, OnInit, computed, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { focusHeadingOf } from '@app/core/helpers/focus.heading';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { SetProfile } from '@app/core/session/auth.action';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { getUserProfileData } from '@app/core/session/session.selector';
import { EQuestionType } from '@app/domain/onboarding/onboarding.question';
import { QuestionnaireService } from '@app/domain/onboarding/question.service';
import {
  QuestionnaireCompleted,
  SetCurrrentQuestionIndex,
  SetQuestionnaires,
} from '@app/domain/onboarding/questionnaire.action';
import type { Question } from '@app/domain/onboarding/questionnaire.state';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { Unsaved } from '@brio/unsaved';
import { type Answer, QuestionInputComponent, parseChoices, takesSeveralAnswers } from './question-input.component';

/**
 * Compares by content, so two separate lists with the same choices in the same order are equal,
 * while ["A","B"] and ["B","A"] are not. Null, undefined and an empty string count as the same
 * answer, but an empty list differs from them.
 */
const isSame = (a: Answer, b: Answer) => JSON.stringify(a ?? '') === JSON.stringify(b ?? '');

/**
 * Asks the operators' questions one at a time and saves each answer when it's submitted; the last one completes the
 * questionnaire. On the profile page, clients who went back can move forward again without saving unchanged answers.
 */
@Component({
  selector: 'app-questionnaire-content',
  imports: [BrioButtonComponent, BrioSkeletonComponent, BrioStateComponent, QuestionInputComponent],
  host: { class: 'block' },
  template: `
    @if (loadError(); as error) {
      <br-state kind="failed" heading="The questions did not load" [text]="error" (action)="loadQuestions()" />
    } @else if (currentQuestion(); as question) {
      <form (submit)="$event.preventDefault(); onSubmit()">
        <p class="text-sm text-ink-soft">Question {{ currentIndex() + 1 }} of {{ questionList().length }}</p>
        <h1 class="mt-1 mb-6 text-2xl font-black text-balance">{{ question.title }}</h1>
        <v-question-input [question]="question" [answer]="answer()" (answerChange)="enterAnswer($event)" />
        <div class="mt-8 flex items-center gap-3">
          @if (currentIndex() > 0) {
            <br-button variant="secondary" label="Back" [disabled]="saving.busy()" (onClick)="onPrev()" />
          }
          <br-button type="submit" [label]="isLast() ? 'Finish' : 'Continue'" [busy]="saving.busy()" />
        </div>
      </form>
    } @else if (isLoaded()) {
      <br-state
        heading="There is nothing to answer"
        text="All questions have been withdrawn. You can close this page."
      />
    } @else {
      <br-skeleton class="mb-6 h-8 max-w-sm" />
      <br-skeleton class="h-control max-w-lg" />
    }
  `,
})
export class QuestionnaireContentComponent implements OnInit {
  private readonly questions = inject(QuestionnaireService);
  private readonly session = inject(AuthenticatorService);
  private readonly toaster = inject(ToasterService);
  private readonly router = inject(Router);
  private readonly store = inject(Store);
  private readonly destroyRef = inject(DestroyRef);
  private readonly user = this.store.selectSignal(getUserProfileData);
  /**
   * Submissions run through this, and the template binds its busy signal to both buttons, so that
   * Back is disabled while an answer is being saved and the index stays put.
   */
  protected readonly saving = oneAtATime();

  /**
   * Evaluated once at construction and against the whole URL, so a query string would make it
   * false.
   */
  private readonly isProfilePage = this.router.url === '/profile/details';
  /** Whether to move on without saving unchanged answers. */
  private readonly showNext = signal(false);
  /**
   * An empty string means no error, since the template tests for truthiness.
   */
  protected readonly loadError = signal('');
  /**
   * Separates "still loading" from "loaded, but no questions"; in both cases there is no current
   * question.
   */
  protected readonly isLoaded = signal(false);
  protected readonly questionList = signal<readonly Question[]>([]);
  protected readonly currentIndex = signal(0);
  /**
   * An index of -1 gives undefined only because it's used with an empty list; on a filled list,
   * at(-1) would return the last question.
   */
  protected readonly currentQuestion = computed(() => this.questionList().at(this.currentIndex()));
  protected readonly isLast = computed(() => this.currentIndex() === this.questionList().length - 1);
  /** Answers by question ID: as saved, and as entered. */
  private readonly saved = signal<Readonly<Record<string, Answer>>>({});
  private readonly typed = signal<Readonly<Record<string, Answer>>>({});
  /**
   * Tests for the key rather than for a value, so an answer the client has just emptied stays
   * empty instead of falling back to the saved one.
   */
  protected readonly answer = computed(() => {
    const id = this.currentQuestion()?.id ?? '';
    return id in this.typed() ? this.typed()[id] : this.saved()[id];
  });

  constructor() {
    focusHeadingOf(() => this.currentQuestion()?.id);
    Unsaved.register(() => this.unsavedQuestions().length > 0);
  }

  ngOnInit(): void {
    void this.loadQuestions();
  }

  protected async loadQuestions(): Promise<void> {
    // Clearing the error first brings the skeleton back while a retry is running.
    this.loadError.set('');
    try {
      const { questions } = await this.questions.listActiveQuestions(`${this.user()?.id}`);
      const savedAnswers = questions.map((question) => [
        question.id,
        readAnswer(question, question.answers?.[0]?.answer),
      ]);
      this.saved.set(Object.fromEntries(savedAnswers));
      this.questionList.set(questions);
      this.store.dispatch(SetQuestionnaires(questions));
      // With no questions the index becomes -1, so index + 1 is 0 out of 0 rather than 1 out of 0.
      this.moveTo(questions.length ? 0 : -1);
      this.isLoaded.set(true);
    } catch (failure) {
      this.loadError.set(messageOf(failure));
    }
  }

  /** Saves typed answers that aren't saved yet, and returns whether that worked. */
  async saveTypedAnswers(): Promise<boolean> {
    // Saves one after another and stops at the first failure; answers saved before it stay saved,
    // so a second call sends only the rest.
    for (const question of this.unsavedQuestions())
      if (!(await this.save(question, this.typed()[question.id]!))) return false;
    return true;
  }

  /** The questions whose typed answer isn't saved yet. */
  private unsavedQuestions(): Question[] {
    const [typed, saved] = [this.typed(), this.saved()];
    // Emptied answers don't count, in line with onSubmit, which doesn't send them either. The
    // length check covers both texts and lists.
    return this.questionList().filter(({ id }) => typed[id]?.length && !isSame(typed[id], saved[id]));
  }

  /**
   * The template relies on the default, the current question; save names its question explicitly,
   * which need not be the one on screen.
   */
  protected enterAnswer(answer: Answer, { id } = this.currentQuestion()!): void {
    this.typed.update((typed) => ({ ...typed, [id]: answer }));
  }

  protected onSubmit(): Promise<void> {
    return this.saving.run(async () => {
      const question = this.currentQuestion()!;
      const answer = this.answer();
      // An empty text, an empty list or no answer leaves the client on the question, with no
      // request sent.
      if (!answer?.length) return;
      const isSaved = isSame(answer, this.saved()[question.id]);
      // Saving is skipped only if the client has gone back on the profile page, the answer is
      // unchanged and this isn't the last question. With three questions, going back from the
      // third to the second and pressing Continue sends nothing, but Finish on the third always
      // posts. A failed save ends here, so the client stays on the question.
      if (!(this.showNext() && isSaved && !this.isLast()) && !(await this.save(question, answer))) return;
      if (this.isLast()) await this.endQuestionnair();
      else this.onNext();
    });
  }

  private onNext(): void {
    this.moveTo(this.currentIndex() + 1);
    // Reaching the last question ends the mode without saving; going back from there starts it
    // again.
    if (this.isProfilePage && this.isLast()) this.showNext.set(false);
  }

  protected onPrev(): void {
    // Going below 0 would make at(-1) show the last question.
    if (this.currentIndex() === 0) return;
    this.moveTo(this.currentIndex() - 1);
    if (this.isProfilePage) this.showNext.set(true);
  }

  private moveTo(index: number): void {
    this.currentIndex.set(index);
    this.store.dispatch(SetCurrrentQuestionIndex(index));
  }

  /** Returns whether the answer was saved; if not, a notice explains why. */
  private async save(question: Question, answer: NonNullable<Answer>): Promise<boolean> {
    // MULTIPLE_CHOICE goes out as JSON text, such as '["Services"]'; other types are sent as they
    // are, lists included.
    const sent = question.type === EQuestionType.MULTIPLE_CHOICE ? JSON.stringify(answer) : answer;
    try {
      const { record } = await this.questions.saveEddQuestionResponse(`${this.user()?.id}`, {
        ...question,
        answer: sent,
      });
      // The record in the response takes precedence over what was sent. Either may be JSON text,
      // so it's turned back into a list before it's kept.
      const stored = readAnswer(question, record?.answer ?? sent);
      this.saved.update((saved) => ({ ...saved, [question.id]: stored }));
      // Overwrites the entry with the stored form as well, so that the question no longer counts
      // as unsaved even if the back end changed the answer's format.
      this.enterAnswer(stored, question);
      return true;
    } catch (failure) {
      this.toaster.error(messageOf(failure));
      return false;
    }
  }

  /** Clears the operators' request for answers, and keeps all other changes they have made in the meantime. */
  private async endQuestionnair(): Promise<void> {
    try {
      // Reads the profile anew instead of using the copy in the store, which may lack recent
      // changes.
      const read = async () => (await firstValueFrom(this.session.getProfile())).user;
      const updatedUser = { ...(await read()), triggerEDDQuestions: false };
      // The default is evaluated only if the response has no user, so the second read is skipped
      // when the update returns one.
      const { user = await read() } = await firstValueFrom(this.session.saveProfile(updatedUser));
      this.store.dispatch(SetProfile(user));
      this.store.dispatch(QuestionnaireCompleted(true));
      // If the client left the page while the requests were running, they aren't pulled away from
      // where they are now.
      if (!this.destroyRef.destroyed) await this.router.navigateByUrl('/');
    } catch (failure) {
      // The index is unchanged, so pressing Finish again saves the last answer and repeats these
      // steps.
      this.toaster.error(messageOf(failure));
    }
  }
}

/** Several choices are stored as a list or as JSON. */
function readAnswer(question: Question, stored: Answer): Answer {
  return takesSeveralAnswers(question) && !Array.isArray(stored) ? parseChoices(stored) : stored;
}

/*
 * Shows one question with a control that suits it and emits the answer whenever it changes. The
 * choices are derived from the question's type, options and config; their number and the type then
 * decide the control, which the template switches on. The component doesn't store the answer, so
 * the parent has to pass the emitted value back in through `answer`.
 */
import { Component, computed, input, output } from '@angular/core';

import { parseList } from '@app/core/helpers/parse.json';
import { EQuestionType } from '@app/domain/onboarding/onboarding.question';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioTextareaComponent } from '@brio/textarea.component';

interface Question {
  title: string;
  type: EQuestionType;
  /**
   * Takes precedence over `config` if it has at least one entry.
   */
  options?: readonly string[];
  /** The choices as JSON. */
  config?: string | null;
}

/** A list for questions that take several answers. */
export type Answer = string | string[] | null | undefined;

const { TEXT, YES_NO, MULTIPLE_CHOICE, MULTISELECT } = EQuestionType;

/**
 * Goes by the type alone. A question of such a type without choices is still shown as a text
 * field, which emits no list.
 */
export function takesSeveralAnswers({ type }: Pick<Question, 'type'>): boolean {
  return type === MULTIPLE_CHOICE || type === MULTISELECT;
}

/** Parses choices stored as a JSON list; empty if the text doesn't contain one. */
export function parseChoices(json?: string | null): string[] {
  // Empty entries are dropped, so '["A","","B"]' gives A and B.
  return (parseList(json) ?? []).filter(Boolean);
}

/** Input for the answer to a question, depending on the question's type. */
@Component({
  selector: 'v-question-input',
  imports: [BrioRadioComponent, BrioRadioGroupComponent, BrioSelectComponent, BrioTextareaComponent],
  host: { class: 'block max-w-lg' },
  template: `
    @switch (control()) {
      @case ('text') {
        <br-textarea
          hideLabel
          required
          [label]="question().title"
          [error]="requiredError"
          [value]="text()"
          (valueChange)="answerChange.emit($event)"
        />
      }
      @case ('radios') {
        <br-radio-group
          hideLabel
          required
          [label]="question().title"
          [error]="requiredError"
          [value]="answer()"
          (valueChange)="answerChange.emit($event)"
        >
          @for (choice of choices(); track choice.value) {
            <br-radio [label]="choice.name" [value]="choice.value" />
          }
        </br-radio-group>
      }
      @default {
        <br-select
          hideLabel
          required
          [label]="question().title"
          [placeholder]="placeholder()"
          [multiple]="control() === 'multiselect'"
          [options]="choices()"
          [error]="error() || requiredError"
          [value]="answer()"
          (valueChange)="answerChange.emit($event)"
        />
      }
    }
  `,
})
export class QuestionInputComponent {
  readonly question = input.required<Question>();
  readonly answer = input<Answer>();
  readonly placeholder = input('Select');
  /**
   * Replaces the message for a missing answer, but only in the select; text fields and radio
   * buttons don't use it.
   */
  readonly error = input('');
  readonly answerChange = output<Answer>();
  protected readonly requiredError = { required: 'Answer this question to continue.' };

  /**
   * The text field needs a single string, so a list such as A and B becomes 'A, B', and a missing
   * answer becomes an empty text.
   */
  protected readonly text = computed(() => [this.answer() ?? ''].flat().join(', '));
  /** Without duplicates. */
  protected readonly choices = computed(() => {
    // Yes-or-no questions have fixed choices and ignore both `options` and `config`.
    const { type, options, config } = this.question();
    const texts = type === YES_NO ? ['Yes', 'No'] : options?.length ? options : parseChoices(config);
    // A set keeps the first of equal texts and their order, so A, B, A becomes A, B. The values
    // have to be unique because the template tracks radio buttons by them.
    return [...new Set(texts)].map((name) => ({ name, value: name }));
  });
  protected readonly control = computed(() => {
    const { length } = this.choices();
    // A question of another type that has no choices falls back to text, so that it can still be
    // answered.
    if (this.question().type === TEXT || !length) return 'text';
    // Tested before the number of choices, because radio buttons would allow only one answer even
    // where there are just two choices.
    if (takesSeveralAnswers(this.question())) return 'multiselect';
    // Four choices are still radio buttons, and five become a select.
    return length > 4 ? 'select' : 'radios';
  });
}

/*
 * Shows a question of the onboarding questionnaire in a panel, where it can be added, edited or
 * just read. The inputs fill a reactive form once, and the choices are a form array that grows and
 * shrinks with the visible inputs. On saving, the choices are turned into the config text, and
 * send() either adds the question or updates the changed fields. Before changed choices are
 * stored, they are merged with the current ones from the back end. The panel closes with the saved
 * question, or stays open with a warning if saving fails.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, ElementRef, Injector, OnInit, afterNextRender, inject, input, signal } from '@angular/core';
import { FormArray, FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { notBlank } from '@app/core/forms/not.blank';
import { mergeListChanges, onlyChanges } from '@app/core/helpers/changes';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { fetchAllRows } from '@app/core/requests/responses';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { EQuestionType } from '@app/domain/onboarding/onboarding.question';
import { EQuestionSection } from '@app/domain/onboarding/question.sections';
import { QuestionnaireService } from '@app/domain/onboarding/question.service';
import type { Question } from '@app/domain/onboarding/questionnaire.state';
import { parseChoices } from '@app/domain/onboarding/questionnaire/question-input.component';
import { answerTypeLabels, hasChoices, riskTypeLabels } from './question.texts';

const { TEXT, DROPDOWN, MULTIPLE_CHOICE, MULTISELECT, YES_NO } = EQuestionType;
const TOO_FEW = 'A colleague has removed choices too, so fewer than two would be left. Add another one.';
/**
 * The nonNullable option keeps the values plain strings, which trim() and the comparison with ''
 * below rely on.
 */
const choiceControl = (text = '') => new FormControl(text, { nonNullable: true });

/** Panel to add or edit a question. */
@Component({
  selector: 'app-question-panel',
  imports: [
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioIconComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioTextareaComponent,
    ReactiveFormsModule,
  ],
  template: `
    <form [formGroup]="questionForm" (ngSubmit)="save()">
      <br-panel inSteps [heading]="heading()" [busy]="saving.busy()" [done]="isDone()">
        <br-textarea
          formControlName="title"
          label="Question"
          rows="2"
          maxlength="255"
          [error]="{ required: 'Write the question.', pattern: 'Write the question.' }"
        />
        @if (section() === voluntary) {
          <p class="text-ink-soft">Voluntary questions are for all clients, who may give several answers.</p>
        } @else {
          <br-radio-group formControlName="risk_type" label="For">
            @for (risk of risks; track risk.value) {
              <br-radio [label]="risk.name" [value]="risk.value" />
            }
          </br-radio-group>
          <br-radio-group formControlName="type" label="How clients answer">
            @for (type of types(); track type.value) {
              <br-radio [label]="type.name" [value]="type.value" />
            }
          </br-radio-group>
        }
        @if (takesChoices()) {
          <fieldset formArrayName="choices" class="flex flex-col items-start gap-2">
            <legend class="mb-2 text-sm font-bold">Choices</legend>
            @for (choice of choices.controls; track choice) {
              <div class="flex w-full items-center gap-1">
                <br-input
                  hideLabel
                  class="min-w-0 flex-1"
                  autocomplete="off"
                  [label]="'Choice ' + ($index + 1)"
                  [formControlName]="$index"
                  (keydown.enter)="$event.preventDefault(); addChoice($index + 1)"
                />
                @if (allowEdit()) {
                  <br-icon-button
                    icon="close"
                    [label]="'Remove choice ' + ($index + 1)"
                    [disabled]="saving.busy()"
                    (onClick)="deleteChoice($index)"
                  />
                }
              </div>
            }
            @if (allowEdit()) {
              <br-button
                variant="quiet"
                icon="add"
                label="Add choice"
                [disabled]="saving.busy()"
                (onClick)="addChoice()"
              />
            }
            <div aria-live="polite">
              @if (hasTooFewChoices() && choiceTexts().length < 2) {
                <p class="flex items-start gap-1 text-sm text-error">
                  <br-icon name="error" class="mt-px size-4!" />At least specify two choices
                </p>
              }
            </div>
          </fieldset>
        }
        @if (allowEdit()) {
          <ng-container panelFooter>
            <br-button variant="secondary" label="Cancel" [disabled]="saving.busy()" (onClick)="close()" />
            <br-button type="submit" [label]="question() ? 'Save question' : 'Add question'" [busy]="saving.busy()" />
          </ng-container>
        }
      </br-panel>
    </form>
  `,
})
export class QuestionPanelComponent implements OnInit {
  /** `undefined` for a new question. */
  readonly question = input<Question>();
  readonly section = input.required<EQuestionSection>();
  /**
   * Without it, the form is disabled, the buttons are hidden and save() does nothing.
   */
  readonly allowEdit = input(false);

  /**
   * Closing passes the saved question to whoever opened the panel, or undefined if it was
   * cancelled.
   */
  private readonly panel = inject<DialogRef<Question>>(DialogRef);
  private readonly questions = inject(QuestionnaireService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly injector = inject(Injector);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly adding = onceOnly();
  protected readonly saving = oneAtATime();
  protected readonly isDone = signal(false);
  /** Whether the last attempt to save had too few choices. */
  protected readonly hasTooFewChoices = signal(false);

  protected readonly voluntary = EQuestionSection.VOLUNTARY;
  protected readonly risks = Object.entries(riskTypeLabels).map(([value, name]) => ({ name, value }));
  /**
   * Starts with two empty choices, the minimum for saving. The form below holds this same array,
   * so changes made here are part of its value.
   */
  protected readonly choices = new FormArray([choiceControl(), choiceControl()]);
  protected readonly questionForm = new FormGroup({
    title: new FormControl('', { nonNullable: true, validators: notBlank }),
    type: new FormControl(TEXT, { nonNullable: true }),
    risk_type: new FormControl<NonNullable<Question['risk_type']>>('LOW RISK AND ABOVE', { nonNullable: true }),
    choices: this.choices,
  });

  /**
   * Inputs aren't available in the constructor yet, so the form is filled here. The values for
   * voluntary questions come after the stored ones and must win, because the template offers no
   * radio buttons to correct them.
   */
  ngOnInit(): void {
    const question = this.question();
    const { title, type, risk_type = 'LOW RISK AND ABOVE', config } = question ?? {};
    if (question) this.questionForm.patchValue({ title, type, risk_type });
    if (this.section() === EQuestionSection.VOLUNTARY)
      this.questionForm.patchValue({ type: MULTIPLE_CHOICE, risk_type: 'LOW RISK AND ABOVE' });
    const storedChoices = parseChoices(config);
    if (storedChoices.length) {
      // Patching a form array doesn't add controls, so it's rebuilt with one control per stored
      // choice. If none are stored, the two empty inputs remain.
      this.choices.clear();
      for (const text of storedChoices) this.choices.push(choiceControl(text));
    }
    if (!this.allowEdit()) this.questionForm.disable();
  }

  protected heading(): string {
    if (!this.question()) return 'Add question';
    return this.allowEdit() ? 'Edit question' : 'Question';
  }

  /** The answer types to choose from. Retired types are only offered to questions that already use them. */
  protected types() {
    // Uses the stored type and not the selected one, so a retired type can be picked again after
    // trying another. A stored MULTISELECT takes the place of MULTIPLE_CHOICE, whereas a stored
    // YES_NO is added as a fourth option.
    const storedType = this.question()?.type;
    const severalChoices = storedType === MULTISELECT ? MULTISELECT : MULTIPLE_CHOICE;
    const offered = [TEXT, DROPDOWN, severalChoices, ...(storedType === YES_NO ? [YES_NO] : [])];
    return offered.map((value) => ({ name: answerTypeLabels[value], value }));
  }

  protected takesChoices(): boolean {
    // Follows the type selected in the form, so the choices appear or disappear as soon as another
    // type is picked.
    return hasChoices(this.questionForm.getRawValue().type);
  }

  /** The choices, without duplicates and empty ones. */
  protected choiceTexts(): string[] {
    // Trimming comes before the Set, so choices that differ only in outer spaces count as one. For
    // example, 'Yes', ' Yes', '' and 'No' become 'Yes' and 'No', in the order of their first
    // appearance.
    return [...new Set(this.choices.getRawValue().map((text) => text.trim()))].filter(Boolean);
  }

  /** Inserts an empty choice, unless there's already one at this position. */
  protected addChoice(position = this.choices.length): void {
    // Pressing Enter in choice 1 passes position 1. If choice 2 is empty, it just gets the focus;
    // otherwise a new input is inserted before it. At the end of the list the value is undefined,
    // not '', so an input is added.
    if (this.choices.getRawValue()[position] !== '') this.choices.insert(position, choiceControl());
    this.focusChoice(position);
  }

  /**
   * The focus moves to the choice that took the removed one's place, or to the new last one. After
   * the only choice is removed, the position is -1 and nothing is focused.
   */
  protected deleteChoice(position: number): void {
    this.choices.removeAt(position);
    this.focusChoice(Math.min(position, this.choices.length - 1));
  }

  protected async save(): Promise<void> {
    if (!this.allowEdit() || this.questionForm.invalid) return;
    // Counts distinct, non-empty choices, so 'Yes' entered twice is too few.
    this.hasTooFewChoices.set(this.takesChoices() && this.choiceTexts().length < 2);
    // Focuses the first blank input. If duplicates are the cause and none is blank, findIndex()
    // returns -1 and only the message appears.
    if (this.hasTooFewChoices()) return this.focusChoice(this.choices.getRawValue().findIndex((text) => !text.trim()));
    await this.saving.run(async () => {
      this.loader.setBusy();
      try {
        // The form's choices aren't a field of the question. They're sent as the config text
        // instead.
        const { choices: _, title, ...fields } = this.questionForm.getRawValue();
        const config = this.config();
        const saved = await this.send({ ...fields, title: title.trim(), config });
        this.isDone.set(true);
        this.panel.close(saved);
      } catch (failure) {
        // Also receives the conflict thrown by mergeChoices(). As close() was skipped, the panel
        // keeps what was typed and saving can be tried again.
        this.toaster.warning(messageOf(failure));
      } finally {
        this.loader.unsetBusy();
      }
    });
  }

  protected close(): void {
    this.panel.close();
  }

  /** Returns the stored text unless the choices were changed. */
  private config(): string {
    // Types without choices are compared and stored with an empty list, so switching from a
    // dropdown to text gives '[]'. If the choices match, the stored text is returned as it is,
    // even where JSON.stringify() would format it differently. Otherwise, onlyChanges() would see
    // a change and trigger a needless merge.
    const [stored = '', choices] = [this.question()?.config, this.takesChoices() ? this.choiceTexts() : []];
    return stored && parseChoices(stored).join('\n') === choices.join('\n') ? stored : JSON.stringify(choices);
  }

  private async send(fields: Omit<Question, 'id' | 'archive'>): Promise<Question> {
    const stored = this.question();
    if (stored) {
      // The id is needed to address the update, not as a change, and is put back below. The
      // archive flag is left out, so saving this form doesn't touch it.
      const { id, archive: _, ...storedFields } = stored;
      // The form's fields are laid over the stored ones, so fields that the form doesn't have,
      // such as the section, compare as equal.
      const changes = onlyChanges(storedFields, { ...storedFields, ...fields });
      if (changes.config && this.takesChoices())
        changes.config = await this.mergeChoices(stored, parseChoices(changes.config));
      return (await this.questions.updateQuestion({ ...changes, id })).question;
    }
    const newQuestion = { ...fields, archive: false, section: this.section() };
    const message = 'Question added successfully';
    // Adding goes through the once-only helper, which gets the request, a way to look up existing
    // questions, and the sent values to compare them with. The key contains the whole question, so
    // a changed title or choice makes a different key.
    const { question } = await this.adding.run({
      actionKey: ['add a question', newQuestion],
      send: () => this.questions.addQuestion(newQuestion),
      existing: async () => {
        // Searches by title within the section, as a new question has no id to look for yet.
        const query = { listAll: false, searchQuery: newQuestion.title, section: newQuestion.section };
        const matches = await fetchAllRows((page) => this.questions.listQuestions({ ...page, ...query }));
        // Adds a question property to each match, because the result is destructured by that name
        // above.
        return matches.map((question) => ({ ...question, question }));
      },
      sent: newQuestion,
      message,
    });
    this.toaster.success(message);
    return question;
  }

  /** Choices are stored as a whole, so a colleague's changes are merged in. */
  private async mergeChoices(question: Question, texts: string[]): Promise<string> {
    // Reads the question again, since the one passed to the panel may be outdated. If nothing is
    // returned, the passed one serves as the current version.
    const current = (await this.questions.readQuestion(question, this.section())) ?? question;
    // The arguments are the current choices, those the edit started from, and the edited ones.
    // Suppose A, B and C were stored: if a colleague removed B and the operator removed A, only C
    // is left. That is below two, so the save stops with a conflict although both edits were valid
    // on their own.
    const choices = mergeListChanges(parseChoices(current.config), parseChoices(question.config), texts);
    if (choices.length < 2) throw new ConflictError('question', TOO_FEW);
    return JSON.stringify(choices);
  }

  private focusChoice(position: number): void {
    const focus = () => this.host.querySelectorAll<HTMLInputElement>('fieldset input')[position]?.focus();
    // A choice that was just inserted has no input element until the next render, so the lookup
    // must wait. The injector is passed because this runs from event handlers, outside an
    // injection context.
    afterNextRender(focus, { injector: this.injector });
  }
}

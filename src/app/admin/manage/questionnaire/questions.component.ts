/*
 * Lists one section's questions in a searchable, paged table where they can be added, edited,
 * switched on or off and deleted. The loaded rows live in `list`: added and changed questions are
 * put straight into them, while a deletion loads the page again. Switching and deleting hand over
 * three steps: a check that the record is still as shown, the request itself, and a fresh read
 * that tells whether the wanted result is already there. In the voluntary section, a separate
 * status says whether its questions are asked at all.
 */
import { Component, OnInit, computed, inject, input, signal } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioInputComponent } from '@brio/input.component';
import { lazy } from '@brio/lazy';
import { type BrioMenuEntry, BrioMenuComponent } from '@brio/menu.component';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { BrioTableComponent } from '@brio/table.component';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { onSearch } from '@app/core/lists/on.search';
import { confirmationPrompt } from '@app/admin/clients/details/confirmation.prompt';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { connectionErrorOr, messageOf } from '@app/core/requests/failure';
import { OnceOnly, onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { EQuestionSection } from '@app/domain/onboarding/question.sections';
import { QuestionnaireService } from '@app/domain/onboarding/question.service';
import type { Question } from '@app/domain/onboarding/questionnaire.state';
import { SearchedRows } from '@app/admin/manage/searched.rows';
import { answerText, riskTypeLabels } from './question.texts';

/** The questions of one section. */
@Component({
  selector: 'app-questions',
  imports: [
    BrioButtonComponent,
    BrioButtonDirective,
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioIconComponent,
    BrioInputComponent,
    BrioMenuComponent,
    BrioRowMenuDirective,
    BrioStateComponent,
    BrioSwitchComponent,
    BrioTableComponent,
    ListPagesComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @let rows = list.page.rows();
    <div class="flex flex-wrap items-center gap-x-4 gap-y-2 px-gutter py-3">
      <br-input
        hideLabel
        class="max-w-80 flex-1 basis-60"
        type="search"
        label="Search questions"
        placeholder="Search questions"
        [(value)]="list.typed"
      />
      @if (isVoluntary()) {
        <br-switch
          showState
          label="Ask these questions"
          [checked]="!!onboardingQuestionsStatus()"
          [busy]="isSwitching()"
          [disabled]="!allowEdit || onboardingQuestionsStatus() === undefined"
          (checkedChange)="toggleVoluntaryQuestions()"
        />
        @if (onboardingQuestionsStatus() === false) {
          <span class="text-ink-soft">No client sees them until this is on.</span>
        }
      }
      <span class="ml-auto flex items-center gap-2">
        <br-icon-button label="Refresh" icon="refresh" (onClick)="refresh()" />
        @if (allowEdit) {
          <div class="br-next shrink-0">
            <br-button icon="add" label="Add question" (onClick)="showAddModal()" />
          </div>
        }
      </span>
    </div>
    <br-table
      flush
      class="min-h-0 flex-1"
      label="Questions"
      [rows]="rows"
      [loading]="list.page.loading()"
      [placeholderRows]="list.page.pageSize()"
      [failed]="list.page.failure()"
      [filtered]="!!list.searchQuery()"
      (retry)="refresh()"
      (clearFilters)="list.clear()"
      (opened)="edit($event)"
    >
      <ng-template brColumn="Question" phone="title" [of]="rows" let-row>
        <span class="font-bold wrap-anywhere max-md:whitespace-normal">{{ row.title }}</span>
      </ng-template>
      <ng-template brColumn="Answer" phone="note" [of]="rows" let-row>{{ answerText(row) }}</ng-template>
      <ng-template brColumn="For" phone="note" [of]="rows" let-row>
        {{ riskTypeLabels[row.risk_type ?? 'LOW RISK AND ABOVE'] }}
      </ng-template>
      <ng-template brColumn="Asked" phone="end" [of]="rows" let-row>
        <br-switch
          showState
          hideLabel
          class="align-middle"
          [label]="'Ask: ' + row.title"
          [checked]="!row.archive"
          [busy]="busyIds().includes(row.id)"
          [disabled]="!allowEdit"
          (checkedChange)="toggleStatus(row)"
        />
      </ng-template>
      <ng-template brRowMenu [of]="rows" let-row>
        @if (allowEdit) {
          <button brButton variant="icon" [attr.aria-label]="'Actions for ' + row.title" [brMenu]="menuOf(row)">
            <br-icon name="more_vert" />
          </button>
        }
      </ng-template>
      <br-state whenEmpty icon="fact_check" heading="No questions yet" text="Questions for clients will appear here.">
        @if (allowEdit) {
          <br-button variant="secondary" icon="add" label="Add question" (onClick)="showAddModal()" />
        }
      </br-state>
    </br-table>
    <app-list-pages class="border-t border-line px-gutter py-3" label="questions" [list]="list.page" />
  `,
})
export class QuestionsComponent implements OnInit {
  readonly section = input.required<EQuestionSection>();

  private readonly questions = inject(QuestionnaireService);
  private readonly confirm = confirmationPrompt();
  private readonly panels = inject(PanelService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly deleting = onceOnly();
  /** Unlike `onceOnly()`, allows several questions to be switched on or off at the same time. */
  private readonly switching = inject(OnceOnly);
  /**
   * Read once, when the component is created. It decides whether the add buttons and row menus
   * appear and whether the switches work, and it is passed on to the panel.
   */
  protected readonly allowEdit = inject(AppDataService).checkIfPermissionExist(CorePermission.questionsWrite);
  protected readonly answerText = answerText;
  protected readonly riskTypeLabels = riskTypeLabels;

  /**
   * `query` brings the page and the search text, and the section is added at the time of each
   * request.
   */
  protected readonly list = new SearchedRows<Question>((query) =>
    this.questions.listQuestions({ ...query, section: this.section() }),
  );
  /** Ids of the questions being switched on or off. */
  protected readonly busyIds = signal<readonly Question['id'][]>([]);
  protected readonly isVoluntary = computed(() => this.section() === EQuestionSection.VOLUNTARY);
  /** Whether voluntary questions are asked at all; `undefined` if unknown. */
  protected readonly onboardingQuestionsStatus = signal<boolean | undefined>(undefined);
  protected readonly isSwitching = signal(false);

  constructor() {
    // Passes on what is typed in the search box. `setSearchQuery` then decides whether the text is
    // worth a request.
    onSearch(this.list.typed, (text) => this.list.setSearchQuery(text));
  }

  /**
   * The first load can't move to the constructor: it reads `section`, a required input that has no
   * value until after construction.
   */
  ngOnInit(): void {
    this.refresh();
  }

  /**
   * Both reads start together and neither waits for the other, so the table doesn't depend on the
   * status of the voluntary questions.
   */
  protected refresh(): void {
    void this.list.page.load();
    void this.checkOnboardingStatus();
  }

  protected menuOf(question: Question): BrioMenuEntry[] {
    return [
      { title: 'Edit', icon: 'edit', action: () => this.edit(question) },
      { title: 'Delete', icon: 'delete', danger: true, action: () => this.deleteConfirm(question) },
    ];
  }

  /**
   * Puts the new question at the end of the loaded rows without a request. With 10 rows of 42 on
   * the page, it then shows 11 of 43 until the next load. Closing the panel without saving leaves
   * the list alone.
   */
  protected showAddModal(): void {
    this.open().subscribe((added) => {
      const { page } = this.list;
      if (!added) return;
      // The rows can still be undefined here, for instance if a question is added before the first
      // load has finished.
      const items = [...(page.rows() ?? []), added];
      page.showLoaded({ items, metadata: { total: page.total() + 1 } }, page.page(), page.pageSize());
    });
  }

  /**
   * Nothing is emitted to replace the row with if the panel closes without a stored question,
   * hence the check.
   */
  protected edit(question: Question): void {
    this.open(question).subscribe((changed) => changed && this.replace(changed));
  }

  /**
   * Asks for the opposite of the state shown in the row, and takes over the stored question once
   * that is done. The row itself isn't changed beforehand, so after a failure it keeps the state
   * it had.
   */
  protected async toggleStatus(question: Question): Promise<void> {
    // A second click on the same question is ignored while the first is pending. Other questions
    // have other ids and can go ahead.
    if (this.busyIds().includes(question.id)) return;
    this.busyIds.update((ids) => [...ids, question.id]);
    this.loader.setBusy();
    try {
      // Fixed before any request, so that the request and the later comparison aim for the same
      // state. A question without an `archive` value counts as being asked, and gives `true`.
      const archive = !question.archive;
      const response = await this.switching.run({
        record: ['question', question.id],
        check: () => this.recheck(question),
        send: (id) => this.questions.updateQuestion({ id, archive }),
        resultIfDoneByAnyone: async () => {
          // Has the shape of the update's response, because `replace` below takes the question
          // from either of them. If `archive` should be `true` and the stored question says so,
          // that question is the result; otherwise `undefined` says that it isn't done.
          const current = await this.read(question);
          return current && !!current.archive === archive ? { question: current } : undefined;
        },
      });
      this.replace(response.question);
    } catch (failure) {
      this.toaster.warning(messageOf(failure));
    } finally {
      // Runs after success and failure alike. Without it, the loader would stay busy and the early
      // return above would block this question for good.
      this.loader.unsetBusy();
      this.busyIds.update((ids) => ids.filter((id) => id !== question.id));
    }
  }

  /** Reads a question again before it's switched or deleted. */
  private recheck(question: Question): Promise<Seen<Question['id']>> {
    return ensureUnchanged(question.id, {
      recordLabel: 'question',
      shown: question,
      read: () => this.read(question),
      // Only these values count as a change, so a different `order`, for example, doesn't get in
      // the way. `!!archive` makes a missing value equal to `false`.
      dependsOn: ({ title, type, risk_type, config, archive }) => [title, type, risk_type, config, !!archive],
      // Brings the table up to date with what was read: a changed question replaces its row, and
      // one that no longer exists makes the page load again.
      show: (current) => (current ? this.replace(current) : this.list.page.load()),
    });
  }

  private read(question: Question): Promise<Question | undefined> {
    return this.questions.readQuestion(question, this.section());
  }

  /** The back end toggles the state, whatever is shown here, so it's read again after each attempt. */
  protected async toggleVoluntaryQuestions(): Promise<void> {
    const question = {
      heading: 'Stop asking these questions?',
      text: 'No client is asked any of them until you switch them on again.',
      confirmLabel: 'Stop asking',
      cancelLabel: 'Keep asking',
    };
    // The order matters: a pending switch ends it first, and the confirmation appears only if the
    // questions are currently asked. Switching them on goes ahead without a prompt.
    if (this.isSwitching() || (this.onboardingQuestionsStatus() && !(await this.confirm(question)))) return;
    // Kept in a constant because `show` below can change the signal during the run, while the
    // comparisons need the state the user acted on.
    const shown = !!this.onboardingQuestionsStatus();
    this.isSwitching.set(true);
    try {
      // Used twice: before sending, to compare with what is shown, and later to find out whether
      // the state has changed.
      const read = () => this.questions.onboardingQuestionsStatus();
      await this.switching.run<unknown, Seen<boolean>>({
        record: ['voluntary questions'],
        check: () =>
          ensureUnchanged(shown, {
            recordLabel: 'setting',
            shown: { status: shown },
            read,
            dependsOn: (setting) => [setting.status],
            // If the setting turns out to be different, the switch shows the current one. No
            // setting at all becomes `undefined`, which disables the switch.
            show: (current) => this.onboardingQuestionsStatus.set(current?.status),
          }),
        send: (status) => this.questions.toggleOnboardingSurvvey(status),
        // The status differing from `shown` means that the switch has happened. With `shown` true,
        // reading `false` gives `true`; reading `true` gives `undefined` instead of `false`, as in
        // the other callbacks, where `undefined` stands for not done.
        resultIfDoneByAnyone: async () => (await read()).status !== shown || undefined,
      });
      this.toaster.success('Settings updated');
    } catch (failure) {
      this.toaster.error(connectionErrorOr(failure, 'Error occurred. Please try again.'));
    }
    // Reads the status while the switch is still busy, so that it can't be used again before it
    // shows the stored state. This also runs after a failure, when the outcome may be unclear.
    await this.checkOnboardingStatus();
    this.isSwitching.set(false);
  }

  private async checkOnboardingStatus(): Promise<void> {
    // The other sections have no such switch, so they send no request for it.
    if (!this.isVoluntary()) return;
    // A failed read isn't reported but gives `undefined`. The switch is then disabled, as its real
    // state isn't known, and Refresh tries again.
    const response = await this.questions.onboardingQuestionsStatus().catch(() => undefined);
    this.onboardingQuestionsStatus.set(response?.status);
  }

  private deleteConfirm(question: Question): void {
    this.confirmation.showWithCode({
      text: 'delete this question',
      summary: `“${question.title}” will no longer be asked of any client.`,
      confirmLabel: 'Delete question',
      cancelLabel: 'Keep question',
      // Returns the promise of the deletion, so a failure reaches the confirmation service, which
      // supplies the code.
      callback: (code) => this.deleteQuestion(question, code),
    });
  }

  /**
   * Doesn't catch failures: they reject the returned promise, and both the success message and the
   * reload are skipped.
   */
  private async deleteQuestion(question: Question, code: ConfirmationCode): Promise<void> {
    await this.deleting.run({
      record: ['question', question.id],
      check: () => this.recheck(question),
      send: (id) => this.questions.deleteQuestion(id, code),
      // The reverse of the check for switching: a question that can still be read isn't deleted
      // yet, and one that can't be found counts as done.
      resultIfDoneByAnyone: async () => ((await this.read(question)) ? undefined : { question }),
      message: 'Question successfully deleted',
    });
    this.toaster.success('Question successfully deleted');
    // Loads the page instead of dropping the row, so that the total and the rows that move up from
    // the next page are right.
    void this.list.page.load();
  }

  /**
   * Matches by id and keeps the row's position. If the question isn't among the loaded rows, for
   * instance after a change of page, nothing is replaced.
   */
  private replace(question: Question): void {
    this.list.page.updateRows((row) => (row.id === question.id ? question : row));
  }

  /** The panel closes with the stored question. */
  private open(question?: Question) {
    // The panel's code is loaded when it is first opened. Its class is known here only through
    // this function's return type, which is why the type argument below is derived from it.
    const load = () => lazy(import('./question-panel.component')).then((m) => m.QuestionPanelComponent);
    const inputs = { question, section: this.section(), allowEdit: this.allowEdit };
    return this.panels.open<InstanceType<Awaited<ReturnType<typeof load>>>, Question>(load, { inputs }).closed;
  }
}
